/*
 * Builds the pictures used in a fight: shadow, speech shape, shields, dizzy stars, position
 * tokens, marks and damage digits. Local helpers produce the repeated markup, one list gathers the
 * pictures, and a last pass gives a default group to those that name none.
 */
import { emblem } from "../icons";
import { centred } from "../lettering";
import type { Picture } from "../raster";
import { Sketch, star } from "../sketch";
import { glyph, panel, picture, range, token, word } from "./draw";

export function battle(): Picture[] {
  const at = (name: string) => `battle_ui/battle_${name}`;
  const stars = (color: string) =>
    range(
      3,
      (i) =>
        `<g transform="translate(${30 + i * 32} ${i === 1 ? 30 : 20})">${new Sketch(3).fill(star(0, 0, 14, 6, 5), color).svg()}</g>`,
    ).join("");
  // The gradient id is constant, so an SVG should hold one bubble only. The circle stops 2 units
  // short of the canvas edge: radius 93 at size 190.
  const bubble = (color: string, size: number) =>
    `<defs><radialGradient id="b"><stop offset="0.6" stop-color="${color}" stop-opacity="0.05"/><stop offset="0.9" stop-color="${color}" stop-opacity="0.6"/><stop offset="1" stop-color="#fff" stop-opacity="0.85"/></radialGradient></defs><circle cx="${size / 2}" cy="${size / 2}" r="${size / 2 - 2}" fill="url(#b)"/><path d="M${size * 0.2},${size * 0.36}Q${size * 0.3},${size * 0.16} ${size * 0.5},${size * 0.12}" fill="none" stroke="#fff" stroke-width="${size * 0.035}" stroke-linecap="round" opacity="0.8"/>`;
  // The key serves twice, as part of the path and as the lettering style. Overhang is 6 percent of
  // the size, rounded: 3 for damage at 54, 4 for crit at 74.
  const digits = Object.entries({ damage: 54, crit: 74 }).flatMap(([kind, size]) =>
    [...range(10, String), "-"].map((char) => ({
      ...word(at(`${kind}_${char === "-" ? "minus" : char}`), char, size, kind),
      overhang: Math.round(size * 0.06),
    })),
  );
  // The token number follows the string, not the place: emptyposion3 shows 一 and emptyposion1
  // shows 四.
  const pictures: Picture[] = [
    picture(
      at("shadow"),
      170,
      52,
      `<defs><radialGradient id="s"><stop offset="0" stop-color="#140c2c" stop-opacity="0.6"/><stop offset="1" stop-color="#140c2c" stop-opacity="0"/></radialGradient></defs><ellipse cx="85" cy="26" rx="84" ry="25" fill="url(#s)"/>`,
      { trueColor: true, groups: ["common"] },
    ),
    picture(
      at("dialougebg"),
      190,
      150,
      new Sketch(5)
        .fill(
          "M20,6L170,6Q184,6 184,22L184,104Q184,120 170,120L84,120L64,144L60,120L20,120Q6,120 6,104L6,22Q6,6 20,6Z",
          "#fff6e2",
          0.4,
        )
        .svg(),
    ),
    panel(at("namebg"), 66, 240, "#4b3a86", 20),
    picture(at("dizzyown"), 124, 56, stars("#ffd25a")),
    picture(at("dizzyenemy"), 124, 56, stars("#ffd25a")),
    picture(at("shieldown"), 190, 190, bubble("#7fd0ff", 190), { trueColor: true }),
    picture(at("shieldenemy"), 230, 230, bubble("#7fd0ff", 230), { trueColor: true }),
    token(at("spriteheaddied"), 100, "#4a4468", emblem("tombstone", "silver", 60)),
    picture(at("star"), 20, 20, new Sketch(2).fill(star(10, 11, 8.5, 4, 5), "#ffd25a").svg()),
    // places count from the front, in the middle
    ...[..."四二一三五"].map((place, i) =>
      token(at(`emptyposion${i + 1}`), 100, "#3f3870", `<g opacity="0.7">${centred(place, 50, "paper")}</g>`),
    ),
    glyph(at("leader"), 36, "crown", "gold"),
    glyph(at("mark_atkup"), 36, "sword-brandish", "jade"),
    glyph(at("mark_atkdown"), 36, "sword-break", "ember"),
    glyph(at("mark_defup"), 36, "shield-reflect", "jade"),
    glyph(at("mark_defdown"), 36, "cracked-shield", "ember"),
    glyph(at("mark_dizzyresist"), 36, "third-eye", "sky"),
    glyph(at("mark_hitdebuff"), 36, "archery-target", "ember"),
    ...digits,
  ];
  // Spreading after the default lets the shadow keep its common group. The parameter hides the
  // picture helper inside this callback.
  return pictures.map((picture) => ({ groups: ["ui_battle"], ...picture }));
}
