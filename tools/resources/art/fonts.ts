import type { Cache, Output } from "../output";
import { lettering } from "./lettering";
import { renderPicture } from "./raster";

const DIGITS = "0123456789";

/** Path without its ending, characters, size, style, and the resource group that loads it. */
const fonts: [string, string, number, string, string?][] = [
  ["font/battle_hpback", `${DIGITS}+b`, 54, "heal", "ui_battle"],
  ["font/font_world", `${DIGITS}-+%.`, 54, "fall"],
  ["assets/ui/demon_disrupt/ui_demon_disrupt_font", `${DIGITS}-`, 64, "gold"],
  ["assets/ui/demon_disrupt/ui_demon_disrupt_font2", `${DIGITS}-`, 46, "fall"],
];

/** Each font is a row of characters in one picture and a description of where they are. */
export async function writeFonts(out: Output, cache: Cache): Promise<void> {
  for (const [path, chars, size, style, group] of fonts) {
    const groups = group ? [group] : [];
    const frames: Record<string, object> = {};
    let x = 0;
    let height = 0;
    let svg = "";
    for (const char of chars) {
      // The letter "b" stands for the word of a critical hit.
      const glyph = lettering(char === "b" ? "暴击" : char, size, style);
      const width = Math.ceil(glyph.width);
      frames[char] = { x, y: 0, w: width, h: Math.ceil(glyph.height), sourceW: width - Math.round(size * 0.1) };
      svg += `<g transform="translate(${x - glyph.x} ${-glyph.y})">${glyph.svg}</g>`;
      x += width + 2;
      height = Math.ceil(glyph.height);
    }
    const png = await renderPicture({ path: `${path}.png`, width: x, height, svg }, cache);
    await out.write(`${path}.png`, png, { groups });
    await out.write(`${path}.fnt`, JSON.stringify({ frames }), { groups });
  }
}
