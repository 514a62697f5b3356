import { mix } from "./sketch";

const DEEP = "#0a0d2a";
const MOONLIT = "#8c9fe0";
const WHITE = "#e8eeff";
const DEAD = "#1f2249";
const EMBER = "#c8965a";

function moonlit(color: string): string {
  const [r, g, b] = [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));
  // high windows keep a small light
  if (r > 225 && g > 207 && b < 145) return EMBER;
  // lamps, doors and their shine on things
  if (r > 225 && g > 130 && r - b > 70) return DEAD;
  const light = (r * 0.3 + g * 0.5 + b * 0.2) / 255;
  const blue = light > 0.8 ? mix(MOONLIT, WHITE, (light - 0.8) * 5) : mix(DEEP, MOONLIT, light ** 1.6 / 0.7);
  return mix(blue, color, 0.12);
}

/** A drawing after its lamps have gone out: no shine is left, and everything lies in moonlight. */
export const unlit = (svg: string): string =>
  svg.replace(/"url\(#(warm|pool|lamp|sunset)\)"/g, '"none"').replace(/#[0-9a-f]{6}\b/g, moonlit);
