/*
 * Builds the titles for rewards, promotions and level-ups, the result of a fight, and the banners
 * of a duel. Three of the builders follow one pattern: a start clip flashes, throws things and
 * pops the word, then an even loop keeps the same pieces standing, swaying and turning. Both clips
 * must name the same pieces at the same heights, or the title would jump where the loop takes
 * over. CROWN and hovering may stand below the code that uses them, because the builders run only
 * when titleEffects is called.
 */
import type { Frame } from "../raster";
import type { Rig, Track } from "../skeleton";
import { burst, Effect, flash, type Layer, pop, standing, steady, twinkle } from "./effect";
import {
  around,
  coin,
  feather,
  GOLD,
  glow,
  leaf,
  PINK,
  petal,
  picture,
  rays,
  smoke,
  spark,
  starlet,
  streamer,
  word,
} from "./pieces";

/**
 * The word itself is not a field: it is the key under which the feast stands in the record.
 */
interface Feast {
  /** The clips: first it comes, then it stays. */
  clips: [start: string, loop: string];
  /** What crowns the word, and what is thrown. */
  crown: Frame;
  thrown: Frame;
  /**
   * One colour for both the rays and the glow.
   */
  light: string;
}

/** The word over a shower of light, with a thing that says what there is to celebrate. */
function celebration(name: string, feasts: Record<string, Feast>): Rig {
  // spark is the one piece that the feasts share. The others carry the index of their feast, so
  // that several feasts fit into one Effect without overwriting each other's pieces.
  const pieces: Record<string, Frame> = { spark: spark(GOLD) };
  // Object.entries here and Object.values below walk the record in the same order, so an index
  // means the same feast in both: the third key becomes word2, and the third pair of clips shows
  // it.
  for (const [i, [text, { crown, thrown, light }]] of Object.entries(feasts).entries())
    Object.assign(pieces, {
      [`word${i}`]: word(text, 72),
      [`crown${i}`]: crown,
      [`thrown${i}`]: thrown,
      [`rays${i}`]: rays(light),
      [`glow${i}`]: glow(light),
    });
  const effect = new Effect(name, pieces);
  for (const [i, { clips }] of Object.values(feasts).entries()) {
    const [start, loop] = clips;
    effect.clip(start, 26, [
      flash(`rays${i}`, 40, 4.4, { turn: 20 }),
      flash(`glow${i}`, 34, 6),
      ...burst(`thrown${i}`, 16, 320, 26, { fall: 70, size: 1.2 }),
      pop(`crown${i}`, 26, { y: CROWN }),
      pop(`word${i}`, 26, { start: 3 }),
    ]);
    // hovering has its last key at 60, in the pose it holds at 0, so the sway closes without a
    // jump. Another length for this loop would need new keys there, as well as a new number in
    // each layer.
    effect.evenLoop(loop, 60, [
      steady(`rays${i}`, 60, 3.6, { spin: 60, alpha: 70 }),
      steady(`glow${i}`, 60, 5, { alpha: 55 }),
      hovering(`crown${i}`, CROWN),
      ...twinkle("spark", 8, 270, 90, 60, 1.1),
      standing(`word${i}`, 60),
    ]);
  }
  return effect;
}

/** Above the word. */
const CROWN = -104;

/** It sways a little. */
const hovering = (piece: string, y: number): Layer => ({
  piece,
  y,
  move: { 0: [0, 0], 15: [0, -5], 30: [0, 0], 45: [0, 5], 60: [0, 0] },
  turn: { 0: 0, 15: 4, 30: 0, 45: -4, 60: 0 },
});

function breakthrough(): Rig {
  // Two titles live in one Effect. They share the lights, petals and sparks, and differ in the
  // word and in the crown, which is named after the word's piece with Crown added.
  const effect = new Effect("ui_effect_spirits_starsuccess", {
    rays: rays(GOLD),
    glow: glow(GOLD),
    star: word("突破成功", 66),
    rise: word("进阶成功", 66),
    starCrown: starlet(GOLD, 1.4),
    riseCrown: picture("upgrade", "jade", 120),
    petal: petal(PINK),
    spark: spark(GOLD),
  });
  // The first of a pair names the clips, the second the pieces: jin and rise lead to jin_start,
  // jin_loop, rise and riseCrown.
  for (const [prefix, piece] of [
    ["sheng", "star"],
    ["jin", "rise"],
  ] as const) {
    // The word is raised by 20 and the crown with it, to -124, so the distance of 104 between them
    // stays.
    effect.clip(`${prefix}_start`, 26, [
      flash("rays", 40, 4.4, { turn: 20 }),
      flash("glow", 36, 6),
      pop(`${piece}Crown`, 26, { y: CROWN - 20 }),
      pop(piece, 26, { start: 3, y: -20 }),
      ...burst("petal", 10, 320, 26, { fall: 60 }),
    ]);
    effect.evenLoop(`${prefix}_loop`, 60, [
      steady("rays", 60, 3.6, { spin: 60, alpha: 65 }),
      hovering(`${piece}Crown`, CROWN - 20),
      standing(piece, 60, { y: -20 }),
      ...twinkle("spark", 8, 260, 90, 60),
    ]);
  }
  return effect;
}

