import { SQUARES } from "#protocol/requests/games";

interface Place {
  x: number;
  y: number;
}

/** The way somebody looks who goes from one place to another: top or bottom, left or right. */
export function facing(from: Place, to: Place): "tr" | "bl" | "tl" | "br" {
  if (to.x > from.x && from.y > to.y) return "tr";
  if (from.x > to.x && to.y > from.y) return "bl";
  if (from.y > to.y && from.x > to.x) return "tl";
  return "br";
}

/** The squares that a throw leads over. None goes past the first one: there a new lap begins. */
export function squaresAhead(place: number, steps: number): number[] {
  const way: number[] = [];
  for (let i = 1; i <= steps; i++) {
    const next = (place + i) % SQUARES;
    way.push(next);
    if (next === 0) break;
  }
  return way;
}
