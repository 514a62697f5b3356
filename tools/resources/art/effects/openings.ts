import type { Frame } from "../raster";
import type { Rig } from "../skeleton";
import { ellipse, INK, Sketch } from "../sketch";
import { actor } from "./actor";
import { burst, Effect, type Layer, pop, twinkle } from "./effect";
import { around, glow, petal, sketched, spark, word } from "./pieces";

const sky = (top: string, bottom: string): Frame =>
  around(
    760,
    1640,
    `<defs><linearGradient id="sky" x2="0" y2="1"><stop offset="0" stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient></defs><rect x="-380" y="-820" width="760" height="1640" fill="url(#sky)"/>`,
  );

const hills = (color: string, seed: number): Frame => {
  let d = "M-500,300L-500,0";
  for (let i = 0; i <= 10; i++)
    d += `Q${-550 + i * 100},${-60 - ((i * seed) % 5) * 22} ${-500 + i * 100},${-((i * seed) % 4) * 16}`;
  return around(1000, 640, `<path d="${d}L500,300Z" fill="${color}"/>`);
};

const lamp = () =>
  sketched(
    110,
    new Sketch(4)
      .fill("M-22,-24Q0,-34 22,-24Q34,4 22,28Q0,36 -22,28Q-34,4 -22,-24Z", "#f2704a")
      .raw(`<path d="${ellipse(0, 3, 17, 21)}" fill="#fff0b0" opacity="0.85"/>`)
      .line("M0,-30L0,-48", INK, 3),
  );

/** Lamps on their way up. */
const floating = (count: number, length: number, size: number): Layer[] =>
  Array.from({ length: count }, (_, i) => {
    const x = ((i * 0.618) % 1) * 680 - 340;
    const own = size * (0.35 + ((i * 5) % 4) * 0.2);
    const from = 760 + (i % 4) * 90;
    return {
      piece: "lamp",
      x,
      move: { 0: [0, from], [length]: [((i % 3) - 1) * 90, -900 - (i % 5) * 60] },
      size: { 0: own },
      turn: { 0: -6, [length / 2]: 6, [length]: -6 },
    };
  });

/** The wolf walks through the night in which the lamps woke. */
function firstScene(): Rig {
  return new Effect(
    "piantou_1",
    {
      sky: sky("#1b1440", "#7a4a8c"),
      far: hills("#3a2a68", 3),
      near: hills("#241a4c", 7),
      moon: glow("#fff0c8"),
      lamp: lamp(),
      wolf: actor(31000),
      word: word("雪停那夜灯都醒了", 50, "title"),
      spark: spark("#ffe9a0"),
    },
    { scale: 0.8 },
  ).clip("1", 168, [
    { piece: "sky", alpha: { 0: 0, 14: 100, 156: 100, 168: 0 } },
    {
      piece: "moon",
      x: 180,
      y: -470,
      light: true,
      size: { 0: 2.6, 84: 3, 168: 2.6 },
      alpha: { 0: 0, 24: 100, 150: 100, 168: 0 },
    },
    {
      piece: "far",
      y: 420,
      move: { 0: [60, 60], 168: [-60, 0] },
      size: { 0: [1.2, 1.4] },
      alpha: { 0: 0, 14: 100, 156: 100, 168: 0 },
    },
    ...floating(16, 168, 1),
    {
      piece: "near",
      y: 600,
      move: { 0: [120, 60], 168: [-120, 0] },
      size: { 0: 1.3 },
      alpha: { 0: 0, 14: 100, 156: 100, 168: 0 },
    },
    {
      piece: "wolf",
      y: 560,
      move: {
        0: [-520, 0],
        12: [-440, -16],
        24: [-360, 0],
        36: [-270, -16],
        48: [-180, 0],
        60: [-90, -14],
        72: [0, 0],
      },
      size: { 0: 1.3, 100: 1.3, 112: [1.34, 1.26], 124: 1.3 },
      alpha: { 0: 100, 156: 100, 168: 0 },
    },
    {
      piece: "word",
      y: -150,
      move: { 0: [0, 30], 84: [0, 30], 104: [0, 0] },
      alpha: { 0: 0, 84: 0, 104: 100, 150: 100, 164: 0 },
    },
    ...twinkle("spark", 12, 320, 600, 168, 0.8),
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

/** All friends stand together, and the title appears. */
function secondScene(): Rig {
  return new Effect(
    "piantou_2",
    {
      sky: sky("#35246a", "#f0946a"),
      near: hills("#3a2358", 7),
      glow: glow("#ffd890"),
      lamp: lamp(),
      petal: petal("#ffb0c4"),
      girl: actor(30200),
      bamboo: actor(31200),
      moon: actor(31300),
      wolf: actor(31000),
      logo: word("灵灯夜话", 130, "logo"),
      word: word("提灯同行", 46, "title"),
    },
    { scale: 0.8, pages: 2 },
  ).clip("1", 192, [
    { piece: "sky", alpha: { 0: 0, 14: 100, 178: 100, 192: 0 } },
    { piece: "glow", y: 60, light: true, size: { 0: 6, 192: 9 }, alpha: { 0: 0, 20: 90, 178: 90, 192: 0 } },
    ...floating(10, 192, 0.8),
    { piece: "near", y: 640, size: { 0: [1.3, 1.5] }, alpha: { 0: 0, 14: 100, 178: 100, 192: 0 } },
    arrives("moon", 215, 500, 56, 1.05),
    arrives("bamboo", -215, 500, 36, 1.05),
    arrives("girl", 100, 590, 20, 1.2),
    arrives("wolf", -90, 610, 6, 1.35),
    pop("logo", 192, { y: -330, start: 92, leaves: true }),
    { piece: "word", y: -210, alpha: { 0: 0, 112: 0, 128: 100, 178: 100, 190: 0 } },
    ...burst("petal", 16, 520, 180, { start: 92, y: -250, fall: 420, size: 1.5 }),
  ]);
}

/** The two opening scenes fill the screen around (0, 0) and end by themselves. */
export const openingEffects = (): Rig[] => [firstScene(), secondScene()];