function promotion(): Rig {
  // The word stands at -180 and the crown at CROWN - 190, which is -294, so the crown is 114 above
  // the word. Both heights appear in start and again in loop.
  return new Effect("ui_championships_helicopter", {
    rays: rays(GOLD),
    glow: glow(GOLD),
    word: word("晋升", 90),
    crown: picture("trophy", "gold", 130),
    petal: petal(PINK),
    spark: spark(GOLD),
  })
    .clip("start", 28, [
      flash("rays", 44, 5, { turn: 20 }),
      flash("glow", 40, 7),
      pop("crown", 28, { y: CROWN - 190 }),
      pop("word", 28, { y: -180, start: 3 }),
      ...burst("petal", 12, 330, 28, { fall: 60 }),
    ])
    .evenLoop("loop", 60, [
      steady("rays", 60, 4, { spin: 60, alpha: 65 }),
      hovering("crown", CROWN - 190),
      standing("word", 60, { y: -180, breath: 0.03 }),
      ...twinkle("spark", 8, 260, 200, 60),
    ]);
}

/**
 * There is no loop to take over here, so the word is told to leave within the clip.
 */
const levelNumber = (): Rig =>
  new Effect("ui_viplevelup_move", {
    rays: rays(GOLD),
    glow: glow(GOLD),
    word: word("升级", 60),
    spark: spark(GOLD),
  }).clip("normal", 26, [
    flash("rays", 26, 2.6, { turn: 30 }),
    flash("glow", 24, 3),
    pop("word", 26, { leaves: true }),
    ...burst("spark", 10, 150, 26, { light: true }),
  ]);

function resultTitle(): Rig {
  // Each text needs exactly two characters, because the win clip asks for the letters 1 and 2 of
  // every grade.
  const grades: [string, string][] = [
    ["xiansheng", "险胜"],
    ["shengli", "胜利"],
    ["wansheng", "完胜"],
  ];
  // Spreads a text into its characters and draws one piece for each, counted from 1: shengli1 is 胜
  // and shengli2 is 利. The same names serve as the slots in the win clip.
  const pieces = Object.fromEntries(
    grades.flatMap(([name, text]) => [...text].map((char, i) => [`${name}${i + 1}`, word(char, 130)])),
  );
  const effect = new Effect("jiesuanshengli", {
    ...pieces,
    rays: rays(GOLD),
    glow: glow("#ff9a4a"),
    star: starlet(GOLD),
    socket: starlet("#5a5480"),
    petal: petal("#ffcf5a"),
    lose: word("败", 150, "paper"),
    crack: smoke("#8c86b8"),
  });
  // i is 0 for the left letter and 1 for the right one, which runs 3 behind: it lands at 11
  // instead of 8 and reaches full size at 15 instead of 12. x holds the resting place, and move
  // brings the letter to it from outside and above. Without a piece, only the slot is moved.
  const letter = (slot: string, i: number, piece?: string): Layer => ({
    slot,
    piece,
    x: i ? 95 : -95,
    move: { 0: [i ? 190 : -190, -60], [8 + i * 3]: [0, 0] },
    size: { 0: 3, [8 + i * 3]: 0.9, [12 + i * 3]: 1 },
    alpha: { 0: 0, [4 + i * 3]: 100 },
  });
  // The letters of all the grades land on the same two places, so this clip does not choose among
  // them. By 24 they have settled and the rays begin to turn; the text of the event names that
  // same 24, so move them together.
  effect.clip(
    "win",
    72,
    [
      { piece: "rays", light: true, size: { 0: 0, 10: 3.4, 72: 3.6 }, turn: { 0: 0, 24: 0, 72: 60 } },
      { piece: "glow", light: true, size: { 0: 0, 10: [5, 4], 48: [5.4, 4.2], 72: [5, 4] }, alpha: { 0: 80 } },
      ...burst("petal", 12, 340, 24, { start: 8, fall: 90, size: 1.3 }),
      ...grades.flatMap(([name]) => [0, 1].map((i) => letter(`${name}${i + 1}`, i, `${name}${i + 1}`))),
      letter("zhanwei_wenzi1", 0),
      letter("zhanwei_wenzi2", 1),
    ],
    { events: [[71, "gotoandplay_24"]] },
  );
  // The word drops from 160 above, goes 6 too low at 10 and is in place at 14. It begins to tip as
  // it lands, reaches -9 at 18 and comes to rest at -6.
  effect.clip("fail", 34, [
    { piece: "crack", size: { 0: 1, 34: [4.6, 2.6] }, alpha: { 0: 60, 34: 25 } },
    {
      piece: "lose",
      move: { 0: [0, -160], 10: [0, 6], 14: [0, 0] },
      turn: { 0: 0, 10: 0, 18: -9, 24: -6 },
      alpha: { 0: 0, 5: 100 },
    },
  ]);
  // Sockets and stars both take their places from here, so a lit star covers its socket.
  const places = [
    { x: -120, size: 0.95 },
    { x: 0, y: -20, size: 1.15 },
    { x: 120, size: 0.95 },
  ];
  // The stars start at 5, 14 and 23, each with a glow that starts one later.
  const star = (i: number) => [
    pop("star", 44, { ...places[i], start: 5 + i * 9 }),
    flash("glow", 20 + i * 9, 1.5, { x: places[i].x, start: 6 + i * 9 }),
  ];
  const sockets = places.map((place) => pop("socket", 44, place));
  // With lit at 0 the slice is empty and only the sockets show; with 2, the left and the middle
  // star are lit. flatMap also hands star the index as a second argument, so a second parameter
  // there would be filled by accident.
  for (let lit = 0; lit <= 3; lit++)
    effect.clip(`star_0${lit}`, 44, [...sockets, ...[0, 1, 2].slice(0, lit).flatMap(star)]);
  return effect;
}

