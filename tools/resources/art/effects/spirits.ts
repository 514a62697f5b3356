import type { Rig } from "../skeleton";
import { ellipse, Sketch } from "../sketch";
import { burst, Effect, flash, type Layer, pop, rising, steady } from "./effect";
import { around, column, flame, GOLD, glow, PINK, petal, rays, ring, smoke, spark, VIOLET, word } from "./pieces";

function summoning(): Rig[] {
  const circle = around(
    300,
    300,
    `<g fill="none" stroke="${VIOLET}" stroke-width="3"><circle r="140" stroke-width="6"/><circle r="122"/><circle r="64"/><path d="M0,-122L106,61L-106,61ZM0,122L-106,-61L106,-61Z"/></g><g fill="#fff">${Array.from({ length: 12 }, (_, i) => `<circle cx="${131 * Math.cos((i * Math.PI) / 6)}" cy="${131 * Math.sin((i * Math.PI) / 6)}" r="5"/>`).join("")}</g>`,
  );
  const pieces = {
    circle,
    glow: glow(VIOLET),
    column: column(VIOLET),
    spark: spark("#ffe9a0"),
    petal: petal(PINK),
    rays: rays("#ffe1a0"),
  };
  const idle = [
    steady("glow", 60, 5, { alpha: 60 }),
    steady("circle", 60, 1.2, { spin: 60 }),
    ...rising("spark", 10, 300, 260, 60),
  ];
  const ten = new Effect("ui_effect_summon_01", pieces)
    .evenLoop("ten_01", 60, idle)
    .clip("ten_02", 44, [
      flash("circle", 44, 2.2, { turn: 60 }),
      flash("column", 44, 2.4, { start: 10, y: -160 }),
      flash("glow", 40, 9, { start: 16 }),
      ...burst("petal", 16, 420, 44, { start: 14, size: 1.4 }),
    ]);
  const one = new Effect("ui_effect_summon_02", pieces)
    .evenLoop("one_01", 60, idle)
    .clip("one_02", 40, [
      steady("circle", 40, 1.25),
      {
        slot: "slotImg",
        turn: { 0: 0, 20: 120, 40: 240 },
        size: { 0: 1, 10: 1.15, 40: 0.05 },
        alpha: { 0: 100, 34: 100, 40: 0 },
      },
      flash("glow", 40, 7, { start: 18 }),
    ])
    .clip("one_03", 40, [
      flash("column", 40, 2.4, { y: -160 }),
      flash("rays", 40, 6, { start: 6, turn: 30 }),
      flash("glow", 36, 10, { start: 12 }),
      ...burst("petal", 16, 420, 40, { start: 8, size: 1.4 }),
    ])
    .clip("one_04", 26, [
      flash("rays", 40, 5, { turn: 20 }),
      flash("glow", 30, 8),
      ...burst("spark", 14, 330, 26, { size: 1.5, light: true }),
    ])
    .evenLoop("one_05", 72, [
      steady("rays", 72, 4, { spin: 60, alpha: 60 }),
      steady("glow", 72, 6, { alpha: 50 }),
      steady("circle", 72, 1.5, { spin: 60, y: 150, alpha: 50 }),
      ...rising("spark", 12, 460, 420, 72),
    ]);
  const card = new Effect("ui_effect_summon_touxiang", {
    glow: glow("#ffe9a0"),
    ring: ring(GOLD),
    spark: spark(GOLD),
    trail: around(60, 260, `<path d="M0,-120Q22,60 0,120Q-22,60 0,-120Z" fill="#ffe9b0" opacity="0.8"/>`),
  })
    .clip("path", 14, [
      { piece: "trail", light: true, size: { 0: [1, 0.2], 6: 1, 14: [0.3, 0.4] }, alpha: { 0: 100, 14: 0 } },
      flash("glow", 14, 1.4, { start: 5 }),
    ])
    .clip("glow", 24, [flash("ring", 24, 1.5), flash("glow", 24, 2.4)])
    .clip("star", 28, burst("spark", 12, 120, 28, { light: true, size: 1.2 }));
  return [ten, one, card];
}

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
  const card = (slot: string, from: number, to: number): Layer => ({
    slot,
    move: { 0: [from, 0], 12: [to * 0.9, 0], 16: [to, 0] },
    alpha: { 0: 0, 5: 100 },
  });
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

function refining(): Rig {
  return new Effect("ui_equip_refining", {
    glow: glow(GOLD),
    ring: ring(GOLD),
    spark: spark(GOLD),
    flame: flame("#ff8a3a"),
    smoke: smoke("#8c86b8"),
  })
    .clip("successful", 28, [
      ...rising("flame", 5, 90, 70, 24, { size: 0.8 }),
      flash("glow", 28, 2.4, { start: 8 }),
      flash("ring", 26, 1.5, { start: 8 }),
      ...burst("spark", 12, 120, 28, { start: 8, light: true }),
    ])
    .clip("fail", 26, burst("smoke", 6, 70, 26));
}

export const spiritEffects = (): Rig[] => [
  ...summoning(),
  fate(),
  incanter("ui_effect_explore_incanter_outside", "#8a6ad8", 56),
  incanter("ui_effect_explore_incanter_inside", "#e8a04a", 76),
  refining(),
];
