/*
 * Draws what belongs to items and rankings: a cell and a frame for each quality, medals for the
 * first three places and row backgrounds for four. items() pairs colours with numbers by their
 * position in a list, and those numbers end up in file names, so reordering a list changes which
 * picture gets which colour.
 */
import { mix } from "../art/sketch";
import { blur, circle, type Drawing, glow, path, rect, vertical } from "./draw";

type Colors = Record<string, string>;

/** Frame colours by quality; 0 is an empty slot. */
const qualityColors = (c: Colors) => ["#8f86a8", "#d9d3e4", c.green, c.blue, c.purple, c.orange, c.red];

/**
 * Quality 0 counts as false here, which gives the empty slot a darker foot and a glow of 0.15 in
 * place of 0.65.
 */
function cell(quality: number, color: string): Drawing {
  const size = 120;
  const body = [
    `<defs>${vertical("p", mix(color, "#1b1636", 0.72), mix(color, "#1b1636", quality ? 0.36 : 0.6))}${glow("g", [0, mix(color, "#ffffff", 0.4), quality ? 0.65 : 0.15], [1, color, 0])}</defs>`,
    rect(5, 5, 110, 110, 18, 'fill="url(#p)"'),
    circle(60, 66, 56, 'fill="url(#g)"'),
  ].join("");
  return { path: `assets/frames/item_${quality}.png`, width: size, height: size, body, grid: [30, 30, 30, 30] };
}

function frame(quality: number, color: string): Drawing {
  const size = 120;
  const deep = mix(color, "#1b1636", 0.6);
  const jewel = (x: number, y: number, r: number) =>
    path(
      `M${x} ${y - r}L${x + r} ${y}L${x} ${y + r}L${x - r} ${y}Z`,
      `fill="url(#h)" stroke="${deep}" stroke-width="1.6" stroke-linejoin="round"`,
    );
  // The two values on each axis combine into all four corners.
  const corners = [10.5, 109.5].flatMap((x) => [10.5, 109.5].map((y) => jewel(x, y, 7)));
  const ends = [jewel(60, 9.5, 8.5), jewel(60, 110.5, 8.5)];
  const sides = [jewel(9.5, 60, 8.5), jewel(110.5, 60, 8.5)];
  // Jewels add up with quality: 4 has the four corners, 5 adds top and bottom for six, and 6 adds
  // the sides for eight. The dark line of 8 under the coloured one of 5 leaves an edge of 1.5 on
  // both sides.
  const body = [
    `<defs>${vertical("p", mix(color, "#ffffff", 0.6), color, mix(color, "#1b1636", 0.3))}${vertical("h", "#fff8e2", mix(color, "#ffe09a", 0.6))}${blur("b", 1.2)}</defs>`,
    rect(5, 6, 110, 110, 18, `fill="none" stroke="#120c28" stroke-width="7" opacity="0.5" filter="url(#b)"`),
    rect(5, 5, 110, 110, 18, `fill="none" stroke="${deep}" stroke-width="8"`),
    rect(5, 5, 110, 110, 18, 'fill="none" stroke="url(#p)" stroke-width="5"'),
    rect(9.5, 9.5, 101, 101, 14, `fill="none" stroke="${deep}" stroke-width="1.4" opacity="0.7"`),
    ...(quality >= 4 ? corners : []),
    ...(quality >= 5 ? ends : []),
    ...(quality >= 6 ? sides : []),
  ].join("");
  return { path: `assets/frames/item_frame_${quality}.png`, width: size, height: size, body };
}

function medal(place: number, name: string, color: string): Drawing {
  const deep = mix(color, "#1b1636", 0.6);
  // The ribbon comes first so that the disc covers its upper end. The number paints its stroke
  // before its fill, otherwise the wide outline would eat into the digit. It relies on the named
  // font being installed, or another one takes its place.
  const body = [
    `<defs>${vertical("p", mix(color, "#ffffff", 0.65), color, mix(color, "#1b1636", 0.25))}${vertical("r", "#ef7862", "#a5372b")}</defs>`,
    path(
      "M16 44L10 74L24 66L36 76L48 66L62 74L56 44Z",
      'fill="url(#r)" stroke="#6d2117" stroke-width="2" stroke-linejoin="round"',
    ),
    circle(36, 32, 28, `fill="url(#p)" stroke="${deep}" stroke-width="2.5"`),
    circle(36, 32, 21, `fill="none" stroke="${deep}" stroke-width="1.5" opacity="0.55"`),
    `<text x="36" y="44" text-anchor="middle" font-family="Noto Sans CJK SC" font-weight="bold" font-size="34" fill="#fffaf0" stroke="${deep}" stroke-width="5" paint-order="stroke">${place}</text>`,
  ].join("");
  return { path: `assets/common/commom_ui_rank_${name}.png`, width: 72, height: 80, body };
}

function rankRow(place: number, color: string): Drawing {
  const size = 80;
  // The place colour is blended with a paper tone, more strongly at the top, so that the row stays
  // pale.
  const body = [
    `<defs>${vertical("p", mix(color, "#fffaf0", 0.72), mix(color, "#fffaf0", 0.4))}${blur("b", 1.6)}</defs>`,
    rect(3, 5, 74, 73, 18, 'fill="#2a1b10" opacity="0.2" filter="url(#b)"'),
    rect(2, 2, 76, 74, 18, `fill="url(#p)" stroke="${mix(color, "#1b1636", 0.25)}" stroke-width="2.4"`),
    rect(4.5, 4.5, 71, 69, 15.5, 'fill="none" stroke="#ffffff" stroke-width="1.6" opacity="0.65"'),
  ].join("");
  return {
    path: `assets/common/commom_ui_rank_bg${place}.png`,
    width: size,
    height: size,
    body,
    grid: [26, 26, 26, 28],
  };
}

/**
 * Seven qualities give fourteen pictures. The fourth row has a plain colour after the three metals
 * and no medal.
 */
export function items(c: Colors): Drawing[] {
  const metals = ["#f2b632", "#b9bfd2", "#d48a55"];
  return [
    ...qualityColors(c).flatMap((color, quality) => [cell(quality, color), frame(quality, color)]),
    ...["1st", "2nd", "3rd"].map((name, i) => medal(i + 1, name, metals[i])),
    ...[...metals, "#e2cfa6"].map((color, i) => rankRow(i + 1, color)),
  ];
}
