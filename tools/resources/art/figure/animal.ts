/*
 * Holds what the animals share: the joints of a four-legged body, and functions that draw eyes and
 * blushing cheeks. Both functions draw into the sketch they are given and return that same sketch.
 * Since the face looks to the right, the eye and the cheek on that side come out a little smaller.
 */
import type { Mien } from "../cast";
import { ellipse, INK, mix, type Sketch } from "../sketch";
import type { Figure } from "./figure";

/** Of an animal on four legs that looks to the right. */
export const JOINTS: Figure["joints"] = {
  root: [0, 0],
  hips: [-16, -58],
  torso: [-16, -60],
  head: [30, -106],
  locks: [0, -110],
  back: [-16, -96],
  tail: [-56, -70],
  skirt: [-16, -60],
  nearArm: [22, -56],
  nearHand: [22, -30],
  farArm: [44, -58],
  farHand: [44, -32],
  weapon: [44, -10],
  nearLeg: [-46, -54],
  farLeg: [-24, -56],
};

/** Big lively eyes, drawn around the middle of a face that looks to the right, unless it hurts. */
export function eyes(
  sketch: Sketch,
  left: number,
  right: number,
  y: number,
  size: number,
  iris = INK,
  mien?: Mien["mien"],
): Sketch {
  for (const x of [left, right]) {
    // The right eye is told by its coordinate, so left and right must differ, or both would be
    // drawn small.
    const r = x === right ? size * 0.88 : size;
    if (mien === "hurt") {
      // Points away from the nose, so that the two strokes mirror each other and both squeeze
      // towards the middle.
      const out = x === right ? r : -r;
      sketch.line(`M${x + out},${y - r}L${x - out * 0.8},${y + r * 0.1}L${x + out},${y + r}`, INK, size * 0.42);
      continue;
    }
    // Painted from the back: dark rim, iris, its brighter lower part, pupil, then two highlights.
    // All offsets scale with r.
    sketch.raw(
      `<path d="${ellipse(x, y, r, r * 1.25)}" fill="${INK}"/><path d="${ellipse(x + r * 0.06, y + r * 0.14, r * 0.82, r * 0.98)}" fill="${mix(iris, INK, 0.45)}"/>` +
        `<path d="${ellipse(x + r * 0.08, y + r * 0.56, r * 0.66, r * 0.52)}" fill="${iris}"/><path d="${ellipse(x + r * 0.1, y + r * 0.84, r * 0.4, r * 0.2)}" fill="${mix(iris, "#ffffff", 0.6)}"/><path d="${ellipse(x + r * 0.08, y, r * 0.36, r * 0.5)}" fill="${INK}"/>` +
        `<path d="${ellipse(x + r * 0.28, y - r * 0.5, r * 0.36)}" fill="#fff"/><path d="${ellipse(x - r * 0.38, y + r * 0.4, r * 0.17)}" fill="#fff"/>`,
    );
  }
  return sketch;
}

export function blush(sketch: Sketch, left: number, right: number, y: number): Sketch {
  return sketch.raw(`<path d="${ellipse(left, y, 9, 5)}${ellipse(right, y, 8, 5)}" fill="#f0656a" opacity="0.45"/>`);
}
