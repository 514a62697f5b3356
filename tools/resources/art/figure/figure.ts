import type { Sketch } from "../sketch";

export type BoneName =
  | "root"
  | "hips"
  | "torso"
  | "head"
  | "locks"
  | "back"
  | "tail"
  | "skirt"
  | "nearArm"
  | "nearHand"
  | "farArm"
  | "farHand"
  | "weapon"
  | "nearLeg"
  | "farLeg";

export const PARENTS: Record<BoneName, BoneName | null> = {
  root: null,
  hips: "root",
  torso: "hips",
  head: "torso",
  locks: "head",
  back: "torso",
  tail: "hips",
  skirt: "hips",
  nearArm: "torso",
  nearHand: "nearArm",
  farArm: "torso",
  farHand: "farArm",
  weapon: "farHand",
  nearLeg: "hips",
  farLeg: "hips",
};

/**
 * A figure stands at (0, 0), looks to the right and is about 280 high.
 * Parts are listed from the back to the front and drawn in the figure's own coordinates.
 */
export interface Figure {
  joints: Record<BoneName, [number, number]>;
  parts: { bone: BoneName; sketch: Sketch }[];
  /** Middle and radius of the face, for head icons. */
  face: [number, number, number];
}
