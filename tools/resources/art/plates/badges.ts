/*
 * Assembles the badges for grades, spirit and incanter types, stars and the championship. Five
 * builders turn small tables into arrays of pictures, and badges joins them in a fixed order.
 * Names handed to the draw helpers carry neither assets/ nor an extension, and their numbers come
 * from table positions, so reordering a table reassigns its files.
 */
import { emblem } from "../icons";
import { centred } from "../lettering";
import type { Picture } from "../raster";
import { mix, Sketch, star } from "../sketch";
import { panel, picture, plaque, QUALITIES, range, TYPE_COLORS, token, word } from "./draw";

/** The grades of the championship: what colour they have, and their lantern. */
const LANTERNS = [
  ["#8f5f42", "bronze"],
  ["#2f8a78", "jade"],
  ["#c05a86", "rose"],
  ["#3a78c2", "sky"],
  ["#7444b4", "violet"],
  ["#c04a3a", "ember"],
  ["#b5762c", "gold"],
] as const;

/**
 * Shifted by one into QUALITIES, so N takes index 1 and UR index 5. The summon lettering turns
 * gold above index 2, at SSR.
 */
const GRADES = ["N", "R", "SR", "SSR", "UR"];
const SPIRIT_TYPES = ["攻", "守", "控", "辅", "疾"];
/**
 * Character and colour stay together in one row, and the row's position plus 1 is the file number
 * in both sizes.
 */
const INCANTER_TYPES = [
  ["天", "#5a8fd8"],
  ["地", "#a8743c"],
  ["风", "#54b078"],
  ["雷", "#d99a2c"],
  ["水", "#3aa0b8"],
  ["火", "#e8604c"],
  ["山", "#7f7799"],
  ["泽", "#9a68d8"],
] as const;

const gradeBadges = (): Picture[] =>
  GRADES.flatMap((text, i): Picture[] => [
    picture(
      `icon/spirit/spirits_evaluate_${i + 1}`,
      92,
      48,
      `${plaque(92, 48, QUALITIES[i + 1], 22)}<g transform="translate(46 26)">${centred(text, 32, "paper")}</g>`,
    ),
    word(`icon/spirit/summon_evaluate_${i + 1}`, text, 54, i > 2 ? "gold" : "paper"),
  ]);

/**
 * File numbers start at 0 here, unlike the grades. The lettering size is set by hand for each
 * token size: 32 on 56, 25 on 44, 16 on 28.
 */
const typeBadges = (): Picture[] =>
  SPIRIT_TYPES.flatMap((text, type) => [
    token(`icon/spirit/spirit_job_${type}`, 56, TYPE_COLORS[type], centred(text, 32, "paper")),
    token(`icon/spirit/spirit_zhiye_${type}`, 44, TYPE_COLORS[type], centred(text, 25, "paper")),
    token(`battle_ui/battle_sprite_type_${type}_small`, 28, TYPE_COLORS[type], centred(text, 16, "paper")),
  ]);

/** What a spirit's values are worth, its skills and its stars. */
function spiritBadges(): Picture[] {
  // The S test comes before the A test, and index 0, the dash, fails the last check and ends as
  // paper. So "S+" is gold, "A+" is fall and "B" is rise.
  return [
    ...["-", "A", "B", "C", "D", "S", "SS", "A+", "S-", "S+"].map((text, i) =>
      word(
        `icon/spirit/Juage_${i}`,
        text,
        34,
        /S/.test(text) ? "gold" : /A/.test(text) ? "fall" : i ? "rise" : "paper",
      ),
    ),
    ...range(4, (i) =>
      token(`ui/spirits/skill_logobackground_${i + 1}`, 64, ["#5a8fd8", "#54b078", "#e8604c", "#9a68d8"][i]),
    ),
    ...range(6, (i) =>
      picture(
        `ui/spirits_star/ui_spirits_star_star${i + 1}`,
        52,
        52,
        new Sketch(4)
          .fill(star(26, 28, 22, 10.5, 5), ["#ffd25a", "#ff9a4a", "#f26a8a", "#b080f0", "#6ab8f2", "#ec5850"][i])
          .inside(star(26, 28, 13, 6, 5), "#fff3c8")
          .svg(),
      ),
    ),
    ...range(6, (i) =>
      picture(
        `ui/spirits_star/ui_spirits_star_starbg${i + 1}`,
        52,
        52,
        new Sketch(3).fill(star(26, 28, 22, 10.5, 5), mix("#5b5488", QUALITIES[i], 0.2)).svg(),
      ),
    ),
  ];
}

function incanterBadges(): Picture[] {
  return [
    ...INCANTER_TYPES.flatMap(([text, color], i) => [
      token(`icon/incanter/incanter_type${i + 1}`, 34, color, centred(text, 20, "paper")),
      token(`ui/incanter/ui_incanter_type${i + 1}`, 44, color, centred(text, 27, "paper")),
    ]),
    ...range(6, (i) => panel(`ui/incanter/ui_incanter_typebg${i + 1}`, 100, 100, QUALITIES[i], 48)),
    ...range(5, (i) =>
      picture(
        `ui/incanter/ui_incanter_littlebg${i + 1}`,
        60,
        60,
        `<g transform="translate(30 30)">${centred("一二三四五"[i], 42, "gold")}</g>`,
      ),
    ),
  ];
}

function championshipBadges(): Picture[] {
  // The off tokens ignore the row's colour and palette, so they look alike for all seven grades. A
  // wick picture lights the flames up to and including its index: wick_1 has one lit, wick_3 all
  // three. Flames of 36 centred at 18, 54 and 90 fill the 108 width.
  return [
    ...LANTERNS.flatMap(([color, palette], i) => [
      token(`ui/champtionships/grade_${i + 1}`, 120, color, emblem("asian-lantern", palette, 84)),
      token(`ui/champtionships/grade_${i + 1}_off`, 120, "#5b5488", emblem("asian-lantern", "night", 84)),
    ]),
    token("ui/champtionships/ahead", 120, "#c04a3a", emblem("laurels-trophy", "gold", 88)),
    token("ui/champtionships/behind", 120, "#5b5488", emblem("laurels-trophy", "silver", 88)),
    ...range(3, (lit) =>
      picture(
        `ui/champtionships/wick_${lit + 1}`,
        108,
        40,
        [0, 1, 2]
          .map(
            (i) =>
              `<g transform="translate(${18 + i * 36} 20)">${emblem("candle-flame", i <= lit ? "ember" : "night", 36)}</g>`,
          )
          .join(""),
      ),
    ),
  ];
}

export const badges = (): Picture[] => [
  ...gradeBadges(),
  ...typeBadges(),
  ...spiritBadges(),
  ...incanterBadges(),
  ...championshipBadges(),
];
