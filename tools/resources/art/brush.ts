import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import opentype from "opentype.js";

const FONT = "@fontsource/ma-shan-zheng/files/ma-shan-zheng-chinese-simplified-400-normal.woff";
const EM = 250;

// glyphs are read when they are asked for: there are thousands
const font = opentype.parse(new Uint8Array(readFileSync(createRequire(import.meta.url).resolve(FONT))).buffer, {
  lowMemory: true,
});

/** The font's own can be taken for a "d" and a "6". */
const CLEARER: Record<string, { width: number; path: string }> = {
  A: {
    width: 124,
    path: "M-4 -16Q38 -96 64 -176Q72 -192 88 -189Q101 -186 103 -170L121 -22Q121 -7 107 -6Q95 -6 92 -20L87 -58H46L25 -14Q16 -1 4 -4Q-8 -8 -4 -16ZM58 -84H84L78 -136Z",
  },
  C: {
    width: 112,
    path: "M104 -148Q100 -136 88 -140Q74 -164 56 -142Q32 -108 30 -62Q30 -34 48 -34Q64 -36 78 -56Q90 -62 96 -50Q96 -40 84 -26Q64 -4 42 -5Q2 -8 0 -58Q2 -122 36 -166Q62 -198 90 -182Q106 -172 104 -148Z",
  },
};

/** A character as the brush writes it, on an em of 250. */
export function brushed(char: string): { width: number; path: string } | undefined {
  if (char in CLEARER) return CLEARER[char];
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
