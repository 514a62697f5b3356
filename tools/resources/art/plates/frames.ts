/*
 * Draws the grounds, cards and head rings that show a quality by their colour. One pass over
 * QUALITIES makes six pictures per colour, and flatMap joins them into a flat list. Rings are
 * written as raw paths, while cards and round plates come from the shared helpers.
 */
import { centred } from "../lettering";
import type { Picture } from "../raster";
import { ellipse, INK, mix, star } from "../sketch";
import { GOLD, panel, picture, plaque, QUALITIES, range, token } from "./draw";

export function frames(): Picture[] {
  return QUALITIES.flatMap((color, i): Picture[] => {
    // File names count from 1, the colours from 0.
    const q = i + 1;
    // The two lowest qualities get a plain round edge, the others a star with more points the
    // higher they are: 12 for quality 3, 18 for quality 6. The circle of 43 that follows in the
    // same path becomes a hole through the even-odd rule.
    const petals = q > 2 ? star(60, 60, 58, 52, 6 + q * 2) : ellipse(60, 60, 56);
    return [
      picture(
        `frames/character_headbg_${q}`,
        120,
        120,
        `<path fill-rule="evenodd" d="${petals}${ellipse(60, 60, 43)}" fill="${mix(color, GOLD, 0.35)}" stroke="${INK}" stroke-width="4"/><path d="${ellipse(60, 60, 48)}" fill="none" stroke="#fff3c8" stroke-width="2.5"/>${range(4, (k) => `<circle cx="${60 + Math.cos((k * Math.PI) / 2) * 50}" cy="${60 + Math.sin((k * Math.PI) / 2) * 50}" r="5" fill="${color}" stroke="${INK}" stroke-width="2"/>`).join("")}`,
      ),
      picture(
        `icon/spirit/card_${q}`,
        190,
        270,
        `${plaque(190, 270, color, 18)}<path d="${star(95, 120, 74, 62, 16)}" fill="#fff" opacity="0.12"/>`,
      ),
      panel(`icon/spirit/spirits_fate_bg${q}`, 300, 142, color),
      token(`icon/spirit/spirits_lineup_headbg_${q}`, 112, color),
      picture(
        `battle_ui/battle_spriteheadbase_${q}`,
        124,
        124,
        `<path fill-rule="evenodd" d="${ellipse(62, 62, 59)}${ellipse(62, 62, 48)}" fill="${mix(color, GOLD, 0.25)}" stroke="${INK}" stroke-width="4"/><path d="${ellipse(62, 62, 53.5)}" fill="none" stroke="#fff" stroke-width="2" opacity="0.7"/>`,
      ),
      picture(
        `ui/get_spirit/ui_summon_quality${q}`,
        220,
        310,
        `${plaque(220, 310, color, 20)}<g transform="translate(110 155)" opacity="0.9">${centred("灵", 120, "title")}</g>`,
      ),
    ];
  });
}
