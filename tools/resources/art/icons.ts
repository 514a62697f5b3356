/*
 * Turns shapes from the game-icons set into finished SVG pictures: an ink outline, a faint drop
 * below it and two gradients from named palettes. The lists it works from hold "name palette"
 * values by folder, and the folder decides the size, the file type and whether a ground is painted
 * behind. Both the skill tiles and the level-up pictures are built around the plain icon. The
 * analysis of a shape is kept by name, so a shape used in several palettes is taken apart once.
 * The palette tables are read with the same key, so a new palette needs a row in PALETTES, SECOND
 * and GROUNDS.
 */
import { icons as library } from "@iconify-json/game-icons";
import { described } from "./described";
import { holds, type Outline, outlines } from "./outlines";
import type { Picture } from "./raster";
import { INK } from "./sketch";

/** Light, middle and dark tone. */
const PALETTES: Record<string, [string, string, string]> = {
  gold: ["#fff3c4", "#f5bd45", "#c9762a"],
  jade: ["#e2ffd9", "#5fc98a", "#23807c"],
  sky: ["#e6fbff", "#62bff2", "#3a63c4"],
  violet: ["#fbe6ff", "#b580f0", "#6a42b8"],
  ember: ["#ffe3b8", "#f2704a", "#b32f4c"],
  rose: ["#fff0f3", "#f48fae", "#b9487f"],
  silver: ["#ffffff", "#c3cde4", "#7a83ad"],
  bronze: ["#ffeccb", "#cf9259", "#82503f"],
  night: ["#c9c6ff", "#6d66b8", "#39306e"],
  paper: ["#ffffff", "#f3e2bd", "#c7a06c"],
};

/** What the lesser parts of an icon are painted with. */
const SECOND: Record<string, string> = {
  gold: "ember",
  jade: "gold",
  sky: "gold",
  violet: "gold",
  ember: "gold",
  rose: "paper",
  silver: "sky",
  bronze: "gold",
  night: "sky",
  paper: "rose",
};

/** Handles, locks, ribbons; and wide fields that are cut out of the silhouette, while thin cuts stay lines. */
function lesserParts(body: string): { pieces: string; fields: string } {
  // Largest first, because the depth of an outline is counted among those before it, and whatever
  // encloses it is larger. Depth 0 is solid, 1 is a hole in it, 2 a solid part inside that hole,
  // and so on by odd and even.
  const all = outlines(body).sort((a, b) => b.area - a.area);
  const depths = all.map((one, i) => all.slice(0, i).filter((other) => holds(other, one.points[0])).length);
  const isHole = (i: number) => depths[i] % 2 === 1;
  const draw = (chosen: Outline[]) => chosen.map(({ d }) => d).join("");

  // The largest outline sets the measure: beside an area of 100000, a solid part below 42000
  // counts as lesser. Without any outlines the filter never calls back, so all[0] isn't read.
  const small = all.filter(({ area }, i) => !isHole(i) && area < all[0].area * 0.42);
  // A part takes the holes inside it along, so that the even-odd fill in icon leaves them open.
  const withHoles = small.flatMap((one) => [
    one,
    ...all.filter((hole, i) => isHole(i) && hole.area < one.area && holds(one, hole.points[0])),
  ]);
  // Area over length tells wide from thin. A 40 by 40 cut with an edge of 160 gives 10 and becomes
  // a field; a 200 by 10 slit with an edge of 420 gives 4.8 and doesn't, though its area is
  // larger.
  return {
    // many of them are a pattern, not parts
    pieces: small.length > 9 ? "" : draw(withHoles),
    fields: draw(all.filter(({ area, length }, i) => isHole(i) && area > 700 && area / length > 7)),
  };
}

/**
 * Keyed by name alone, since nothing in an entry depends on palette or size.
 */
const LIBRARY = new Map<string, { shape: string; pieces: string; fields: string }>();

function drawing(name: string) {
  const known = LIBRARY.get(name);
  if (known) return known;
  const found = library.icons[name];
  if (!found) throw new Error(`There is no icon "${name}"`);
  // Without a fill of their own the paths take that of the group around them, which lets icon
  // paint one shape in ink, in the highlight tone and in the gradient.
  const shape = found.body.replaceAll("currentColor", "inherit").replace(/ fill="inherit"/g, "");
  const made = { shape, ...lesserParts(found.body) };
  LIBRARY.set(name, made);
  return made;
}

/**
 * The gradient is laid in the units of the drawing, not in each path's own box, so separate paths
 * share one run of light. Id and content both follow from the palette, so a repeat within one
 * picture means the same gradient.
 */
function tone(palette: string): string {
  const stops = PALETTES[palette].map((color, i) => `<stop offset="${[0, 0.45, 1][i]}" stop-color="${color}"/>`);
  return `<linearGradient id="tone-${palette}" gradientUnits="userSpaceOnUse" x1="120" y1="20" x2="330" y2="500">${stops.join("")}</linearGradient>`;
}

