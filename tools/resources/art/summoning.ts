/*
 * Builds SVG text for the summoning screens and returns it as a list of pictures with paths and
 * sizes. One tall night scene is the backdrop, the pools get landscapes on rounded cards, the
 * lights are white shapes that differ only in alpha, and each spirit of the cast gets its name as
 * a column. Nothing is drawn to pixels here. What comes later in an SVG string covers what came
 * before, so the order of the pieces is part of each picture.
 */
import { cast } from "./cast";
import { cloud, type Feature, garland, gradient, landscape, lantern, mist, ridge, town, tree } from "./land";
import { centred } from "./lettering";
import { moods } from "./moods";
import type { Picture } from "./raster";
import { dice, INK, mix } from "./sketch";

/**
 * Changing this alone does not move the scene: the moon, the stone and its marks are placed around
 * a literal 360, half of this width.
 */
const WIDTH = 720;
/**
 * The lake in the terrace starts at 900 and is 700 high, so it ends exactly here; a taller picture
 * needs a taller lake.
 */
const HEIGHT = 1600;
/** The middle of the stone on which a called spirit stands. */
const FLOOR = 990;

/** A round stone in a lake at night, before a moon that is far too large. */
function terrace(): string {
  const mood = moods.night;
  // One roll serves the glints first and the stars after them, so one more draw among the glints
  // changes the numbers the stars get.
  const roll = dice(5);
  const glints = Array.from({ length: 70 }, () => {
    // The power crowds the glints towards the far shore at 900: a roll of 0.5 gives about 1161,
    // not the 1245 of an even spread.
    const y = 900 + roll() ** 1.4 * 690;
    return `<path d="M${(roll() * WIDTH).toFixed(0)},${y.toFixed(0)}h${(16 + roll() * 80).toFixed(0)}" opacity="${(0.08 + roll() * 0.26).toFixed(2)}"/>`;
  }).join("");
  // Stars are painted before the moon, whose opaque face hides those that fall behind it.
  const stars = Array.from(
    { length: 80 },
    () =>
      `<circle cx="${(roll() * WIDTH).toFixed(0)}" cy="${(roll() * 700).toFixed(0)}" r="${(0.8 + roll() * 1.8).toFixed(1)}" opacity="${(0.3 + roll() * 0.6).toFixed(2)}"/>`,
  ).join("");
  // The top of the stone has this colour; its side is mixed half with ink, and the inner disc is a
  // quarter lighter.
  const stone = "#5d5290";
  const rings = [1, 0.86, 0.6]
    .map((size) => `<ellipse cx="360" cy="${FLOOR}" rx="${268 * size}" ry="${74 * size}"/>`)
    .join("");
  // One short stroke every 15 degrees, between the outer ring at 1 and the next at 0.86. Using 268
  // across and 74 down flattens them like the rings: for i = 6 the stroke runs from y 1055.1 to
  // 1062.5 at x 360.
  const marks = Array.from({ length: 24 }, (_, i) => {
    const angle = (i * Math.PI) / 12;
    const at = (far: number) =>
      `${(360 + Math.cos(angle) * 268 * far).toFixed(1)},${(FLOOR + Math.sin(angle) * 74 * far).toFixed(1)}`;
    return `M${at(0.88)}L${at(0.98)}`;
  }).join("");
  // Painted from far to near: sky, moon, clouds, ridges, lake, glints, stone, then trees, garlands
  // and lanterns at the sides. The halo has radius 500 and starts to fade at half of it, 250, just
  // under the rim of the face at 252, so no gap shows between them. The lake must follow the
  // ridges and the halo, because it covers what they have below 900.
  return (
    `<defs>${gradient("sky", [
      [0, "#0d0a2a"],
      [0.36, "#231d5c"],
      [0.62, "#5a4690"],
    ])}</defs><rect width="${WIDTH}" height="${HEIGHT}" fill="url(#sky)"/><g fill="#fff">${stars}</g>` +
    `<defs><radialGradient id="moon"><stop offset="0.5" stop-color="#fff6d8" stop-opacity="0.5"/><stop offset="0.56" stop-color="#ffe6b0" stop-opacity="0.24"/><stop offset="1" stop-color="#c9a0ff" stop-opacity="0"/></radialGradient>` +
    `<linearGradient id="face" x2="0" y2="1"><stop offset="0" stop-color="#fff8e2"/><stop offset="1" stop-color="#e6c3d8"/></linearGradient>${gradient(
      "lake",
      [
        [0, "#6a569c"],
        [0.3, "#352c70"],
        [1, "#120f30"],
      ],
    )}</defs>` +
    `<circle cx="360" cy="600" r="500" fill="url(#moon)"/><circle cx="360" cy="600" r="252" fill="url(#face)"/>` +
    `<g fill="#d9b3cf" opacity="0.35"><circle cx="270" cy="540" r="52"/><circle cx="450" cy="690" r="66"/><circle cx="430" cy="480" r="30"/><circle cx="330" cy="740" r="24"/></g>` +
    cloud(110, 420, 1, mood) +
    cloud(640, 760, 0.9, mood) +
    ridge(WIDTH, 940, 850, 90, 7, mix(mood.far, "#8a6ac0", 0.2), "#6a569c") +
    ridge(WIDTH, 940, 900, 46, 3, mood.near, "#4a3f80") +
    `<rect y="900" width="${WIDTH}" height="700" fill="url(#lake)"/>${mist(WIDTH, 830, 150, "#a58ad0", 0.5)}` +
    `<g stroke="#ffe9c0" stroke-width="3" stroke-linecap="round">${glints}</g>` +
    `<ellipse cx="360" cy="${FLOOR + 44}" rx="330" ry="84" fill="#0d0a26" opacity="0.5"/>` +
    `<path d="M78,${FLOOR}V${FLOOR + 26}A282,80 0 0 0 642,${FLOOR + 26}V${FLOOR}Z" fill="${mix(stone, INK, 0.5)}"/><ellipse cx="360" cy="${FLOOR}" rx="282" ry="80" fill="${stone}"/>` +
    `<ellipse cx="360" cy="${FLOOR}" rx="230" ry="62" fill="${mix(stone, "#cdb8f4", 0.25)}"/><g fill="none" stroke="#f0c56a" stroke-width="3" opacity="0.8">${rings}<path d="${marks}"/></g>` +
    tree(-30, 1010, 420, mood, 2) +
    tree(770, 1000, 400, mood, 9) +
    garland(-20, 130, 300, -30, 40, 3, 17) +
    garland(430, -30, 740, 150, 40, 3, 17) +
    [
      [74, 1150, 22],
      [646, 1130, 18],
      [150, 1330, 26],
      [590, 1290, 24],
    ]
      .map(([x, y, size]) => lantern(x, y, size, true, "#f0a03c"))
      .join("")
  );
}

