/*
 * Builds the SVG of plaques, medals, icons and lettering and wraps it in the Picture records that
 * the plate modules collect. The drawing helpers return plain strings, and picture() adds the size
 * and the path below "assets" around them. panel, token and glyph hand the same size to the
 * drawing and to the record, so the two cannot drift apart. glyphs numbers its results by the
 * order of the keys it gets, so moving a key changes file names.
 */
import { icon } from "../icons";
import { lettering } from "../lettering";
import type { Picture } from "../raster";
import { ellipse, INK, mix, Sketch } from "../sketch";

/** White, green, blue, purple, orange, red. */
export const QUALITIES = ["#cfd3e6", "#6cc97a", "#5aa9ee", "#ad74e8", "#f4a13a", "#ec5850"];

export const GOLD = "#f0b84a";
export const TYPE_COLORS = ["#e8604c", "#5a8fd8", "#9a68d8", "#54b078", "#e8a03c"];

/**
 * The colour needs its leading "#", because the rest of it becomes the gradient's id; two plaques
 * of one colour in the same SVG repeat that id, but with an identical gradient. The three rects
 * are inset by 2, 4 and 7 and their corners shrink along: a radius of 14 gives 14, 12 and 10.
 */
export function plaque(width: number, height: number, color: string, radius = 14, rim = GOLD): string {
  const id = `p${color.slice(1)}`;
  return (
    `<defs><linearGradient id="${id}" x2="0" y2="1"><stop offset="0" stop-color="${mix(color, "#ffffff", 0.28)}"/><stop offset="1" stop-color="${mix(color, "#2a1c55", 0.5)}"/></linearGradient></defs>` +
    `<rect x="2" y="2" width="${width - 4}" height="${height - 4}" rx="${radius}" fill="${INK}"/><rect x="4" y="4" width="${width - 8}" height="${height - 8}" rx="${radius - 2}" fill="${rim}"/>` +
    `<rect x="7" y="7" width="${width - 14}" height="${height - 14}" rx="${radius - 4}" fill="url(#${id})"/><path d="M${radius + 4},10H${width - radius - 4}" stroke="#fff" stroke-width="2" opacity="0.45" stroke-linecap="round"/>`
  );
}

/** A round plate; its content is drawn around (0, 0). */
export function medal(size: number, color: string, content: string): string {
  // For a size of 100 this is 50, which puts the rim at 45, the bright line at 41.5 and the face
  // at 38.
  const r = size / 2;
  const sketch = new Sketch(size * 0.05)
    .fill(ellipse(r, r, r * 0.9), mix(color, GOLD, 0.65))
    .inside(ellipse(r, r, r * 0.76), color)
    .line(ellipse(r, r, r * 0.83), "#fff3c8", size * 0.015);
  return `${sketch.svg()}<g transform="translate(${r} ${r})">${content}</g>`;
}

export const range = <T>(count: number, make: (i: number) => T): T[] =>
  Array.from({ length: count }, (_, i) => make(i));

/** A picture by its path below "assets". */
export const picture = (
  path: string,
  width: number,
  height: number,
  svg: string,
  more: Partial<Picture> = {},
): Picture => ({ path: `assets/${path}.png`, width, height, svg, ...more });

/**
 * The size here is that of the letters; the picture's own measures come out of lettering together
 * with its drawing.
 */
export const word = (path: string, text: string, size: number, style = "gold"): Picture => ({
  path: `assets/${path}.png`,
  ...lettering(text, size, style),
});

export const panel = (path: string, width: number, height: number, color: string, radius?: number): Picture =>
  picture(path, width, height, plaque(width, height, color, radius));

export const token = (path: string, size: number, color: string, content = "", more?: Partial<Picture>): Picture =>
  picture(path, size, size, medal(size, color, content), more);

export const glyph = (path: string, size: number, name: string, palette: string): Picture =>
  picture(path, size, size, icon(name, palette, size));

/** Numbered from 1: icons and their palettes. */
export const glyphs = (path: string, size: number, icons: Record<string, string>): Picture[] =>
  Object.entries(icons).map(([name, palette], i) => glyph(`${path}${i + 1}`, size, name, palette));
