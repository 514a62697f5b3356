import type { Frame } from "../raster";
import type { Rig, Track } from "../skeleton";
import { burst, Effect, flash, type Layer, pop, rising, steady } from "./effect";
import {
  around,
  bolt,
  box,
  column,
  drop,
  flame,
  glow,
  leaf,
  orb,
  rays,
  ring,
  rock,
  slash,
  smoke,
  spark,
  word,
} from "./pieces";

/** A blade's trace. */
const struck = (piece: string, start: number, turn: number, size: number): Layer => ({
  piece,
  light: true,
  size: { 0: 0, [start]: [size * 0.2, size], [start + 4]: size, [start + 9]: [size * 1.15, size * 0.2] },
  turn: { 0: turn },
  alpha: { 0: 0, [start]: 0, [start + 1]: 100, [start + 5]: 100, [start + 10]: 0 },
});

/** Frames at which a fury skill's damage shows; the table of cartoons repeats them. */
const HIT_FRAMES = [14, 21, 28];

/** A fury skill strikes three times, each element in its own way. */
function skill(name: string, color: string, piece: Frame, size: number, fall: boolean): Rig {
  const strikes = HIT_FRAMES.flatMap((hit, i): Layer[] => {
    const x = [-70, 80, 0][i];
    const move: Track["move"] = fall
      ? { 0: [120, -520], [hit - 7]: [120, -520], [hit]: [0, 0], [hit + 6]: [0, 0] }
      : { 0: [0, 90], [hit - 5]: [0, 90], [hit]: [0, -20], [hit + 8]: [0, -60] };
    return [
      {
        piece: "piece",
        x,
        move,
        size: { 0: size, [hit]: size * 1.1, [hit + 8]: size * 1.3 },
        alpha: { 0: 0, [hit - 7]: 0, [hit - 5]: 100, [hit + 2]: 100, [hit + 8]: 0 },
      },
      flash("glow", hit + 12, 2.6, { start: hit - 1, x }),
      flash("ring", hit + 12, 1.6, { start: hit, x }),
    ];
  });
  return new Effect(name, {
    piece,
    glow: glow(color),
    ring: ring(color),
    rays: rays(color),
    spark: spark(color),
  }).clip(
    ["normal", "atk", "def"],
    42,
    [
      flash("rays", 20, 2.6, { turn: 30 }),
      ...strikes,
      ...burst("spark", 14, 210, 42, { start: 27, light: true, size: 1.3 }),
    ],
    {
      events: [
        [HIT_FRAMES[0], "atkEffectEvent"],
        [HIT_FRAMES[1], "getHitEffectEvent"],
      ],
    },
  );
}

