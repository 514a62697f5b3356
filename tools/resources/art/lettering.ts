import { readJson } from "./cast";
import type { Frame, Picture } from "./raster";
import { INK } from "./sketch";

/** By character: width and outline, on an em of 250. */
const glyphs = readJson<Record<string, [number, string]>>("glyphs.json");

/** Colours from top to bottom, outline, and the outline's width for a size of 100. */
const STYLES: Record<string, [string[], string, number]> = {
  title: [["#fff8df", "#f7cf74"], INK, 12],
  gold: [["#fff3b8", "#f7a928"], "#6a2324", 14],
  rise: [["#f2ffd8", "#5fd08c"], "#164a4a", 14],
  fall: [["#ffe2cf", "#ef5a4a"], "#571a3c", 14],
  paper: [["#ffffff", "#e9dcf5"], INK, 14],
  logo: [["#fffbe8", "#ffd977", "#f08a3c"], "#3a1440", 11],
};

function outlines(text: string): { paths: string; width: number } {
  let width = 0;
  let paths = "";
  for (const char of text) {
    const glyph = glyphs[char];
    if (!glyph) throw new Error(`glyphs.json lacks "${char}"`);
    paths += `<path transform="translate(${width} 0)" d="${glyph[1]}"/>`;
    width += glyph[0];
  }
  return { paths, width };
}

/** Plain ink on paper; (x, y) is the left end of the line that it stands on. */
export const written = (text: string, size: number, color: string, x: number, y: number) =>
  `<g transform="translate(${x} ${y}) scale(${size / 250})" fill="${color}">${outlines(text).paths}</g>`;

/** A written word; its frame leaves room for the outline. */
export function lettering(text: string, size: number, style: string): Frame {
  const [colors, outline, thickness] = STYLES[style];
  const scale = size / 250;
  const stroke = (thickness * 250) / 100;
  const { paths, width } = outlines(text);
  const stops = colors.map((color, i) => `<stop offset="${i / (colors.length - 1)}" stop-color="${color}"/>`).join("");
  const id = `ink-${style}`;
  const svg =
    `<defs><linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="0" y1="-200" x2="0" y2="30">${stops}</linearGradient></defs>` +
    `<g transform="scale(${scale})"><g fill="${outline}" stroke="${outline}" stroke-width="${stroke}" stroke-linejoin="round">${paths}</g>` +
    `<g fill="url(#${id})">${paths}</g></g>`;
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

export function wordPictures(): Picture[] {
  const list = readJson<Record<string, Record<string, string>>>("words.json");
  return Object.entries(list).flatMap(([folder, entries]) =>
    Object.entries(entries).map(([file, value]) => {
      const [text, style, size] = value.split(" ");
      return { path: `${folder}/${file}.png`, ...lettering(text, Number(size), style) };
    }),
  );
}
