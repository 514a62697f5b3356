import { readLandPlan } from "../../land-plan";
import type { Cache, Output } from "../output";
import { type PropName, props } from "./journey/props";
import { building, cloud, lantern, tree } from "./land";
import { moods } from "./moods";
import { type Frame, type Picture, packAtlas } from "./raster";
import { dice, ellipse, INK, mix } from "./sketch";

/** A cell's diamond. With smaller ones the 17 x 17 cells that are shown would leave the corners of a tall screen empty. */
const WIDTH = 288;
const HEIGHT = 144;
/** How far things reach above their cell. */
const RISE = 84;
/** Of a tile id in the map file. */
const MIRRORED = 0x80000000;
/** Ground is drawn as seen from above, 100 to a cell, and laid down by this. */
const LAID = `matrix(${WIDTH / 200} ${HEIGHT / 200} ${-WIDTH / 200} ${HEIGHT / 200} ${WIDTH / 2} 0)`;

const mood = { ...moods.dawn, near: "#5f9384", bloom: "#f7a8c0", roof: "#45406f" };
const MEADOW = "#7fb596";
const ROAD = "#e2cda8";
const WATER = "#6db3cf";

/** Whether the neighbour on that side is of the same kind. */
type Near = (dx: number, dy: number) => boolean;

/** A patch of ground that runs on into the neighbours of its kind, with soft corners elsewhere. */
function patch(near: Near, inset: number, soft = 26): string {
  let d = "";
  for (let turn = 0; turn < 4; turn++) {
    const turned = (u: number, v: number): [number, number] => {
      let at: [number, number] = [u, v];
      for (let i = 0; i < turn; i++) at = [-at[1], at[0]];
      return at;
    };
    const is = (dx: number, dy: number) => near(...turned(dx, dy));
    // the upper right corner, from its top to its right side; the middle of the cell is 0
    const [top, right] = [is(0, -1), is(1, 0)];
    const [edge, out] = [50 - inset, 62];
    let way: [number, number][];
    if (top && right && is(1, -1)) way = [[out, -out]];
    else if (top && right)
      way = [
        [edge, -out],
        [edge, -edge - soft / 2],
        [edge, -edge],
        [edge + soft / 2, -edge],
        [out, -edge],
      ];
    else if (top) way = [[edge, -out]];
    else if (right) way = [[out, -edge]];
    else
      way = [
        [edge - soft, -edge],
        [edge, -edge],
        [edge, -edge + soft],
      ];
    const points = way.map(([u, v]) =>
      turned(u, v)
        .map((value) => (value + 50).toFixed(1))
        .join(),
    );
    const curve = points.length > 2 ? points.length >> 1 : -1;
    d += points
      .map((point, i) =>
        i === curve ? `Q${point}` : i === curve + 1 && i ? ` ${point}` : `${d || i ? "L" : "M"}${point}`,
      )
      .join("");
  }
  return `${d}Z`;
}

/**
 * Ground in layers, a little larger than the cell so that neighbours overlap. Each layer reaches further than the one
 * below it: else a seam of that would show between two cells of a road.
 */
function laid(...layers: string[]): string {
  const square = (over: number) =>
    `<rect x="${-over}" y="${-over}" width="${100 + 2 * over}" height="${100 + 2 * over}" fill="${MEADOW}"/>`;
  const clipped = layers.map(
    (layer, i) => `<clipPath id="cell${i}">${square(2.5 + i)}</clipPath><g clip-path="url(#cell${i})">${layer}</g>`,
  );
  return `<g transform="${LAID}">${square(1.5)}${clipped.join("")}</g>`;
}

/** Light and dark patches, grass and stones, away from the cell's edges. */
function meadow(seed: number): string {
  const roll = dice(seed + 3);
  const spot = () => [18 + roll() * 64, 18 + roll() * 64];
  const patches = Array.from({ length: 3 }, (_, i) => {
    const [u, v] = spot();
    const r = 9 + roll() * 10;
    return `<path d="${ellipse(u, v, Math.min(r, u, v, 100 - u, 100 - v))}" fill="${i % 2 ? "#6ba686" : "#93c5a4"}" opacity="0.45"/>`;
  }).join("");
  const tufts = Array.from({ length: 5 }, () => {
    const [u, v] = spot();
    const [x, y] = [((u - v) * WIDTH) / 200 + WIDTH / 2, ((u + v) * HEIGHT) / 200];
    return `M${x - 7},${y}q1,-8 -3,-12q7,4 7,11q0,-10 3,-15q2,8 1,15q3,-7 8,-9q-4,5 -4,10Z`;
  }).join("");
  return `${laid(patches)}<path d="${tufts}" fill="#5c9a7b"/>`;
}