/** An icon of the library, outlined and in two colours, in a box of the given size. */
export function icon(name: string, palette: string, size: number, x = 0, y = 0): string {
  if (!PALETTES[palette]) throw new Error(`There is no palette "${palette}"`);
  const { shape, pieces, fields } = drawing(name);
  const second = `fill="url(#tone-${SECOND[palette]})"`;
  // Painted from back to front. The fields come before the shape, which then covers the outer half
  // of their stroke. A drawing 512 units wide with 39 on either side makes 590, and the 23 units
  // by which the outline sticks out stay within that margin.
  return (
    `<defs>${tone(palette)}${pieces || fields ? tone(SECOND[palette]) : ""}</defs>` +
    `<g transform="translate(${x} ${y}) scale(${size / 590}) translate(39 36)">` +
    `<g fill="${INK}" stroke="${INK}" stroke-width="46" stroke-linejoin="round">${shape}</g>` +
    `<g fill="${INK}" opacity="0.35" transform="translate(0 16)" stroke="${INK}" stroke-width="40" stroke-linejoin="round">${shape}</g>` +
    (fields && `<path d="${fields}" ${second} stroke="${INK}" stroke-width="14" stroke-linejoin="round"/>`) +
    `<g fill="${PALETTES[palette][0]}" transform="translate(-5 -7)">${shape}</g><g fill="url(#tone-${palette})">${shape}</g>` +
    `${pieces && `<path d="${pieces}" ${second} fill-rule="evenodd"/>`}</g>`
  );
}

/** An icon around (0, 0). */
export const emblem = (name: string, palette: string, size: number): string =>
  icon(name, palette, size, -size / 2, -size / 2);

/**
 * The centre and the rim of a tile; the first colour also fills the disc in opened. Both read
 * their row before icon checks the palette.
 */
const GROUNDS: Record<string, [string, string]> = {
  gold: ["#b5762c", "#4a2a3c"],
  jade: ["#2f8a78", "#1d2f55"],
  sky: ["#3a78c2", "#241f58"],
  violet: ["#7444b4", "#2a1a50"],
  ember: ["#c04a3a", "#4a1a40"],
  rose: ["#c05a86", "#44204c"],
  silver: ["#6c7aa8", "#2a2a52"],
  bronze: ["#8f5f42", "#38233c"],
  night: ["#4a4290", "#1c1838"],
  paper: ["#a3875c", "#3a2a3e"],
};

/** A skill's picture: the icon on a lit ground, up to the edges. */
function tile(name: string, palette: string, size: number): string {
  const [light, dark] = GROUNDS[palette];
  // Ten wedges, 36 degrees apart, that reach about a full size from the centre. The corners are
  // just 0.71 of the size away, so the rays run off the picture instead of ending in it.
  const rays = Array.from({ length: 10 }, (_, i) => {
    const angle = (i * Math.PI) / 5;
    const point = (turn: number) =>
      `${size / 2 + Math.cos(angle + turn) * size},${size / 2 + Math.sin(angle + turn) * size}`;
    return `M${size / 2},${size / 2}L${point(-0.12)}L${point(0.12)}Z`;
  }).join("");
  return (
    `<defs><radialGradient id="ground" r="0.75"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></radialGradient></defs>` +
    `<rect width="${size}" height="${size}" fill="url(#ground)"/><path d="${rays}" fill="#fff" opacity="0.07"/>${icon(name, palette, size * 0.88, size * 0.06, size * 0.06)}`
  );
}

const ENTRIES = "assets/icon/entry";

/** Layout size by folder; 96 where none is given. */
const SIZES: Record<string, number> = {
  "assets/icon/currency": 56,
  "assets/icon/activity_entrance": 100,
  [ENTRIES]: 100,
  "assets/ui/spirits_develop": 56,
  "assets/battle_ui": 40,
};

/** What a new level opens: the entry's icon before a burst of light. */
function opened(name: string, palette: string): string {
  // Long and short rays take turns. The numbers are fixed for a picture of 140: the centre is at
  // 70, and the icon of 76 starts at 32, as 32 + 38 = 70.
  const rays = Array.from(
    { length: 12 },
    (_, i) => `M0,0L${i % 2 ? "-9,-62" : "-13,-69"}L${i % 2 ? "9,-62" : "13,-69"}Z`,
  )
    .map((d, i) => `<path transform="rotate(${i * 30})" d="${d}"/>`)
    .join("");
  return (
    `<g transform="translate(70 70)"><g fill="#ffd98a" opacity="0.9">${rays}</g><circle r="52" fill="${INK}"/><circle r="49" fill="#f0b84a"/><circle r="43" fill="${GROUNDS[palette][0]}"/><path d="M-36,-16A40,40 0 0,1 36,-16Q0,-30 -36,-16Z" fill="#fff" opacity="0.22"/></g>` +
    icon(name, palette, 76, 32, 32)
  );
}

/**
 * The entries folder has to be in the list: its icons are used as they are and again, under the
 * same file name, for the level-up pictures.
 */
export function iconPictures(): Picture[] {
  const list = described().icons;
  const levels = Object.entries(list[ENTRIES]).map(([file, value]): Picture => {
    const [name, palette] = value.split(" ");
    return { path: `assets/icon/levelup/${file}.png`, width: 140, height: 140, svg: opened(name, palette) };
  });
  const icons = Object.entries(list).flatMap(([folder, entries]) =>
    Object.entries(entries).map(([file, value]) => {
      const [name, palette] = value.split(" ");
      // A tile fills its whole square, so it can do without the transparency that the PNG icons
      // need.
      if (folder === "assets/skill")
        return { path: `${folder}/${file}.jpg`, width: 112, height: 112, svg: tile(name, palette, 112) };
      const size = SIZES[folder] ?? 96;
      return { path: `${folder}/${file}.png`, width: size, height: size, svg: icon(name, palette, size) };
    }),
  );
  return [...icons, ...levels];
}