function strikeEffects(): Rig[] {
  const warm = "#ffb44a";
  const cold = "#8fc8ff";
  const slashes = new Effect("battle_effect_activeskill", {
    slash: slash(warm),
    glow: glow(warm),
    spark: spark(warm),
  }).clip(
    "normal",
    20,
    [
      struck("slash", 2, -28, 1.3),
      struck("slash", 6, 150, 1.15),
      flash("glow", 16, 1.8, { start: 3 }),
      ...burst("spark", 10, 130, 20, { start: 5, light: true }),
    ],
    { events: [[8, "atkEffectEvent"]] },
  );
  const hit = (name: string, color: string) =>
    new Effect(name, {
      glow: glow(color),
      rays: rays(color, 10),
      ring: ring(color),
      spark: spark(color),
    }).clip(
      "normal",
      16,
      [
        flash("rays", 12, 1.3, { turn: 24 }),
        flash("glow", 12, 1.8),
        flash("ring", 16, 1.2, { start: 2 }),
        ...burst("spark", 10, 130, 16, { light: true }),
      ],
      { events: [[5, "atkEffectEvent"]] },
    );
  const dead = new Effect("battle_dead", { smoke: smoke("#6d66b8"), glow: glow("#b48cff"), orb: orb("#c8a8ff") }).clip(
    "normal",
    28,
    [
      ...burst("smoke", 8, 90, 26, { size: 1.2 }),
      flash("glow", 22, 2),
      {
        piece: "orb",
        light: true,
        move: { 0: [0, 0], 8: [0, -10], 28: [0, -170] },
        size: { 0: 0.2, 8: 0.8, 28: 0.2 },
        alpha: { 0: 0, 6: 100, 20: 100, 28: 0 },
      },
    ],
  );
  const fury = new Effect("furyup", { flame: flame("#ff7a3a"), glow: glow("#ff8a4a"), ring: ring("#ffb35a") }).clip(
    "normal",
    28,
    [flash("ring", 24, 1.2), flash("glow", 26, 2), ...rising("flame", 7, 110, 120, 28, { size: 0.8 })],
  );
  const heal = new Effect("hpup", {
    leaf: leaf("#7fdc8a"),
    glow: glow("#8ff0a8"),
    ring: ring("#b8ffc4"),
    spark: spark("#d8ffd0"),
  }).clip(["normal", "atk", "def"], 30, [
    flash("ring", 26, 1.2),
    flash("glow", 28, 2.1),
    ...rising("leaf", 6, 120, 130, 30, { size: 0.9, light: false }),
    ...rising("spark", 6, 130, 150, 30),
  ]);
  const ready = new Effect("battle_furyready", {
    flame: flame("#ff7a3a"),
    ring: ring("#ffb35a"),
    glow: glow("#ff8a4a"),
  }).evenLoop(["baodian", "normal"], 36, [
    steady("glow", 36, 1.7, { breath: 0.15, alpha: 70 }),
    steady("ring", 36, 1, { breath: 0.06 }),
    ...rising("flame", 6, 96, 70, 36, { size: 0.55 }),
  ]);
  return [
    slashes,
    hit("battle_effect_activeskill_baodian", warm),
    hit("gethit1_effect", cold),
    dead,
    fury,
    heal,
    ready,
  ];
}

function furyEffects(): Rig[] {
  const water = "#7fd0ff";
  const gather = new Effect("battle_effect_furyin", { spark: spark(water), ring: ring(water), glow: glow(water) }).clip(
    "normal",
    20,
    [
      ...burst("spark", 14, 190, 20, { light: true, size: 1.2, inwards: true }),
      { piece: "ring", light: true, size: { 0: 2.4, 18: 0.3 }, alpha: { 0: 0, 4: 100, 18: 100, 20: 0 } },
      flash("glow", 20, 1.6, { start: 10 }),
    ],
  );
  const drip = new Effect("huadong_shifa_shuidi", { drop: drop(water), ring: ring(water) }).clip("normal", 26, [
    {
      piece: "drop",
      move: { 0: [0, -180], 10: [0, 0], 26: [0, 0] },
      size: { 0: [0.8, 1.3], 10: 1, 13: [1.6, 0.2] },
      alpha: { 0: 100, 10: 100, 13: 0 },
    },
    flash("ring", 22, 1.6, { start: 9 }),
    flash("ring", 26, 2.3, { start: 13 }),
  ]);
  const blast = new Effect("huadong_shifa_kuosan", {
    ring: ring("#bfe6ff"),
    glow: glow(water),
    rays: rays(water),
  }).clip("normal", 24, [
    flash("ring", 20, 3),
    flash("ring", 24, 4.4, { start: 4 }),
    flash("glow", 18, 3.4),
    flash("rays", 20, 2.6, { turn: 30 }),
  ]);
  const light = new Effect("huadong_shifa_baiguang", { glow: glow("#dff2ff"), column: column("#bfe0ff") }).clip(
    "normal",
    24,
    [flash("column", 24, 3.6), flash("glow", 22, 14)],
  );
  return [gather, drip, blast, light];
}

