/*
 * Turns bone data and animation tracks into one flat array of matrices, from which the armature
 * places its slots. Resting recomputes each bone; moving recomputes just those the animation
 * lists, so the others keep their last matrix. A child reads its parent's finished matrix from the
 * same array, so parents must come before their children in both lists.
 */
import type { AnimationData, ArmatureData, BoneMotion } from "./armature-data";

/**
 * Scratch shared by all poses: each read overwrites it, so its values are used up before the next
 * one.
 */
const read = new Float32Array(4);
const STILL: Omit<BoneMotion, "bone"> = {};

/** Where the bones of one armature are: a matrix (a, b, c, d, x, y) each, in the armature's coordinates. */
export class Pose {
  readonly matrices: Float32Array;

  constructor(private readonly data: ArmatureData) {
    this.matrices = new Float32Array(data.bones.length * 6);
    this.rest();
  }

  /** As drawn, without an animation. */
  rest(): void {
    for (let i = 0; i < this.data.bones.length; i++) this.place(i, STILL, 0, false);
  }

  move(animation: AnimationData, frame: number, again: boolean): void {
    const { bones } = animation;
    for (let i = 0; i < bones.length; i++) this.place(bones[i].bone, bones[i], frame, again);
  }

  private place(index: number, motion: Omit<BoneMotion, "bone">, frame: number, again: boolean): void {
    const bone = this.data.bones[index];
    const { translate, rotate, scale } = motion;
    let { x, y, rotation, skew, scaleX, scaleY } = bone;
    if (translate) {
      translate.read(frame, again, read);
      x += read[0];
      y += read[1];
    }
    if (rotate) {
      rotate.read(frame, again, read);
      rotation += read[0];
      skew += read[1];
    }
    if (scale) {
      scale.read(frame, again, read);
      scaleX *= read[0];
      scaleY *= read[1];
    }

    const m = this.matrices;
    // A negative parent marks a root, whose matrix needs no parent.
    const p = bone.parent * 6;
    const straight = p < 0 || (bone.inheritRotation && bone.inheritScale);
    if (!straight) {
      // With the parent at 30° and the bone at 10°, a bone without the parent's scale is turned to
      // 40° here, as its axes skip the parent's matrix below. One without the parent's rotation
      // gets -20°, which an evenly scaled parent's matrix brings back to 10°.
      const parentRotation = Math.atan2(m[p + 1], m[p]);
      if (!bone.inheritScale && bone.inheritRotation) rotation += parentRotation;
      if (bone.inheritScale && !bone.inheritRotation) rotation -= parentRotation;
    }
    const cos = Math.cos(rotation);
    const sin = Math.sin(rotation);
    const a = cos * scaleX;
    const b = sin * scaleX;
    // Skew turns the y axis alone; at zero the sine and cosine at hand serve again.
    const c = (skew === 0 ? -sin : -Math.sin(rotation + skew)) * scaleY;
    const d = (skew === 0 ? cos : Math.cos(rotation + skew)) * scaleY;

    const o = index * 6;
    if (p < 0) {
      m[o] = a;
      m[o + 1] = b;
      m[o + 2] = c;
      m[o + 3] = d;
      m[o + 4] = x;
      m[o + 5] = y;
      return;
    }
    const pa = m[p];
    const pb = m[p + 1];
    const pc = m[p + 2];
    const pd = m[p + 3];
    const scales = bone.inheritScale;
    m[o] = scales ? pa * a + pc * b : a;
    m[o + 1] = scales ? pb * a + pd * b : b;
    m[o + 2] = scales ? pa * c + pc * d : c;
    m[o + 3] = scales ? pb * c + pd * d : d;
    // The position follows the whole parent matrix, whatever the bone inherits.
    m[o + 4] = pa * x + pc * y + m[p + 4];
    m[o + 5] = pb * x + pd * y + m[p + 5];
  }
}
