import { lantern } from "../land";
import type { Frame } from "../raster";
import type { Pair, Rig } from "../skeleton";
import { ellipse } from "../sketch";
import { unlit } from "../unlit";
import { actor } from "./actor";
import { burst, Effect, held, type Layer, pop, twinkle } from "./effect";
import { around, glow, petal, spark, word } from "./pieces";

// Both films play before the pictures of the street, "home_whole" and "home_dark", which the panel's skin lays behind them.

/** How large a pixel of the street is there, and where the street's own places are. */
const SCALE = 1760 / 1560;
const inStreet = (x: number, y: number): Pair => [(x - 360) * SCALE, (y - 780) * SCALE];

/** Lamps and windows, from the far end of the street to its near one. */
const LAMPS = `371,600 371,490 345,766 400,768 318,659 411,656 235,710 541,705 224,653 503,645 181,673
  596,629 132,641 582,663 100,645 629,626 58,678 669,678 45,840 560,800 150,1000 640,960`
  .split(/\s+/)
  .map((place) => inStreet(...(place.split(",").map(Number) as Pair)));

const lamp = around(
  110,
  170,
  `${lantern(0, 0, 42, false)}<path d="${ellipse(0, 0, 21, 29)}" fill="#fff0b0" opacity="0.85"/>`,
);

const moonlit = (frame: Frame): Frame => ({ ...frame, svg: unlit(frame.svg) });

/** Thickest in its middle, and without an edge, however large it is shown. */
const haze = (color: string): Frame =>
  around(
    360,
    360,
    `<defs><radialGradient id="haze"><stop offset="0" stop-color="${color}" stop-opacity="0.9"/><stop offset="0.4" stop-color="${color}" stop-opacity="0.55"/><stop offset="0.7" stop-color="${color}" stop-opacity="0.18"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient></defs><circle r="180" fill="url(#haze)"/>`,
  );
const WARMTH = "#ff9a2e";

/** A flame leaves its lamp and flies over the mountains. */
function flight([x, y]: Pair, i: number): Layer {
  const start = 72 + i * 2;
  const [overX, overY] = [((i * 0.618) % 1) * 760 - 380 - x, -430 - ((i * 5) % 7) * 45 - y];
  return {
    piece: "flame",
    x,
    y,
    light: true,
    move: held<Pair>([0, 0], start, {
      [start + 12]: [i % 2 ? 14 : -14, -46],
      [start + 34]: [overX * 0.4, overY * 0.35],
      [start + 78]: [overX, overY],
    }),
    size: held(0, start - 4, { [start]: 1.6, [start + 12]: 1.2, [start + 78]: 0.35 }),
    alpha: held(0, start - 4, { [start]: 100, [start + 60]: 100, [start + 78]: 0 }),
  };
}

/** A line of the story, which makes room for the next. */
const told = (piece: string, start: number, end: number): Layer => ({
  piece,
  y: -500,
  move: held<Pair>([0, 24], start, { [start + 16]: [0, 0] }),
  alpha: held(0, start, { [start + 16]: 100, [end - 10]: 100, [end]: 0 }),
});

/** The night in which the lamps of the street went out, all but the one beside the wolf. */
function firstScene(): Rig {
  const length = 232;
  const wolf = actor(31000);
  const leaves = { [length - 12]: 100, [length]: 0 };
  const trot = Object.fromEntries(
    Array.from({ length: 9 }, (_, i): [number, Pair] => [i * 8, [(i - 8) * 70, i % 2 ? -16 : 0]]),
  );
  return new Effect("piantou_1", {
    wolf,
    wolfByNight: moonlit(wolf),
    lamp,
    lampByNight: moonlit(lamp),
    gloom: haze("#0b0e2c"),
    shine: haze(WARMTH),
    flame: glow(WARMTH, 56),
    before: word("长街灯火三百年", 62, "title"),
    after: word("这一夜都灭了", 62, "paper"),
    last: word("只有这盏还温着", 62, "title"),
    spark: spark("#ffe9a0"),
  }).clip("1", length, [
    {
      piece: "gloom",
      y: -40,
      size: held(0.1, 74, { 128: 9 }),
      alpha: held(0, 74, { 80: 90, 124: 80, 144: 0 }),
    },
    ...LAMPS.map(flight),
    {
      piece: "shine",
      x: 90,
      y: 480,
      light: true,
      size: held(0, 160, { 170: 2.6, 176: 2.2, 204: 2.4, [length]: 2.2 }),
      alpha: held(0, 160, { 166: 85, ...leaves }),
    },
    { piece: "wolfByNight", x: -70, y: 560, size: { 0: 1.25 }, alpha: held(0, 96, { 116: 100, 164: 100, 174: 0 }) },
    {
      piece: "wolf",
      x: -70,
      y: 560,
      move: trot,
      size: { 0: 1.25, 176: 1.25, 184: [1.29, 1.2], 192: 1.25 },
      alpha: { 0: 100, 100: 100, 122: 0, 160: 0, 172: 100, ...leaves },
    },
    { piece: "lampByNight", x: 130, y: 500, size: { 0: 1.2 }, alpha: held(0, 96, { 116: 100, 164: 100, 174: 0 }) },
    {
      piece: "lamp",
      x: 130,
      y: 500,
      size: { 0: 1.2 },
      alpha: { 0: 100, 100: 100, 122: 0, 160: 0, 166: 100, ...leaves },
    },
    told("before", 12, 74),
    told("after", 104, 154),
    told("last", 168, length),
    ...twinkle("spark", 10, 300, 560, 70, 0.7),
  ]);
}

const arrives = (piece: string, x: number, y: number, start: number, size: number): Layer => ({
  piece,
  x,
  y,
  move: {
    0: [x < 0 ? -420 : 420, 0],
    [start]: [x < 0 ? -420 : 420, 0],
    [start + 12]: [x < 0 ? -120 : 120, -40],
    [start + 20]: [0, 0],
  },
  size: { 0: size, [start + 20]: size, [start + 23]: [size * 1.05, size * 0.93], [start + 28]: size },
  alpha: { 0: 100, 178: 100, 192: 0 },
});

/** Friends bring their light into the dark street, and the title appears. */
function secondScene(): Rig {
  const length = 192;
  return new Effect(
    "piantou_2",
    {
      shine: haze(WARMTH),
      petal: petal("#ffb0c4"),
      wolf: actor(31000),
      girl: actor(30200),
      bamboo: actor(31200),
      moon: actor(31300),
      logo: word("灵灯夜话", 130, "logo"),
      word: word("提灯同行", 46, "title"),
    },
    { pages: 2 },
  ).clip("1", length, [
    {
      piece: "shine",
      y: 430,
      light: true,
      size: { 0: 0.5, 20: 1.4, 40: 2.2, 60: 3, 80: 3.8, 100: 5, 120: 4.6, [length]: 5 },
      alpha: { 0: 0, 14: 80, 178: 80, [length]: 0 },
    },
    arrives("moon", 215, 500, 56, 1.05),
    arrives("bamboo", -215, 500, 36, 1.05),
    arrives("girl", 100, 590, 20, 1.2),
    arrives("wolf", -90, 610, 6, 1.35),
    pop("logo", length, { y: -330, start: 92, leaves: true }),
    { piece: "word", y: -210, alpha: { 0: 0, 112: 0, 128: 100, 178: 100, 190: 0 } },
    ...burst("petal", 16, 520, 180, { start: 92, y: -250, fall: 420, size: 1.5 }),
  ]);
}

/** The two opening scenes stand around (0, 0) and end by themselves. */
export const openingEffects = (): Rig[] => [firstScene(), secondScene()];