const white = (stops: [at: number, alpha: number][]) =>
  stops.map(([at, alpha]) => `<stop offset="${at}" stop-color="#fff" stop-opacity="${alpha}"/>`).join("");

/** White, to be coloured where they are shown. */
function lights(): Picture[] {
  const roll = dice(11);
  const beams = Array.from({ length: 26 }, (_, i) => {
    // Each beam stays within the first 0.7 of its own slot of a 26th turn, which keeps the spacing
    // uneven without leaving large holes.
    const angle = ((i + roll() * 0.7) / 26) * Math.PI * 2;
    // Half the beam's width in radians, as it is laid off on both sides of the angle.
    const wide = 0.02 + roll() * 0.055;
    // The radius of 512 matches the gradient's, so a beam has faded to nothing where it ends. That
    // gradient is in user space to give all beams one common centre; otherwise each path would get
    // its own, from its bounding box.
    const at = (turn: number) =>
      `${(Math.cos(angle + turn) * 512).toFixed(0)},${(Math.sin(angle + turn) * 512).toFixed(0)}`;
    return `<path d="M0,0L${at(-wide)}L${at(wide)}Z" opacity="${(0.25 + roll() * 0.5).toFixed(2)}"/>`;
  }).join("");
  const light = (name: string, width: number, height: number, svg: string): Picture => ({
    path: `assets/ui/summon/${name}.png`,
    width,
    height,
    svg,
    scale: 1,
    trueColor: true,
  });
  // Without units of its own the gradient fits the circle it fills, so offset 1 is the rim: the
  // ring is brightest at 0.94 of 256, about 241 from the centre.
  const round = (stops: [number, number][]) => `<defs><radialGradient id="g">${white(stops)}</radialGradient></defs>`;
  // The tide changes only from top to bottom, from clear to full white, so 8 pixels of width are
  // enough for it.
  return [
    light(
      "beams",
      1024,
      1024,
      `<defs><radialGradient id="b" gradientUnits="userSpaceOnUse" r="512" cx="0" cy="0">${white([
        [0, 0.2],
        [0.16, 0.9],
        [0.5, 0.5],
        [1, 0],
      ])}</radialGradient></defs><g transform="translate(512 512)" fill="url(#b)">${beams}</g>`,
    ),
    light(
      "glow",
      256,
      256,
      `${round([
        [0, 1],
        [0.2, 0.7],
        [0.5, 0.25],
        [1, 0],
      ])}<circle cx="128" cy="128" r="128" fill="url(#g)"/>`,
    ),
    light(
      "ring",
      512,
      512,
      `${round([
        [0.7, 0],
        [0.9, 0.5],
        [0.94, 1],
        [0.96, 0.6],
        [1, 0],
      ])}<circle cx="256" cy="256" r="256" fill="url(#g)"/>`,
    ),
    light(
      "tide",
      8,
      512,
      `<defs><linearGradient id="t" x2="0" y2="1">${white([
        [0, 0],
        [0.5, 0.45],
        [1, 1],
      ])}</linearGradient></defs><rect width="8" height="512" fill="url(#t)"/>`,
    ),
  ];
}