function road(near: Near): string {
  const d = patch(near, 24);
  const roll = dice(5);
  const stones = Array.from({ length: 7 }, () => ellipse(32 + roll() * 36, 32 + roll() * 36, 3 + roll() * 3)).join("");
  return laid(
    `<path d="${d}" transform="translate(4 4)" fill="${mix(MEADOW, INK, 0.4)}"/>`,
    `<path d="${d}" fill="${ROAD}" stroke="${mix(ROAD, "#ffffff", 0.4)}" stroke-width="3"/><path d="${stones}" fill="${mix(ROAD, mood.near, 0.28)}"/>`,
  );
}

function water(near: Near): string {
  const d = patch(near, 9, 44);
  return laid(
    `<path d="${d}" fill="${mix(MEADOW, INK, 0.45)}"/>`,
    `<g transform="translate(5 5)"><path d="${d}" fill="${WATER}" stroke="#d9f2f2" stroke-width="4"/></g><path d="M20,46l14,-14M60,72l16,-16M46,30l8,-8" stroke="#ffffff" stroke-width="2.4" stroke-linecap="round" opacity="0.5"/>`,
  );
}

const GROUNDS: Record<string, (near: Near) => string> = { road, water };
const MEADOWS = 6;

/** Where several things stand in one cell, from its middle. */
const SPOTS: [x: number, y: number, size: number][][] = [
  [[0, 16, 1.25]],
  [
    [-46, 2, 1],
    [42, 18, 1.1],
  ],
  [
    [4, -22, 0.95],
    [-52, 8, 1],
    [44, 20, 1.1],
  ],
];

/** Things have their foot in the cell and reach above it. */
function standing(things: string[], seed: number): string {
  return things
    .map((name, i) => {
      const [x, y, size] = SPOTS[things.length - 1][i];
      const [left, top] = [WIDTH / 2 + x, RISE + HEIGHT / 2 + y];
      // what marks the cell as taken and shows nothing
      const svg =
        name === "waves"
          ? '<path d="M-14,0q7,-7 14,0t14,0" fill="none" stroke="#fff" stroke-width="3" opacity="0.6"/>'
          : props[name as PropName](mood, seed * 5 + i);
      return `<g transform="translate(${left} ${top}) scale(${size})">${svg}</g>`;
    })
    .join("");
}

const hash = (x: number, y: number) => Math.abs(((x * 73856093) ^ (y * 19349663)) >> 3);

/** The tiles that the plan needs, each drawn once, and the layers with their numbers. */
function layTiles() {
  const plan = readLandPlan();
  const tiles = new Map<string, { number: number; frame: Frame }>();
  const tile = (key: string, height: number, svg: () => string): number => {
    const known = tiles.get(key);
    if (known) return known.number;
    const number = tiles.size + 1;
    tiles.set(key, { number, frame: { x: 0, y: 0, width: WIDTH, height, svg: svg() } });
    return number;
  };
  const cells = Array.from({ length: plan.width * plan.height }, (_, i) => [
    i % plan.width,
    Math.floor(i / plan.width),
  ]);
  const ground = cells.map(([x, y]) => {
    const { ground: kind } = plan.at(x, y);
    const roll = hash(x, y);
    const draw = GROUNDS[kind];
    const isMirrored = roll % 2 === 1;
    if (!draw)
      return tile(`meadow ${roll % MEADOWS}`, HEIGHT, () => meadow(roll % MEADOWS)) + (isMirrored ? MIRRORED : 0);
    const near: Near = (dx, dy) => plan.at(x + dx, y + dy).ground === kind;
    const mirrored: Near = (dx, dy) => near(dy, dx);
    // of two tiles that are each other's mirror picture one is enough
    const [a, b] = [patch(near, 10), patch(mirrored, 10)];
    return a <= b ? tile(kind + a, HEIGHT, () => draw(near)) : tile(kind + b, HEIGHT, () => draw(mirrored)) + MIRRORED;
  });
  const things = (wantsBlocked: boolean) =>
    cells.map(([x, y]) => {
      const { isBlocked, things: names } = plan.at(x, y);
      if (isBlocked !== wantsBlocked || !names.length) return 0;
      const look = hash(x, y) % 3;
      const isMirrored = hash(y, x) % 2 === 1 && !names.includes("bridge");
      return tile(`${names} ${look}`, HEIGHT + RISE, () => standing(names, look)) + (isMirrored ? MIRRORED : 0);
    });
  // the second layer is what blocks
  return { plan, layers: { ground, blocked: things(true), free: things(false) }, tiles: [...tiles.values()] };
}

