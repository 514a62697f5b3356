import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import opentype from "opentype.js";

const FONT = "@fontsource/ma-shan-zheng/files/ma-shan-zheng-chinese-simplified-400-normal.woff";
const EM = 250;

// glyphs are read when they are asked for: there are thousands
const font = opentype.parse(new Uint8Array(readFileSync(createRequire(import.meta.url).resolve(FONT))).buffer, {
  lowMemory: true,
});

/** The font's own can be taken for a "d". */
const A = {
  width: 124,
  path: "M-4 -16Q38 -96 64 -176Q72 -192 88 -189Q101 -186 103 -170L121 -22Q121 -7 107 -6Q95 -6 92 -20L87 -58H46L25 -14Q16 -1 4 -4Q-8 -8 -4 -16ZM58 -84H84L78 -136Z",
};

/** A character as the brush writes it, on an em of 250. */
export function brushed(char: string): { width: number; path: string } | undefined {
  if (char === "A") return A;
  const glyph = font.charToGlyph(char);
  if (!glyph.index) return;
  return {
    width: Math.round(((glyph.advanceWidth ?? 0) * EM) / font.unitsPerEm),
    // its outlines come open
    path: glyph
      .getPath(0, 0, EM)
      .toPathData(0)
      .replace(/(?!^)M|$/g, "Z$&"),
  };
}
