/*
 * Builds the rigs that a fight shows over its figures: cuts, hits, death, fury, healing, the
 * grades of a hit and the warning before an enemy's cast. Each function names its drawings in an
 * Effect and then adds clips, whose layers ask for a drawing by that name, so a renamed piece has
 * to change in both places. Keys and events are counted in frames from the start of their clip. At
 * the end all rigs go out in one list, together with the skill cartoons.
 */
import type { Frame } from "../raster";
import type { Pair, Rig, Track } from "../skeleton";
import { skillCartoons } from "./cartoons";
import { burst, Effect, flash, held, type Layer, pop, rising, steady } from "./effect";
import {
  around,
  column,
  comet,
  drop,
  flame,
  glow,
  impact,
  leaf,
  orb,
  rays,
  ring,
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

/** Degrees from each of the five cards at the bottom to whom the camera shows. */
const AIMS = [-65, -77, -90, -103, -115];

/** The fight carries it from the card to its target; there it cuts. */
const thrown = (aim: number): Layer[] => [
  {
    piece: "comet",
    turn: { 0: aim },
    size: { 0: [0.5, 0.8], 3: [1.3, 1], 6: [0.5, 1.2] },
    alpha: { 0: 0, 1: 100, 4: 100, 6: 0 },
  },
  struck("slash", 4, -34, 1.15),
  struck("slash", 7, 146, 1),
];

const WARM = "#ffb44a";
const COLD = "#8fc8ff";

/**
 * In "normal" the first cut starts at frame 2 and the second at 6, turned by another 178 degrees,
 * so that it sweeps back almost the opposite way. A cut has faded 10 frames after its start, here
 * at 16 of 20; one that starts later may need a longer clip.
 */
function slashes(): Rig {
  const effect = new Effect("battle_effect_activeskill", {
    slash: slash(WARM),
    glow: glow(WARM),
    spark: spark(WARM),
    comet: comet(WARM),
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
  // The clips atk01 to atk05 follow the order of AIMS, so that list must stay in the order of the
  // cards. The event at frame 5 falls between the two cuts, which start at 4 and 7; the later one
  // has faded at 17, just within the 18 frames.
  for (const [i, aim] of AIMS.entries())
    effect.clip(`atk0${i + 1}`, 18, thrown(aim), { events: [[5, "atkEffectEvent"]] });
  return effect;
}

function blow(): Rig {
  return new Effect("atk1_effect", {
    ring: ring(WARM),
    rays: rays(WARM, 10),
    glow: glow(WARM),
    flame: flame("#ff9a3a"),
  }).clip("normal", 18, [
    flash("rays", 14, 1.5, { turn: 26 }),
    flash("glow", 15, 2.2),
    flash("ring", 18, 1.5, { start: 2 }),
    ...rising("flame", 5, 110, 120, 18, { size: 0.7 }),
  ]);
}

/**
 * One hit in two colours, under two rig names. Its impact is there in full from frame 0, without
 * fading in, and has gone at 10, while the ring and the sparks fill the rest of the 16 frames.
 */
const hit = (name: string, color: string): Rig =>
  new Effect(name, {
    glow: glow(color),
    rays: rays(color, 10),
    ring: ring(color),
    spark: spark(color),
    impact: impact(color),
  }).clip(
    "normal",
    16,
    [
      {
        piece: "impact",
        turn: { 0: -14, 16: 10 },
        size: { 0: 0.4, 2: 0.95, 5: 0.75, 8: 0.8, 10: 0.4 },
        alpha: { 0: 100, 7: 100, 10: 0 },
      },
      flash("rays", 12, 1.2, { turn: 24 }),
      flash("glow", 8, 1.3),
      flash("ring", 16, 1.2, { start: 2 }),
      ...burst("spark", 10, 150, 16, { light: true }),
    ],
    { events: [[5, "atkEffectEvent"]] },
  );

/**
 * The orb drifts up by only 10 until frame 8, while it grows to 0.8, then climbs to 170 and
 * shrinks to 0.2. It keeps its full alpha until 20, so the fading takes the last 8 frames.
 */
function death(): Rig {
  return new Effect("battle_dead", { smoke: smoke("#6d66b8"), glow: glow("#b48cff"), orb: orb("#c8a8ff") }).clip(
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
}

function furyRises(): Rig {
  return new Effect("furyup", { flame: flame("#ff7a3a"), glow: glow("#ff8a4a"), ring: ring("#ffb35a") }).clip(
    "normal",
    28,
    [flash("ring", 24, 1.2), flash("glow", 26, 2), ...rising("flame", 7, 110, 120, 28, { size: 0.8 })],
  );
}

/**
 * The same layers serve three clip names, so a change to them shows in each.
 */
function healing(): Rig {
  return new Effect("hpup", {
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
}

/** The face behind it stays in sight. */
function furyReady(): Rig {
  return new Effect("battle_furyready", {
    flame: flame("#ff7a3a"),
    ring: ring("#ff9a4a"),
    spark: spark("#ffd98a"),
  }).evenLoop(["baodian", "normal"], 36, [
    steady("ring", 36, 0.98, { breath: 0.05, alpha: 75 }),
    ...[-50, -27, 0, 27, 50].map((x, i): Layer => {
      // Flames get lower towards the sides: 0.5 in the middle, about 0.42 at 27 and 0.35 at 50.
      const tall = 0.5 - Math.abs(x) * 0.003;
      // Height swings by 22 percent around `tall`, in one full sine wave per loop. It is therefore
      // the same at 0 and at 1, and the loop has no jump. The shift by 2.1 for each flame keeps
      // them from swaying in step. The leftmost goes from 0.35 to about 0.43 at a quarter and 0.27
      // at three quarters.
      const flicker = (at: number) => tall * (1 + 0.22 * Math.sin(at * Math.PI * 2 + i * 2.1));
      // The 36 here is the length of the loop and has to change with it: the keys fall on 0, 9,
      // 18, 27 and 36. The outer flames stand 22 higher than the middle one and lean outwards by
      // 25 degrees.
      return {
        piece: "flame",
        x,
        y: 46 - Math.abs(x) * 0.44,
        turn: { 0: x * 0.5 },
        size: [0, 0.25, 0.5, 0.75, 1].map((at) => [at * 36, [tall, flicker(at)]]),
        alpha: { 0: 88 },
      };
    }),
    ...rising("spark", 5, 100, 90, 36, { size: 0.5, y: 10 }),
  ]);
}

const strikeEffects = (): Rig[] => [
  slashes(),
  blow(),
  hit("battle_effect_activeskill_baodian", WARM),
  hit("gethit1_effect", COLD),
  death(),
  furyRises(),
  healing(),
  furyReady(),
];

function furyEffects(): Rig[] {
  const water = "#7fd0ff";
  // Everything runs towards the middle: sparks fly inwards and the ring shrinks from 2.4 to 0.3,
  // while the glow starts at frame 10, when they are halfway there.
  const gather = new Effect("battle_effect_furyin", { spark: spark(water), ring: ring(water), glow: glow(water) }).clip(
    "normal",
    20,
    [
      ...burst("spark", 14, 190, 20, { light: true, size: 1.2, inwards: true }),
      { piece: "ring", light: true, size: { 0: 2.4, 18: 0.3 }, alpha: { 0: 0, 4: 100, 18: 100, 20: 0 } },
      flash("glow", 20, 1.6, { start: 10 }),
    ],
  );
  // The drop lands at frame 10 and is squashed to 1.6 by 0.2 until it vanishes at 13. The rings
  // start at 9 and 13, around the landing, so they have to move along if the fall gets longer or
  // shorter.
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
  // The alpha keys come after the spread, as they must replace any that flash brings. They stop at
  // 55 and 34, so the fight still shows through a glow of size 9.
  const light = new Effect("huadong_shifa_baiguang", { glow: glow("#dff2ff"), column: column("#bfe0ff") }).clip(
    "normal",
    24,
    [
      { ...flash("column", 24, 2.4), alpha: { 0: 0, 4: 55, 11: 45, 24: 0 } },
      { ...flash("glow", 22, 9), alpha: { 0: 0, 4: 34, 10: 26, 22: 0 } },
    ],
  );
  return [gather, drip, blast, light];
}

/** Wider than the screen, with slanted ends. */
const ribbon = () =>
  around(
    1500,
    300,
    `<defs><linearGradient id="n" x2="0" y2="1"><stop offset="0" stop-color="#4a3a8c"/><stop offset="1" stop-color="#1d1638"/></linearGradient></defs><path d="M-740,146L-600,-146H740L600,146Z" fill="url(#n)"/><path d="M-606,-136H736M-736,136H606" stroke="#f0b84a" stroke-width="7"/><path d="M-560,-108H690M-690,108H560" stroke="#f0b84a" stroke-width="2" opacity="0.6"/>`,
  );

function timingBar(): Rig[] {
  const base = new Effect("battle_mpskillbase", {
    glow: glow("#ffd070"),
    ring: ring("#ffd070"),
    spark: spark("#fff0b0"),
    ribbon: ribbon(),
  }).clip("burst", 16, [flash("glow", 14, 2), flash("ring", 16, 1.5), ...burst("spark", 12, 140, 16, { light: true })]);
  // ribbons cross, so that the fight is out of sight for a moment only
  base.clip(
    "transitions",
    22,
    [-680, -408, -136, 136, 408, 680].map((y, i): Layer => {
      // Neighbours come from opposite sides, and each leaves on the side across from where it came
      // in. Their rows are 272 apart and a ribbon is 292 high, so rows overlap by 20 and leave no
      // gap between them.
      const from = i % 2 ? 1400 : -1400;
      // Gives delays of 0, 2, 4, 1, 3 and 0 frames, so the rows don't arrive one after another
      // from top to bottom. The longest delay ends its way at 4 + 17 = 21, within the clip's 22
      // frames.
      const late = (i * 2) % 5;
      return {
        piece: "ribbon",
        y,
        move: held<Pair>([from, 0], late, { [late + 8]: [0, 0], [late + 10]: [0, 0], [late + 17]: [-from, 0] }),
      };
    }),
  );

  const grades = ["良", "佳", "极", "绝"];
  const pieces: Record<string, Frame> = { rays: rays("#ffc24a"), glow: glow("#ff8a4a") };
  // Pieces are numbered from 2, so the four grades become b_2 to b_5, with their percentages in
  // p_2 to p_5. The layers below count with the same i + 2.
  for (const [i, text] of grades.entries()) {
    pieces[`b_${i + 2}`] = word(text, 96);
    pieces[`p_${i + 2}`] = word(`${["110", "125", "140", "160"][i]}%`, 60);
  }
  const banner = new Effect("shanghaibaoji", pieces);
  // Each word and percentage gets a slot of its own name, which stays at alpha 0 throughout
  // "normal". What shows there are the two slots that pop without a piece from this rig.
  const waiting = grades.flatMap((_, i): Layer[] =>
    [`b_${i + 2}`, `p_${i + 2}`].map((slot) => ({ slot, piece: slot, alpha: { 0: 0 } })),
  );
  banner.clip("normal", 30, [
    flash("rays", 30, 2.4, { turn: 30 }),
    ...waiting,
    pop(undefined, 30, { slot: "zhanwei_zimu", x: -80, leaves: true }),
    pop(undefined, 30, { slot: "zhanwei_shuzi", x: 70, start: 4, leaves: true }),
  ]);
  // The names stand in the order of the grades, so "good" shows b_2 and "perfect" b_5. Better
  // grades shine more: the rays grow from 1.6 to 2.5 and the glow from 2 to 3.5.
  for (const [i, name] of ["good", "great", "excellent", "perfect"].entries())
    banner.clip(name, 24, [
      flash("rays", 22, 1.6 + i * 0.3, { turn: 30 }),
      flash("glow", 20, 2 + i * 0.5),
      pop(`b_${i + 2}`, 24, { leaves: true }),
    ]);

  return [base, banner, warning()];
}

/** An enemy's cast: a band with its face, and the figure in front of it. Their ends stay out of sight while it rests. */
function warning(): Rig {
  const [dark, slope, thick] = ["#571a3c", -0.045, 24];
  // Shifts each corner by its x times the slope, so that band and rims are parallel: the right end
  // lies about 23 higher, the left one as much lower. The frames below leave room for this: the
  // band reaches about 165 up and down, in a box of 170.
  const strip = (y: number, height: number, color: string) =>
    `<path d="M-470,${y - 470 * slope}L510,${y + 510 * slope}L470,${y + height + 470 * slope}L-510,${y + height - 510 * slope}Z" fill="${color}"/>`;
  // Ends in the band's own colour, so the edges of the face melt into the band.
  const veil = `<defs><linearGradient id="v"><stop offset="0" stop-color="${dark}" stop-opacity="0"/><stop offset="0.8" stop-color="${dark}"/></linearGradient></defs>`;
  const effect = new Effect("difangnuqi", {
    band: around(1030, 340, strip(-142, 284, dark)),
    rim: around(1030, 90, strip(-thick / 2, thick, "#ef5a4a")),
    veil: around(130, 264, `${veil}<rect x="-65" y="-132" width="130" height="264" fill="url(#v)"/>`),
    flame: flame("#ff5a3a"),
    word: word("怒气", 70, "damage"),
  });
  // Overshoots, settles, drifts on a little and leaves on the other side. From -900 the steps are
  // 27 at frame 8, 0 at 12, 18 at 34 and 900 at 42. Layers with the same start stay together; the
  // figure starts from 900 and so crosses the other way.
  const slide = (from: number): Track => ({
    move: { 0: [from, 0], 8: [from * -0.03, 0], 12: [0, 0], 34: [from * -0.02, 0], 42: [-from, 0] },
  });
  // The second veil is mirrored by its width of -1, so one fades the face's right edge and the
  // other its left. The rims sit at -130 and 130, half their thickness inside, so that their outer
  // edges meet those of the band at 142.
  effect.clip("normal", 42, [
    { piece: "band", ...slide(-900) },
    ...rising("flame", 8, 700, 90, 42, { size: 1.3 }),
    { slot: "faceImg", x: -190, ...slide(-900) },
    { piece: "veil", x: -50, y: 10, ...slide(-900) },
    { piece: "veil", x: -400, y: 10, size: { 0: [-1, 1] }, ...slide(-900) },
    { piece: "rim", y: thick / 2 - 142, ...slide(-900) },
    { piece: "rim", y: 142 - thick / 2, ...slide(-900) },
    { slot: "spriteImg", x: 170, y: 130, ...slide(900) },
    { slot: "nameTxt", x: -190, y: 100, ...slide(-900) },
    pop("word", 42, { y: -210, start: 6, leaves: true }),
  ]);
  return effect;
}

export function battleEffects(): Rig[] {
  return [...strikeEffects(), ...furyEffects(), ...timingBar(), ...skillCartoons()];
}
