import type { Unit } from "../unit";

/** The bar follows each blow; the server's record has the last word when the action is over. */
export function wound(unit: Unit, damage: number): void {
  const { points, mostPoints } = unit.face ?? { points: 0, mostPoints: 0 };
  unit.setHp(Math.min(mostPoints, Math.max(0, points - damage)), mostPoints);
}
