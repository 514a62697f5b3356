import type { Point } from "./display-util";

/** One step of `speed` × `factor` from a point towards another. On arrival the result is `to` itself. */
export function CalculateNextPosition<P extends Point>(from: Point, to: P, speed: number, factor: number): Point | P {
  const step = speed * factor;
  const distance = Math.hypot(to.x - from.x, to.y - from.y);
  if (step >= distance) return to;
  const part = step / distance;
  return { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part };
}
