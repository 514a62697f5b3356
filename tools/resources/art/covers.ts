import sharp from "sharp";
import type { Cache, Output } from "../output";
import { cast } from "./cast";
import { lampStreet } from "./home";
import { landscape, lantern, town, tree } from "./land";
import { type Mood, moods } from "./moods";
import { sketchOf } from "./portraits";
import { svgDocument } from "./raster";
import { lakeside } from "./scenery";
import { INK } from "./sketch";

const WIDTH = 720;
const HEIGHT = 1560;
/** Antlers, wings and hats stand out over a portrait, by this share of its height. */
const ABOVE = 0.3;

/** Somebody of the cast: the middle of the drawing, where it ends below, its height. */
type Place = [id: number, x: number, bottom: number, height: number, mirrored?: boolean];

interface Cover {
  path: string;
  behind: string;
  front: string;
  /** The first stands at the back. */
  people: Place[];
  groups?: string[];
}

/** Who is seen while one scene gives way to another: left, right, and in the middle. */
const CHANGES: [mood: string, left: number, right: number, middle: number][] = [
  ["dusk", 32700, 31100, 30100],
  ["night", 32000, 34300, 33600],
  ["dawn", 33100, 31500, 32100],
  ["forest", 31200, 31400, 33400],
  ["ember", 32200, 33000, 34400],
  ["snow", 41500, 34200, 30900],
];

/** The rail of a bridge, over which people look at us. */
function railing(): string {
  const [red, dark, gold] = ["#b8433c", "#6e2338", "#f0b84a"];
  const beam = (y: number, height: number) =>
    `<path d="M0,${y}h${WIDTH}v${height}H0Z" fill="${red}"/><path d="M0,${y + 4}h${WIDTH}" stroke="#f08a68" stroke-width="4"/><path d="M0,${y + height}h${WIDTH}" stroke="${dark}" stroke-width="6"/>`;
  const bars = Array.from({ length: 30 }, (_, i) => `M${12 + i * 24},1140v86`).join("");
  const posts = [0, 180, 360, 540, 720]
    .map(
      (x) =>
        `<path d="M${x - 17},1080h34v170h-34Z" fill="${red}"/><path d="M${x + 10},1086v160" stroke="${dark}" stroke-width="8"/><path d="M${x - 24},1082h48l-8,-14q12,-22 -16,-44q-28,22 -16,44Z" fill="${gold}"/><path d="M${x - 17},1154h34M${x - 17},1218h34" stroke="${gold}" stroke-width="5"/>`,
    )
    .join("");
  const lamps = [90, 270, 450, 630].map((x) => lantern(x, 1196, 25, true)).join("");
  return `<path d="${bars}" stroke="${dark}" stroke-width="7"/>${beam(1108, 32)}${beam(1224, 22)}${lamps}${posts}`;
}

const bridge = (mood: Mood) => lakeside(mood)[1] + railing();

/** Lanterns on their way up, around the title. */
const rising = [
  [66, 176, 16],
  [196, 74, 10],
  [318, 168, 8],
  [468, 84, 9],
  [600, 150, 18],
  [676, 404, 11],
  [262, 470, 9],
]
  .map(([x, y, size]) => lantern(x, y, size, true))
  .join("");

function covers(): Cover[] {
  const title: Cover = {
    path: "assets/bigpic/bigpic4.jpg",
    behind: lampStreet() + rising,
    front: bridge(moods.dusk),
    people: [
      [31600, 150, 1140, 540, true],
      [31900, 576, 1140, 540],
      [30200, 350, 1180, 620],
      [31000, 590, 1160, 370],
    ],
    groups: ["loading"],
  };
  const changes = CHANGES.map(([name, left, right, middle], i): Cover => {
    const mood = moods[name];
    const place = i % 2 ? tree(90, 1330, 560, mood, i + 3) : town(WIDTH, HEIGHT, mood, i + 3);
    return {
      path: `assets/icon/loading/loading_switch${i + 1}.jpg`,
      behind: landscape(WIDTH, HEIGHT, mood, i + 5, place) + (mood.night ? rising : ""),
      front: bridge(mood),
      people: [
        [left, 170, 1150, 540, true],
        [right, 556, 1150, 540],
        [middle, 360, 1200, 640],
      ],
    };
  });
  return [title, ...changes];
}

async function paint({ behind, front }: Cover, people: { drawing: Buffer; place: Place }[]): Promise<Buffer> {
  const layer = (svg: string) => Buffer.from(svgDocument({ x: 0, y: 0, width: WIDTH, height: HEIGHT, svg }));
  const figures = people.map(async ({ drawing, place: [, x, bottom, size, mirrored] }) => {
    const height = Math.round(size * (1 + ABOVE));
    const sized = sharp(drawing).resize({ height });
    const { data, info } = await (mirrored ? sized.flop() : sized).png().toBuffer({ resolveWithObject: true });
    const left = Math.round(x - info.width / 2);
    // what reaches over the edge is cut off first, as it can't be laid there
    const [from, to] = [Math.max(0, -left), Math.min(info.width, WIDTH - left)];
    const input = await sharp(data)
      .extract({ left: from, top: 0, width: to - from, height })
      .toBuffer();
    return { input, left: left + from, top: bottom - height };
  });
  const picture = sharp(layer(behind)).composite([...(await Promise.all(figures)), { input: layer(front) }]);
  return picture.flatten({ background: INK }).jpeg({ quality: 80, mozjpeg: true }).toBuffer();
}

/** The cast before its town: the title picture and those between two scenes. */
export async function writeCovers(out: Output, cache: Cache): Promise<void> {
  const write = async (cover: Cover) => {
    const people = cover.people.map((place) => {
      const sitter = [...cast.spirits, ...cast.suits].find(({ id }) => id === place[0]);
      if (!sitter) throw new Error(`The cast has no ${place[0]}`);
      return { place, ...sketchOf(sitter, ABOVE) };
    });
    const key = [cover, people.map(({ document }) => document)];
    const data = await cache(["cover", key], async () =>
      paint(cover, await Promise.all(people.map(async ({ place, draw }) => ({ place, drawing: await draw() })))),
    );
    await out.write(cover.path, data, { groups: cover.groups });
  };
  await Promise.all(covers().map(write));
}
