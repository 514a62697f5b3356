import { Color } from "#framework";

const { q_white, q_green, q_blue, q_purple, q_orange, q_red, black } = Color.ColorKeywords;
const colors = [undefined, q_white, q_green, q_blue, q_purple, q_orange, q_red];

/** The colour of names of that quality, 1 to 6. */
export function getPropNameColor(quality: number): number | undefined {
  return colors[quality];
}

/** As for things, but spirits without a proper quality are black. */
export function getSpiritNameColor(quality: number): number {
  return colors[quality] ?? black;
}
