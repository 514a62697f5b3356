/*
 * Builds five interface effects out of drawn lights, discs and lettering. Each builder names its
 * pieces when it makes an Effect, and the layers of its clips then refer to those pieces by the
 * same names, so a rename has to be made in both places. Layers come from helpers such as flash
 * and burst, or are written out as tracks keyed by time. spiritEffects runs the builders and
 * gathers their rigs in one list.
 */
import type { Rig } from "../skeleton";
import { ellipse, Sketch } from "../sketch";
import { burst, Effect, flash, type Layer, pop, rising, steady } from "./effect";
import { around, flame, GOLD, glow, PINK, petal, rays, ring, smoke, spark, word } from "./pieces";

/** Two cards meet, and a red thread ties them. */
function fate(): Rig {
  const effect = new Effect("ui_effect_fate_activate", {
    rays: rays(GOLD),
    glow: glow(PINK),
    thread: around(
      360,
      40,
      `<path d="M-170,0Q-90,-26 0,0Q90,26 170,0" fill="none" stroke="#ff5f6c" stroke-width="7" stroke-linecap="round"/><path d="M-170,-2Q-90,-28 0,-2Q90,24 170,-2" fill="none" stroke="#ffd0c0" stroke-width="2"/>`,
    ),
    word: word("羁绊激活", 62),
    petal: petal(PINK),
  }).clip("bg", 40, [
    flash("rays", 44, 4.4, { turn: 20 }),
    pop("word", 40, { y: -300 }),
    ...burst("petal", 12, 300, 40, { fall: 50, y: -200 }),
  ]);
  // Covers nine tenths of the way to its place by 12 and the rest by 16: the left card goes from
  // -420 to -135, then to -150. The signs carry through, so one helper serves both sides.
  const card = (slot: string, from: number, to: number): Layer => ({
    slot,
    move: { 0: [from, 0], 12: [to * 0.9, 0], 16: [to, 0] },
    alpha: { 0: 0, 5: 100 },
  });
  // The thread has no width until 16, the key at which the cards reach their places, and is drawn
  // out by 26; the words stay hidden until 24. Shift the keys in card and these have to shift too.
  effect.clip("kapai", 44, [
    { piece: "thread", size: { 0: [0, 1], 16: [0, 1], 26: 1 } },
    card("kapai01", -420, -150),
    card("kapai02", 420, 150),
    flash("glow", 40, 4, { start: 18 }),
    { slot: "wenzi", y: 190, alpha: { 0: 0, 24: 0, 32: 100 }, size: { 0: 0.6, 24: 0.6, 34: 1 } },
  ]);
  return effect;
}

/** A disc that opens around the title. */
function incanter(name: string, color: string, size: number): Rig {
  const disc = new Sketch()
    .fill(ellipse(0, 0, size), color)
    .inside(ellipse(0, 0, size * 0.78), "#3a2f6e")
    .line(ellipse(0, 0, size * 0.9), "#ffe9b0", 2);
  return new Effect(name, {
    disc: around(size * 2 + 12, size * 2 + 12, disc.svg()),
    glow: glow(color),
    ring: ring("#fff0c0"),
    spark: spark(GOLD),
  })
    .clip("close", 12, [{ piece: "disc", size: { 0: 1 } }])
    .clip("open", 24, [
      flash("glow", 30, size / 22),
      pop("disc", 24),
      flash("ring", 20, size / 40, { start: 4 }),
      ...burst("spark", 8, size * 1.6, 24, { light: true }),
    ])
    .loop("end", 24, [
      { piece: "disc", size: { 0: 1 } },
      steady("ring", 24, size / 56),
      steady("glow", 24, size / 34, { alpha: 60 }),
    ])
    .place("title");
}

/** A hammer's blow on an icon: the more levels it brings, the more light. The first goes without a number. */
function enhancing(): Rig {
  // Each key is both the text that is drawn and the name of its piece.
  const words = Object.fromEntries([2, 3, 4, 5].map((levels) => [`+${levels}`, word(`+${levels}`, 60)]));
  const effect = new Effect("ui_equip_strengthening", {
    ...words,
    glow: glow(GOLD),
    ring: ring(GOLD),
    rays: rays(GOLD),
    spark: spark(GOLD),
  });
  for (const [i, clip] of ["sucess", "sucess_two", "sucess_three", "sucess_four", "five"].entries()) {
    // i is the number of levels less one: at i = 2 the size is 1.3, 12 sparks fly and the piece is
    // +3. At i = 0 the pop is left out, since no piece is called +1.
    const size = 1 + i * 0.15;
    effect.clip(clip, 24, [
      flash("rays", 24, size * 1.2, { turn: 40 }),
      flash("glow", 20, size * 1.5),
      flash("ring", 18, size, { start: 3 }),
      ...burst("spark", 8 + 2 * i, size * 90, 24, { size: 0.8, start: 2, light: true }),
      ...(i ? [pop(`+${i + 1}`, 24, { size, leaves: true })] : []),
    ]);
  }
  return effect;
}

/**
 * In night, light: false has to follow the spread, or the value that flash sets would win. Both
 * clips list night first, so that it lies behind the lights.
 */
function refining(): Rig {
  /** What shines needs something dark behind it: the panels are of light paper. */
  const night = (length: number): Layer => ({ ...flash("night", length, 5), light: false });
  return new Effect("ui_equip_refining", {
    night: glow("#2b1f52"),
    glow: glow(GOLD),
    ring: ring(GOLD),
    spark: spark(GOLD),
    flame: flame("#ff8a3a"),
    smoke: smoke("#8c86b8"),
    done: word("淬炼成功", 64),
    failed: word("淬炼未成", 56, "paper"),
  })
    .clip("successful", 34, [
      night(34),
      ...rising("flame", 5, 90, 70, 24, { size: 0.8 }),
      flash("glow", 30, 2.4, { start: 8 }),
      flash("ring", 28, 1.5, { start: 8 }),
      ...burst("spark", 12, 160, 34, { start: 8, light: true }),
      pop("done", 34, { start: 6, leaves: true }),
    ])
    .clip("fail", 32, [night(32), ...burst("smoke", 8, 110, 32), pop("failed", 32, { start: 4, leaves: true })]);
}

/**
 * A function rather than a list, so nothing is drawn until it is called, and each call builds the
 * rigs anew.
 */
export const spiritEffects = (): Rig[] => [
  fate(),
  // white: each storey gives it the colour of its light
  incanter("ui_effect_explore_incanter_outside", "#ffffff", 50),
  incanter("ui_effect_explore_incanter_inside", "#e8a04a", 76),
  enhancing(),
  refining(),
];
