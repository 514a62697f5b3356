import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import opentype from "opentype.js";

const FONT = "@fontsource/ma-shan-zheng/files/ma-shan-zheng-chinese-simplified-400-normal.woff";
const EM = 250;

// glyphs are read when they are asked for: there are thousands
const font = opentype.parse(new Uint8Array(readFileSync(createRequire(import.meta.url).resolve(FONT))).buffer, {
  lowMemory: true,
});

/** A character as the brush writes it, on an em of 250. */
export function brushed(char: string): { width: number; path: string } | undefined {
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