/** The land as a tile map, with all tiles in one picture. */
export async function writeLand(out: Output, cache: Cache): Promise<void> {
  const { plan, layers, tiles } = layTiles();
  const pieces = tiles.map(({ number, frame }) => ({ name: `land_${number}.png`, frame }));
  let packing: ReturnType<typeof packAtlas> | undefined;
  const pack = () => {
    packing ??= packAtlas(pieces, 1, true);
    return packing;
  };
  const png = await cache(["land", pieces], async () => (await pack()).png);
  const packed = JSON.parse(
    Buffer.from(
      await cache(["land places", pieces], async () => Buffer.from(JSON.stringify((await pack()).pieces))),
    ).toString(),
  ) as Awaited<ReturnType<typeof packAtlas>>["pieces"];
  const groups = ["ui_world_land"];
  const frames = Object.fromEntries(
    packed.map(({ name, left, top, width, height, x, y }) => {
      const { frame } = pieces.find((piece) => piece.name === name) as (typeof pieces)[number];
      const place = { offX: x - width / 2, offY: y - height / 2, sourceW: frame.width, sourceH: frame.height };
      return [`assets/world/${name}`, { x: left, y: top, w: width, h: height, ...place }];
    }),
  );
  await out.write("assets/world/land_sheet.png", png, { groups });
  await out.write("assets/world/land_sheet.json", JSON.stringify({ frames }), {
    type: "sheet",
    subkeys: Object.keys(frames),
    groups,
  });
  const { width, height } = plan;
  const more = { type: "tilelayer", width, height, x: 0, y: 0, opacity: 1, visible: true };
  const map = {
    type: "map",
    orientation: "isometric",
    width,
    height,
    tilewidth: WIDTH,
    tileheight: HEIGHT,
    layers: Object.entries(layers).map(([name, data]) => ({ name, data, ...more })),
    tilesets: [
      {
        firstgid: 1,
        name: "land",
        tilecount: tiles.length,
        tilewidth: WIDTH,
        tileheight: HEIGHT,
        tiles: pieces.map(({ name, frame }, id) => ({ id, image: name, imagewidth: WIDTH, imageheight: frame.height })),
      },
    ],
  };
  await out.write("assets/world/world_land.json", JSON.stringify(map), { groups });
}

/** The sea of clouds round the land; it goes on at all its edges. */
function cloudSea(): Picture {
  const [width, height] = [2 * WIDTH, 3 * HEIGHT];
  const sky = { ...moods.dawn, sky: ["#a9bfe4", "#c3d3ef", "#ffffff"] };
  const banks = [
    [90, 70, 0.9],
    [390, 150, 1.1],
    [200, 260, 1.2],
    [500, 350, 0.8],
  ]
    .flatMap(([x, y, size]) =>
      [-1, 0, 1].flatMap((i) => [-1, 0, 1].map((k) => cloud(x + i * width, y + k * height, size, sky))),
    )
    .join("");
  const svg = `<rect width="${width}" height="${height}" fill="#a9bfe4"/>${banks}`;
  return { path: "assets/world/cloud_sea.png", width, height, svg, scale: 1, groups: ["ui_world_land"] };
}

/** A guild's house with its yard, on two by two cells. */
export function worldPictures(): Picture[] {
  const yard = `<g transform="${LAID}"><path d="M14,0H86Q100,0 100,14V86Q100,100 86,100H14Q0,100 0,86V14Q0,0 14,0Z" transform="translate(3 3)" fill="${mix(MEADOW, INK, 0.5)}"/><path d="M14,0H86Q100,0 100,14V86Q100,100 86,100H14Q0,100 0,86V14Q0,0 14,0Z" fill="#d9c3b0"/><path d="M10,10H90V90H10Z" fill="none" stroke="#b89a92" stroke-width="2.5"/><path d="M30,10V90M50,10V90M70,10V90M10,30H90M10,50H90M10,70H90" stroke="#c9aea2" stroke-width="1.6"/></g>`;
  const [width, height, rise] = [480, 500, 260];
  const scale = width / WIDTH;
  const svg =
    `<g transform="translate(0 ${rise}) scale(${scale})">${yard}</g>` +
    tree(92, 382, 120, mood, 4) +
    tree(392, 378, 112, mood, 9) +
    building(240, 408, 250, 3, { ...mood, wall: "#f6dfc2", night: true }) +
    [118, 362].map((x) => lantern(x, 406, 15, true)).join("");
  return [{ path: "assets/world/guild_hall.png", width, height, svg, scale: 1.5, groups: ["ui_world"] }, cloudSea()];
}
