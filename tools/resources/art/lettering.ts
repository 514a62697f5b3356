import { brushed } from "./brush";
import { described } from "./described";
import type { Frame, Picture } from "./raster";
import { INK } from "./sketch";

/** Characters that the brush can't write. A box stands in for each. */
export const unwritable = new Set<string>();
const BOX = { width: 220, path: "M20 -190h180v180h-180zm20 20v140h140v-140z" };

/** Lengths are for a size of 100. */
interface Style {
  /** From top to bottom. */
  colors: string[];
  outline: string;
  width: number;
  /** What numbers of a fight have besides, so that they can be read over any background: fatter strokes in a light rim. */
  bold?: { weight: number; rim: string; rimWidth: number };
}

const STYLES: Record<string, Style> = {
  title: { colors: ["#fff8df", "#f7cf74"], outline: INK, width: 12 },
  gold: { colors: ["#fff3b8", "#f7a928"], outline: "#6a2324", width: 14 },
  rise: { colors: ["#f2ffd8", "#5fd08c"], outline: "#164a4a", width: 14 },
  fall: { colors: ["#ffe2cf", "#ef5a4a"], outline: "#571a3c", width: 14 },
  paper: { colors: ["#ffffff", "#e9dcf5"], outline: INK, width: 14 },
  logo: { colors: ["#fffbe8", "#ffd977", "#f08a3c"], outline: "#3a1440", width: 11 },
  damage: {
    colors: ["#ff8a5c", "#e02c3c"],
    outline: "#3a0f2c",
    width: 13,
    bold: { weight: 2, rim: "#fff1e2", rimWidth: 6 },
  },
  crit: {
    colors: ["#fff27a", "#ffb21e", "#f0561e"],
    outline: "#4a0f1e",
    width: 13,
    bold: { weight: 3, rim: "#fffbe6", rimWidth: 5 },
  },
  heal: {
    colors: ["#8df07a", "#1c9c62"],
    outline: "#0a3238",
    width: 13,
    bold: { weight: 2, rim: "#f4ffe6", rimWidth: 6 },
  },
};

function outlines(text: string): { paths: string; width: number } {
  let width = 0;
  let paths = "";
  for (const char of text) {
    const glyph = brushed(char);
    if (!glyph) unwritable.add(char);
    const { width: advance, path } = glyph ?? BOX;
    paths += `<path transform="translate(${width} 0)" d="${path}"/>`;
    width += advance;
  }
  return { paths, width };
}

/** Plain ink on paper; (x, y) is the left end of the line that it stands on. */
export const written = (text: string, size: number, color: string, x: number, y: number) =>
  `<g transform="translate(${x} ${y}) scale(${size / 250})" fill="${color}">${outlines(text).paths}</g>`;

/** A written word; its frame leaves room for the outline. */
export function lettering(text: string, size: number, style: string): Frame {
  const { colors, outline, width: outlineWidth, bold } = STYLES[style];
  const scale = size / 250;
  const { paths, width } = outlines(text);
  const stops = colors.map((color, i) => `<stop offset="${i / (colors.length - 1)}" stop-color="${color}"/>`).join("");
  const id = `ink-${style}`;
  let stroke = 0;
  /** Each layer lies under those before it and shows around them. */
  const layer = (paint: string, more: number) => {
    stroke += more * 2.5;
    const line = stroke ? ` stroke="${paint}" stroke-width="${stroke}" stroke-linejoin="round"` : "";
    return `<g fill="${paint}"${line}>${paths}</g>`;
  };
  const layers = [layer(`url(#${id})`, bold?.weight ?? 0)];
  if (bold) layers.push(layer(bold.rim, bold.rimWidth));
  layers.push(layer(outline, outlineWidth));
  const svg =
    `<defs><linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="0" y1="-200" x2="0" y2="30">${stops}</linearGradient></defs>` +
    `<g transform="scale(${scale})">${layers.reverse().join("")}</g>`;
  const pad = (stroke * scale) / 2 + 1;
  return {
    x: -pad,
    y: -size * 0.88 - pad,
    width: Math.ceil(width * scale + pad * 2),
    height: Math.ceil(size * 1.1 + pad * 2),
    svg,
  };
}

/** The same, drawn around (0, 0). */
export function centred(text: string, size: number, style: string): string {
  const { x, y, width, height, svg } = lettering(text, size, style);
  return `<g transform="translate(${-x - width / 2} ${-y - height / 2})">${svg}</g>`;
}

/** For a square place, which would stretch the word. */
const squared = ({ x, y, width, height, svg }: Frame): Frame => ({
  x,
  y: y - (width - height) / 2,
  width,
  height: width,
  svg,
});

/** Small words can't be read over a picture: these stand on a plate of their outline's colour. */
function tagged({ x, y, width, height, svg }: Frame, style: string): Frame {
  const { colors, outline } = STYLES[style];
  const rim = `stroke="${colors[0]}" stroke-width="2"`;
  const plate = `<rect x="${x - 3}" y="${y + 1}" width="${width + 6}" height="${height - 2}" rx="9" fill="${outline}" ${rim}/>`;
  return { x: x - 4, y, width: width + 8, height, svg: plate + svg };
}

const shapes: Record<string, (word: Frame, style: string) => Frame> = { square: squared, tag: tagged };

export function wordPictures(): Picture[] {
  return Object.entries(described().words).flatMap(([folder, entries]) =>
    Object.entries(entries).map(([file, value]) => {
      const [text, style, size, shape] = value.split(" ");
      const word = lettering(text, Number(size), style);
      return { path: `${folder}/${file}.png`, ...(shapes[shape]?.(word, style) ?? word) };
    }),
  );
}
