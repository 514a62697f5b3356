/*
 * Builds the animations for five places of the interface: a swinging lantern, a pointing arrow, a
 * padlock that falls away, a swaying tree and a turning page. Each function draws its pieces,
 * names them in an Effect and adds clips whose layers refer to the pieces by those names.
 * Keyframes are written as frame number to value. The looping layers written out here mostly end
 * on the values they began with, so that the repeat doesn't show.
 */
import type { Rig } from "../skeleton";
import { ellipse, INK, Sketch } from "../sketch";
import { burst, Effect, flash, pop, rising, standing, steady, twinkle } from "./effect";
import { around, arrow, GOLD, GREEN, glow, picture, ring, spark, word } from "./pieces";

/**
 * The 58 in each move cancels the lantern's y of -58, so it hangs at the middle and rises by 4
 * twice while it swings once from side to side.
 */
function loading(): Rig {
  const lantern = new Sketch()
    .fill("M-26,-28Q0,-40 26,-28Q40,4 26,34Q0,44 -26,34Q-40,4 -26,-28Z", "#ef6a4a")
    .raw(`<path d="${ellipse(0, 4, 21, 26)}" fill="#fff0b0" opacity="0.8"/>`)
    .fill("M-18,-36L18,-36L16,-27L-16,-27Z", "#f0b84a")
    .fill("M-16,33L16,33L14,41L-14,41Z", "#f0b84a")
    .cord("M0,43L0,62", "#f0b84a", 5)
    .line("M0,-38L0,-60", INK, 3);
  return new Effect("loading", {
    lantern: around(100, 140, lantern.svg()),
    glow: glow("#ffb35a"),
    dot: spark(GOLD),
    word: word("灵灯引路", 28, "paper"),
  }).loop("normal", 48, [
    steady("glow", 48, 2.2, { breath: 0.2 }),
    {
      piece: "lantern",
      y: -58,
      turn: { 0: -9, 24: 9, 48: -9 },
      move: { 0: [0, 58], 12: [0, 54], 24: [0, 58], 36: [0, 54], 48: [0, 58] },
    },
    ...twinkle("dot", 8, 74, 66, 48, 0.9),
    standing("word", 48, { y: 96, breath: 0 }),
  ]);
}

/**
 * The ring has faded to nothing by the time it is largest, so its return to 0.6 reads as a new
 * pulse. The arrow dips by 14 and then rests for the last 12 frames.
 */
function guildSign(): Rig {
  return new Effect("ui_guild_open", { glow: glow(GOLD), arrow: arrow("#f2704a"), ring: ring(GOLD) }).loop(
    "newAnimation",
    36,
    [
      steady("glow", 36, 1.7, { breath: 0.2 }),
      { piece: "ring", light: true, size: { 0: 0.6, 36: 1.3 }, alpha: { 0: 100, 36: 0 } },
      { piece: "arrow", y: -74, move: { 0: [0, 0], 12: [0, 14], 24: [0, 0], 36: [0, 0] }, size: { 0: 0.7 } },
    ],
  );
}

function stageArea(): Rig {
  const effect = new Effect("ui_effect_stage_area", {
    ring: ring(GOLD),
    glow: glow(GOLD),
    lock: picture("padlock", "silver", 60),
    spark: spark(GOLD),
    flag: arrow("#f2704a"),
  });
  // The lock rattles until frame 12, then drops by 40 and fades from 14. Flash and sparks start at
  // 10, just ahead of the fall.
  const unlock = (name: string) =>
    effect.clip(name, 26, [
      {
        piece: "lock",
        turn: { 0: 0, 4: -12, 8: 12, 12: 0, 26: 20 },
        move: { 0: [0, 0], 12: [0, 0], 26: [0, 40] },
        alpha: { 0: 100, 14: 100, 26: 0 },
      },
      flash("glow", 26, 2, { start: 10 }),
      ...burst("spark", 10, 90, 26, { start: 10, light: true }),
    ]);
  unlock("01");
  unlock("05");
  // The flag has y -70 and size 0.7 here, in the loop "03" and at the start of "04", so the three
  // can follow one another without a jump. Change these values together.
  effect.clip("02", 16, [flash("ring", 16, 1.5), flash("glow", 16, 1.6), pop("flag", 16, { y: -70, size: 0.7 })]);
  effect.loop("03", 36, [
    steady("glow", 36, 1.3, { alpha: 60 }),
    steady("ring", 36, 1.05),
    { piece: "flag", y: -70, move: { 0: [0, 0], 18: [0, -12], 36: [0, 0] }, size: { 0: 0.7 } },
  ]);
  effect.clip("04", 14, [
    flash("ring", 14, 1.4),
    { piece: "flag", y: -70, size: { 0: 0.7, 14: 0.1 }, alpha: { 0: 100, 14: 0 } },
  ]);
  return effect;
}

