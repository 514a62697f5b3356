import type { Unit } from "../unit";

/** The bar follows each blow; the server's record has the last word when the action is over. */
export function wound({ face }: Unit, damage: number): void {
  if (face) face.setHp(Math.min(face.mostPoints, Math.max(0, face.points - damage)), face.mostPoints, true);
}
