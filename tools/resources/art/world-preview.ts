/*
 * Turns the land plan into two square pictures of equal size: the map itself, and the region names
 * alone on a transparent ground to lie over it. Cells are projected to a diamond in two ways, by a
 * function for things that stay upright and by an SVG matrix for ground that lies flat. Both must
 * describe the same projection, or signs and names drift off the land.
 */
import { type Cell, readLandPlan } from "../../land-plan";
import { cloud } from "./land";
import { centred } from "./lettering";
import { moods } from "./moods";
import type { Picture } from "./raster";
import { INK, mix } from "./sketch";

/** The whole land is laid on a square of this size. */
const SIZE = 654;
const SEA = "#a9bfe4";
/**
 * Meadow colours the whole land first and only road and water are laid over it, so a cell with any
 * other ground looks like meadow.
 */
const COLORS: Record<string, string> = { meadow: "#8fc4a4", road: "#ecd9b4", water: "#6db3cf" };

/** What stands for a thing on a small map, with its foot at (0, 0). */
const SIGNS: Record<string, string> = {
  bloom:
    '<path d="M0,2v-7" stroke="#7a4a5a" stroke-width="2"/><circle cy="-8" r="6.5" fill="#f4a3c2"/><circle cx="-2" cy="-10" r="2.6" fill="#fbc8da"/>',
  pine: '<path d="M-6,2L0,-13L6,2Z" fill="#3f7f6a"/><path d="M-3,-5L0,-13L1,-5Z" fill="#5a9d82"/>',
  bamboo: '<path d="M-4,2V-10M0,3V-13M4,2V-9" stroke="#5fa85a" stroke-width="2.6" stroke-linecap="round"/>',
  peak: '<path d="M-13,3L-2,-19L5,-8L8,-12L14,3Z" fill="#78839c"/><path d="M-2,-19L-6,-10L-2,-12L1,-9L2,-13Z" fill="#eef2fa"/>',
  rock: '<path d="M-5,2L-3,-5L3,-6L6,2Z" fill="#8d93a8"/>',
  lamp: '<circle cy="-5" r="7" fill="#ffd98a" opacity="0.6"/><path d="M0,2v-6" stroke="#7a4a3a" stroke-width="2"/><circle cy="-6" r="3" fill="#ef5f45"/>',
  lotus: '<path d="M-5,0Q0,4 5,0Q2,-6 0,-7Q-2,-6 -5,0Z" fill="#f7b3cc"/>',
  bridge: '<path d="M-9,1Q0,-7 9,1" fill="none" stroke="#b4523c" stroke-width="3.4"/>',
};

/** Where regions lie, for those who look for them. */
const REGIONS: [name: string, x: number, y: number][] = [
  ["桃林", 14, 17],
  ["竹海", 23, 23],
  ["莲塘", 29, 27],
  ["花坞", 30, 34],
  ["雪岭", 27, 1],
];

/** The territory as the small map shows it, and the names of its regions over it. */
export function previewPictures(): Picture[] {
  const plan = readLandPlan();
  const { width, height } = plan;
  // The corner (0, 0) comes to the middle of the top edge; x runs down to the right and y down to
  // the left. On a plan of 40 by 40, cell (14, 17) lands at about (302.5, 253.4).
  const placeOf = (x: number, y: number) => [
    SIZE / 2 + ((x - y) * SIZE) / 2 / width,
    ((x + y) * SIZE) / (width + height),
  ];
  // Row by row, so a sign is drawn after its neighbours further up the map and covers them.
  const cells = Array.from({ length: width * height }, (_, i) => {
    const [x, y] = [i % width, Math.floor(i / width)];
    return { x, y, cell: plan.at(x, y) };
  });
  // Squares of 0.6 leave gaps of 0.4 between neighbours, and the stroke closes them: a width of
  // 0.46 adds 0.23 to each side. A stroke of 0.4 or less would break roads into separate tiles.
  const patches = (ground: string, round: number) => {
    const squares = cells
      .filter(({ cell }) => cell.ground === ground)
      .map(({ x, y }) => `M${x - 0.3},${y - 0.3}h0.6v0.6h-0.6Z`);
    const color = COLORS[ground];
    return `<path d="${squares.join("")}" fill="${color}" stroke="${color}" stroke-width="${round}" stroke-linejoin="round"/>`;
  };
  const [right, down] = [SIZE / 2 / width, SIZE / (width + height)];
  // The same sums as in placeOf, for shapes measured in cells.
  const laid = `matrix(${right} ${down} ${-right} ${down} ${SIZE / 2} 0)`;
  // Left open on purpose, as the shadow and the meadow each add their own fill; the shadow's shift
  // of half a cell both ways comes out straight down.
  const land = `<rect x="-0.3" y="-0.3" width="${width - 0.4}" height="${height - 0.4}" rx="1"`;
  const sky = { ...moods.dawn, sky: [SEA, "#c3d3ef", "#ffffff"] };
  const clouds = [
    [70, 80, 0.5],
    [580, 70, 0.6],
    [80, 590, 0.6],
    [590, 600, 0.5],
  ].map(([x, y, size]) => cloud(x, y, size, sky));
  // Signs stay outside the matrix, which would skew them. The first thing with a sign wins, and a
  // cell without one gives an empty group.
  const signs = cells.map(({ x, y, cell }) => {
    const [px, py] = placeOf(x, y);
    return `<g transform="translate(${px.toFixed(1)} ${py.toFixed(1)})">${signOf(cell)}</g>`;
  });
  const svg =
    `<rect width="${SIZE}" height="${SIZE}" fill="${SEA}"/>${clouds.join("")}` +
    `<g transform="${laid}">${land} transform="translate(0.5 0.5)" fill="${mix(SEA, INK, 0.35)}"/>${land} fill="${COLORS.meadow}"/>` +
    `${patches("road", 0.46)}${patches("water", 0.7)}</g>${signs.join("")}`;
  const names = REGIONS.map(([name, x, y]) => {
    const [px, py] = placeOf(x, y);
    // Names near the top are held at 24 or lower, so that the edge does not cut them.
    return `<g transform="translate(${px} ${Math.max(24, py)})">${centred(name, 34, "title")}</g>`;
  });
  const square = { width: SIZE, height: SIZE };
  return [
    { path: "assets/bigpic/ui_world_map_resources1.jpg", ...square, svg },
    { path: "assets/bigpic/ui_world_map_resources2.png", ...square, svg: names.join("") },
  ];
}

/** One thing says enough. */
const signOf = ({ things }: Cell) => things.map((name) => SIGNS[name]).find(Boolean) ?? "";
