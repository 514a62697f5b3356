import type { Output } from "../output";
import { tree } from "./land";
import { moods } from "./moods";
import type { Picture } from "./raster";
import { INK, mix } from "./sketch";

const WIDTH = 256;
const HEIGHT = 128;
const COUNT = 40;
/** Of a tile id in the map file. */
const MIRRORED = 0x80000000;

const diamond = (inset = 0) =>
  `M${WIDTH / 2},${inset / 2}L${WIDTH - inset},${HEIGHT / 2}L${WIDTH / 2},${HEIGHT - inset / 2}L${inset},${HEIGHT / 2}Z`;

function ground(color: string, detail: string): string {
  const edge = `fill="none" stroke="${mix(color, INK, 0.22)}" stroke-width="1.5" opacity="0.5"`;
  return `<path d="${diamond(-1)}" fill="${color}"/><path d="${diamond(2)}" ${edge}/>${detail}`;
}

function tufts(color: string, places: [number, number][]): string {
  return places
    .map(
      ([x, y]) =>
        `<path d="M${x - 8},${y}Q${x - 6},${y - 10} ${x - 2},${y - 13}Q${x - 1},${y - 6} ${x},${y}Q${x + 1},${y - 8} ${x + 7},${y - 11}Q${x + 7},${y - 4} ${x + 6},${y}Z" fill="${color}"/>`,
    )
    .join("");
}

const flowers = (color: string, places: [number, number][]) =>
  places
    .map(
      ([x, y]) =>
        `<g fill="${color}"><circle cx="${x - 3}" cy="${y}" r="3"/><circle cx="${x + 3}" cy="${y}" r="3"/><circle cx="${x}" cy="${y - 3}" r="3"/><circle cx="${x}" cy="${y + 3}" r="3"/></g><circle cx="${x}" cy="${y}" r="2" fill="#ffe9a0"/>`,
    )
    .join("");

const GRASS = "#8fcb74";

const GROUND: string[] = [
  ground(
    GRASS,
    tufts("#6fae5c", [
      [90, 60],
      [150, 84],
    ]),
  ),
  ground(
    "#97d07c",
    tufts("#6fae5c", [
      [120, 44],
      [176, 66],
      [84, 76],
    ]),
  ),
  ground(
    "#8ac86f",
    flowers("#fff0f4", [
      [100, 56],
      [150, 78],
      [128, 36],
    ]),
  ),
  ground(
    "#92cc78",
    flowers("#ffc0d0", [
      [84, 66],
      [164, 58],
    ]) + tufts("#6fae5c", [[128, 92]]),
  ),
  ground(
    "#d9c48a",
    `<path d="M70,62Q100,54 130,62T190,62M92,80Q120,72 150,80" fill="none" stroke="#c2a86c" stroke-width="3"/>`,
  ),
];

/** Nothing can be built here. */
const BLOCKED: string[] = [
  tree(84, 88, 66, { ...moods.forest, bloom: "#7fc06a" }, 1) +
    tree(150, 104, 74, { ...moods.forest, bloom: "#6fb460" }, 2),
  tree(128, 100, 84, moods.day, 3),
  `<path d="M62,84L104,22L128,50L150,14L198,84Q130,112 62,84Z" fill="#8d8fb0" stroke="${INK}" stroke-width="3" stroke-linejoin="round"/><path d="M104,22L116,40L104,46L92,40ZM150,14L166,38L150,44L138,32Z" fill="#fff"/>`,
  `<path d="${diamond(26)}" fill="#5fb4dc"/><path d="M80,60q12,-8 24,0t24,0M120,78q12,-8 24,0t24,0" fill="none" stroke="#d8f4ff" stroke-width="3"/>`,
];

export function landTiles(): Picture[] {
  return [
    ...GROUND.map((svg, i) => ({ name: `ground_${i + 1}`, svg })),
    ...BLOCKED.map((svg, i) => ({ name: `block_${i + 1}`, svg })),
  ].map(({ name, svg }) => ({
    path: `assets/world/${name}.png`,
    width: WIDTH,
    height: HEIGHT,
    svg,
    scale: 1,
    groups: ["ui_world_land"],
  }));
}

/** The land as a tile map: grass with a path, then what stands on it. */
export async function writeLand(out: Output): Promise<void> {
  const number = (x: number, y: number) => (x * 73856093) ^ (y * 19349663);
  const cells = Array.from({ length: COUNT * COUNT }, (_, i) => [i % COUNT, Math.floor(i / COUNT)] as const);
  const land = cells.map(([x, y]) => {
    const road = Math.abs(x - 20 - Math.round(3 * Math.sin(y / 4))) < 1 || Math.abs(y - 20) < 1;
    return road ? GROUND.length : 1 + (Math.abs(number(x, y) >> 3) % (GROUND.length - 1));
  });
  const things = cells.map(([x, y], i) => {
    const rim = Math.min(x, y, COUNT - 1 - x, COUNT - 1 - y) < 1;
    const roll = Math.abs(number(x, y) >> 5) % 100;
    if (land[i] === GROUND.length || (!rim && roll > 8)) return 0;
    const tile = GROUND.length + 1 + (rim ? (roll % 2) * 2 : roll % BLOCKED.length);
    return roll % 2 ? tile : tile + MIRRORED;
  });
  const layer = (name: string, data: number[]) => ({
    name,
    type: "tilelayer",
    width: COUNT,
    height: COUNT,
    x: 0,
    y: 0,
    opacity: 1,
    visible: true,
    data,
  });
  const images = landTiles().map(({ path }, id) => ({
    id,
    image: path.replace("assets/world/", ""),
    imagewidth: WIDTH,
    imageheight: HEIGHT,
  }));
  const map = {
    type: "map",
    orientation: "isometric",
    width: COUNT,
    height: COUNT,
    tilewidth: WIDTH,
    tileheight: HEIGHT,
    layers: [layer("land", land), layer("things", things)],
    tilesets: [
      { firstgid: 1, name: "land", tilecount: images.length, tilewidth: WIDTH, tileheight: HEIGHT, tiles: images },
    ],
  };
  await out.write("assets/world/world_land.json", JSON.stringify(map), { groups: ["ui_world_land"] });
}