function duel(): Rig {
  const effect = new Effect("ui_champtionships_duel", {
    left: around(
      380,
      200,
      `<path d="M-190,-90L190,-90L150,90L-190,90Z" fill="#3f63b5"/><path d="M-190,-90L190,-90L186,-74L-190,-74Z" fill="#f0b84a"/>`,
    ),
    right: around(
      380,
      200,
      `<path d="M-150,-90L190,-90L190,90L-190,90Z" fill="#c2473f"/><path d="M-186,74L190,74L190,90L-190,90Z" fill="#f0b84a"/>`,
    ),
    word: word("对决", 96),
    glow: glow("#ffe0a0"),
    bolt: spark("#ffe0a0"),
  });
  // Comes in, shoots past by a fiftieth, rests from 12 to 50, and goes out on the side it came
  // from. For -460 the key at 9 is 9.2, a little beyond the resting place.
  const side = (from: number): Track["move"] => ({
    0: [from, 0],
    9: [-from * 0.02, 0],
    12: [0, 0],
    50: [0, 0],
    60: [from, 0],
  });
  // Everything on one side shares one track, so a banner and its figure, header and names move as
  // one block.
  const own = side(-460);
  const other = side(460);
  // Placed at the panel's corner: the middle of the screen is (360, 640).
  const at = (slot: string, x: number, y: number, move: Track["move"]) => ({ slot, x, y, move });
  // Earlier layers lie behind later ones, so the headers, names and powers have to come after the
  // banners.
  return effect.clip("normal", 60, [
    // behind the banners, so that these hide their feet
    at("DiFigure", 480, 470, other),
    at("WoFigure", 240, 710, own),
    { piece: "left", x: 180, y: 760, move: own },
    { piece: "right", x: 540, y: 520, move: other },
    at("WoHeader", 90, 760, own),
    at("touhuanjifang", 90, 760, own),
    at("WoName", 270, 735, own),
    at("WoPower", 270, 775, own),
    at("DiHeader", 630, 520, other),
    at("touhuanjifang2", 630, 520, other),
    at("DiName", 450, 495, other),
    at("DiPower", 450, 535, other),
    flash("glow", 40, 7, { x: 360, y: 640, start: 10 }),
    pop("word", 60, { x: 360, y: 640, start: 12, leaves: true }),
    ...burst("bolt", 12, 300, 36, { start: 12, light: true, x: 360, y: 640 }),
  ]);
}

/**
 * Both celebrations may have clips called 01 and 02, since each builds an Effect of its own.
 * Within one, every feast takes a pair of names that no other feast has.
 */
export const titleEffects = (): Rig[] => [
  celebration("ui_effect_congratulations", {
    恭喜获得: {
      clips: ["01", "02"],
      crown: picture("open-treasure-chest", "gold", 130),
      thrown: coin(),
      light: "#ffd98a",
    },
    升级: { clips: ["03", "04"], crown: picture("laurels", "gold", 130), thrown: leaf("#a8e07a"), light: "#c8f09a" },
    在线有礼: { clips: ["05", "06"], crown: picture("hourglass", "jade", 120), thrown: petal(PINK), light: "#ffb0c8" },
    灵怪升级: { clips: ["07", "08"], crown: picture("paw-print", "gold", 130), thrown: streamer(), light: "#ffc07a" },
    特权提升: {
      clips: ["09", "10"],
      crown: picture("queen-crown", "gold", 130),
      thrown: starlet(GOLD, 0.45),
      light: "#d8b4ff",
    },
  }),
  celebration("ui_effect_guardian_get", {
    守护降临: { clips: ["01", "02"], crown: picture("angel-wings", "sky", 140), thrown: feather(), light: "#a8d8ff" },
  }),
  breakthrough(),
  promotion(),
  levelNumber(),
  resultTitle(),
  duel(),
];
