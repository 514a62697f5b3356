/*
 * Draws the pictures of the town's events, its guessing game and the game with the moles. Nearly
 * everything is a ready icon in a palette; the moles are composed by mole(), which varies one body
 * by kind and mood. The list asks for each kind twice, awake and dizzy, under matching names.
 */
import type { Picture } from "../raster";
import { ellipse, INK, Sketch } from "../sketch";
import { glyph, picture } from "./draw";

/**
 * The kind must be 0, 1 or 2, in the order of the names in the list below, since it picks the fur
 * directly.
 */
function mole(kind: number, dizzy: boolean): string {
  const fur = ["#9a6a4a", "#f0b84a", "#4a4468"][kind];
  // The ears come first so that the head covers their lower halves; snout, nose and mouth then go
  // on top.
  const sketch = new Sketch(5)
    .fill(`${ellipse(34, 40, 14)}${ellipse(96, 40, 14)}`, fur)
    .fill("M20,128Q14,26 65,24Q116,26 110,128Z", fur)
    .inside(ellipse(65, 92, 28, 22), "#ffe2c4")
    .raw(`<path d="${ellipse(65, 76, 8, 6)}" fill="${INK}"/>`)
    .line("M65,84Q56,98 48,92M65,84Q74,98 82,92", INK, 3);
  // Two crosses replace the eyes. They sit around (47, 61) and (83, 61), where the open eyes would
  // be.
  if (dizzy) sketch.line("M40,54L54,68M54,54L40,68M76,54L90,68M90,54L76,68", INK, 5);
  else
    sketch.raw(
      `<path d="${ellipse(47, 61, 6, 8)}${ellipse(83, 61, 6, 8)}" fill="${INK}"/><circle cx="49" cy="58" r="2.4" fill="#fff"/><circle cx="85" cy="58" r="2.4" fill="#fff"/>`,
    );
  // The third kind gets an orange cord rising from the top of its head, like a fuse.
  if (kind === 2) sketch.cord("M65,24Q70,8 86,10", "#f2704a", 5);
  return sketch.svg();
}

/** The walk around the town, and the games on its way. */
export const town = (): Picture[] => [
  glyph("ui/town_guess/rock", 150, "rock", "bronze"),
  glyph("ui/town_guess/cloth", 150, "paper", "paper"),
  glyph("ui/town_guess/scissors", 150, "scissors", "silver"),
  glyph("ui/town/event_explore", 80, "magnifying-glass", "gold"),
  glyph("ui/town/event_blow", 80, "wind-slap", "jade"),
  glyph("ui/town/event_gift", 80, "present", "ember"),
  glyph("ui/town/event_talk", 80, "talk", "sky"),
  glyph("ui/town/event_fight", 80, "crossed-swords", "ember"),
  glyph("ui/town/event_food", 80, "bowl-of-rice", "paper"),
  glyph("ui/town/event_luck", 80, "clover", "jade"),
  ...["mole", "gold_mole", "bomb"].flatMap((name, i) => [
    picture(`ui/landmice/${name}`, 130, 130, mole(i, false)),
    picture(`ui/landmice/${name}_dizzy`, 130, 130, mole(i, true)),
  ]),
  glyph("ui/landmice/mole_box", 130, "locked-chest", "gold"),
  glyph("ui/landmice/mole_box_open", 130, "open-treasure-chest", "gold"),
];