function timingBar(): Rig[] {
  const base = new Effect("battle_mpskillbase", {
    glow: glow("#ffd070"),
    ring: ring("#ffd070"),
    spark: spark("#fff0b0"),
    ink: box(800, 330, "#1d1638", 0),
    edge: box(800, 14, "#f0b84a", 0),
  }).clip("burst", 16, [flash("glow", 14, 2), flash("ring", 16, 1.5), ...burst("spark", 12, 140, 16, { light: true })]);
  const band = (piece: string, y: number, from: number): Layer => ({
    piece,
    y,
    move: { 0: [from, 0], 8: [0, 0], 16: [0, 0], 26: [-from, 0] },
  });
  base.clip("transitions", 26, [
    ...[-640, -320, 0, 320, 640].map((y, i) => band("ink", y, i % 2 ? -900 : 900)),
    band("edge", -160, -900),
    band("edge", 160, 900),
  ]);

  const grades = ["良", "佳", "极", "绝"];
  const pieces: Record<string, Frame> = { rays: rays("#ffc24a"), glow: glow("#ff8a4a") };
  for (const [i, text] of grades.entries()) {
    pieces[`b_${i + 2}`] = word(text, 96);
    pieces[`p_${i + 2}`] = word(`${["110", "125", "140", "160"][i]}%`, 60);
  }
  const banner = new Effect("shanghaibaoji", pieces);
  const waiting = grades.flatMap((_, i): Layer[] =>
    [`b_${i + 2}`, `p_${i + 2}`].map((slot) => ({ slot, piece: slot, alpha: { 0: 0 } })),
  );
  banner.clip("normal", 30, [
    flash("rays", 30, 2.4, { turn: 30 }),
    ...waiting,
    pop(undefined, 30, { slot: "zhanwei_zimu", x: -80, leaves: true }),
    pop(undefined, 30, { slot: "zhanwei_shuzi", x: 70, start: 4, leaves: true }),
  ]);
  for (const [i, name] of ["good", "great", "excellent", "perfect"].entries())
    banner.clip(name, 24, [
      flash("rays", 22, 1.6 + i * 0.3, { turn: 30 }),
      flash("glow", 20, 2 + i * 0.5),
      pop(`b_${i + 2}`, 24, { leaves: true }),
    ]);

  const warning = new Effect("difangnuqi", {
    band: around(
      820,
      330,
      `<path d="M-410,-120L410,-165L410,120L-410,165Z" fill="#571a3c"/><path d="M-410,-120L410,-165L410,-150L-410,-105Z" fill="#ef5a4a"/><path d="M-410,165L410,120L410,105L-410,150Z" fill="#ef5a4a"/>`,
    ),
    flame: flame("#ff5a3a"),
    glow: glow("#ff5a4a"),
    word: word("首领怒气", 58, "fall"),
  });
  const slide = (from: number): Track => ({
    move: { 0: [from, 0], 8: [from * -0.03, 0], 12: [0, 0], 34: [from * -0.02, 0], 42: [-from, 0] },
  });
  warning.clip("normal", 42, [
    { piece: "band", ...slide(860) },
    ...rising("flame", 8, 700, 90, 42, { size: 1.3 }),
    { slot: "faceImg", x: -190, ...slide(-800) },
    { slot: "spriteImg", x: 170, y: 130, ...slide(800) },
    { slot: "nameTxt", x: -190, y: 100, ...slide(-800) },
    pop("word", 42, { y: -210, start: 6, leaves: true }),
  ]);
  return [base, banner, warning];
}

export function battleEffects(): Rig[] {
  return [
    ...strikeEffects(),
    ...furyEffects(),
    ...timingBar(),
    skill("furyskill_bailang", "#9fd8ff", slash("#8fd0ff"), 1.4, false),
    skill("skill_fire", "#ff7a3a", flame("#ff6a2a"), 2, true),
    skill("skill_water", "#5fb8f0", drop("#5fb8f0"), 2.2, true),
    skill("skill_wind", "#7fe0b0", slash("#7fe0b0"), 1.3, false),
    skill("skill_earth", "#d0a060", rock("#b08858"), 2, true),
    skill("skill_thunder", "#ffe14a", bolt("#ffd23a"), 1.3, true),
    skill("skill_shadow", "#a070f0", orb("#8a5ae0"), 1.5, false),
    skill("skill_heal", "#8ff0a8", leaf("#7fdc8a"), 2.4, false),
  ];
}