/**
 * The y of 120 and the move of -120 add up to 0, so the tree stands around the origin.
 */
function study(): Rig {
  const tree = new Sketch()
    .cord("M0,120L0,10M0,50L-38,14M0,40L40,0", "#8a5a34", 16)
    .fill(
      "M-90,10Q-110,-50 -60,-70Q-50,-120 6,-112Q60,-124 72,-70Q118,-50 92,8Q60,34 30,16Q0,34 -30,18Q-66,34 -90,10Z",
      "#6cbf6a",
    );
  return new Effect("ui_effect_study_tree", {
    tree: around(240, 270, tree.svg()),
    spark: spark("#d8ffb0"),
    glow: glow(GREEN),
  }).loop("normal", 60, [
    steady("glow", 60, 3, { alpha: 45 }),
    { piece: "tree", y: 120, turn: { 0: -1.6, 30: 1.6, 60: -1.6 }, move: { 0: [0, -120] } },
    ...rising("spark", 9, 180, 170, 60),
  ]);
}

function pages(): Rig {
  // bound at its left edge, which is the middle of the piece
  const leaf = around(
    1440,
    1080,
    `<defs><linearGradient id="bend"><stop offset="0" stop-color="#b98f5e"/><stop offset="0.1" stop-color="#ecd9b4"/><stop offset="0.7" stop-color="#fbf3e0"/><stop offset="0.93" stop-color="#fffaf0"/><stop offset="1" stop-color="#d8b98a"/></linearGradient></defs>` +
      `<path d="M0,-520H690Q712,0 690,520H0Z" fill="url(#bend)" stroke="#2a1d44" stroke-width="4"/><path d="M36,-484H650V484H36Z" fill="none" stroke="#d9b37a" stroke-width="5"/>` +
      `<g fill="none" stroke="#d9b37a" stroke-width="5" opacity="0.6"><circle cx="343" r="150"/><circle cx="343" r="128"/><path d="M303,-70H383M303,70H383M343,-104V-70M343,70V108M318,-70Q230,0 318,70M368,-70Q456,0 368,70M343,-70V70"/></g>`,
  );
  const effect = new Effect("ui_effect_illustrated", { page: leaf }, { scale: 0.5 });
  // A width going from 1 through 0.05 to -0.5 turns the page over its bound edge: at frame 9 it is
  // nearly edge-on, and below zero it is mirrored. The slightly greater height on the way makes it
  // seem to come nearer.
  const onwards: Record<number, [number, number]> = { 0: [1, 1], 4: [0.82, 1.02], 9: [0.05, 1.07], 13: [-0.5, 1.04] };
  // The same turn run backwards: the value at frame t there stands at 13 - t here.
  const back: Record<number, [number, number]> = { 0: [-0.5, 1.04], 4: [0.05, 1.07], 9: [0.82, 1.02], 13: [1, 1] };
  // Two pairs of names share the same film. A page turned back lingers and fades over three
  // frames, one turned onwards is gone in a single frame after 13.
  for (const [name, size, alpha] of [
    ["01", back, { 0: 100, 13: 100, 16: 0 }],
    ["02", onwards, { 0: 100, 13: 100, 14: 0 }],
    ["03", back, { 0: 100, 13: 100, 16: 0 }],
    ["04", onwards, { 0: 100, 13: 100, 14: 0 }],
  ] as const)
    effect.clip(name, 16, [{ piece: "page", x: -704, size, alpha }]);
  return effect;
}

export const placeEffects = (): Rig[] => [loading(), guildSign(), stageArea(), study(), pages()];