/**
 * Side of the square for one character, with a margin of a tenth around the column. A name of
 * three is 409.6 high, with its characters centred at 76.8, 204.8 and 332.8.
 */
const NAME_SIZE = 128;

/** The names from top to bottom, as on a hanging scroll. */
const names = (): Picture[] =>
  cast.spirits.map(({ id, name }) => ({
    path: `assets/spirits/name/name_${id}.png`,
    width: NAME_SIZE * 1.2,
    height: NAME_SIZE * (name.length + 0.2),
    svg: [...name]
      .map(
        (char, i) =>
          `<g transform="translate(${NAME_SIZE * 0.6} ${NAME_SIZE * (i + 0.6)})">${centred(char, NAME_SIZE, "title")}</g>`,
      )
      .join(""),
    scale: 1.5,
  }));

/** Behind the cards of the pools, by the picture of their titles. */
const POOLS: [title: string, mood: string, seed: number, feature?: Feature][] = [
  ["summon_normal", "dusk", 3],
  ["summon_high", "night", 4, "steps"],
  ["summon_wish", "dawn", 2, "river"],
  ["summon_limit", "ember", 6, "gate"],
];

const grounds = (): Picture[] =>
  POOLS.map(([title, name, seed, feature]) => {
    // The clip path rounds the corners of this same size, and they stay transparent, which is why
    // the cards are PNG.
    const [width, height] = [664, 544];
    const mood = moods[name];
    // The town and the land around it share one seed, so a new seed in the list changes both.
    const svg = landscape(width, height, mood, seed, town(width, height, mood, seed), feature);
    return {
      path: `assets/ui/summon/ground_${title}.png`,
      width,
      height,
      svg: `<clipPath id="card"><rect width="${width}" height="${height}" rx="26"/></clipPath><g clip-path="url(#card)">${svg}</g>`,
      scale: 1,
    };
  });

/**
 * Only the terrace is a JPEG: its sky fills the whole area, while the others need their
 * transparency.
 */
export const summoningPictures = (): Picture[] => [
  { path: "assets/ui/summon/terrace.jpg", width: WIDTH, height: HEIGHT, svg: terrace() },
  ...grounds(),
  ...lights(),
  ...names(),
];
