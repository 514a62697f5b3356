import { TICK } from "../clock";
import { Ease } from "../motion/ease";

/** px per ms under which a motion counts as ended. */
const SLOW = 0.02;
const RETURN_MS = 300;

interface Glide {
  from: number;
  to: number;
  ms: number;
  passed: number;
}

/** Position and motion of a scroller along one axis. */
export class ScrollAxis {
  position = 0;
  max = 0;
  /** px per ms */
  private speed = 0;
  private glide: Glide | null = null;

  get moving(): boolean {
    return this.speed !== 0 || this.glide !== null;
  }

  /** How far the position lies beyond the edge; 0 inside. */
  private get beyond(): number {
    return this.position < 0 ? this.position : Math.max(0, this.position - this.max);
  }

  /** Where it will stand when the motion has ended, as far as code began it. */
  get goal(): number {
    return this.glide?.to ?? this.position;
  }

  /** The nearest position that is no further beyond an edge than `overscroll`. */
  within(position: number, overscroll = 0): number {
    return Math.min(Math.max(position, -overscroll), this.max + overscroll);
  }

  clamp(): void {
    this.position -= this.beyond;
  }

  stop(): void {
    this.speed = 0;
    this.glide = null;
  }

  glideTo(to: number, ms: number): void {
    this.speed = 0;
    this.glide = { from: this.position, to, ms, passed: 0 };
  }

  /** Follows the finger, half as fast beyond the edge. */
  follow(distance: number, bounces: boolean): void {
    this.position += this.beyond !== 0 ? distance / 2 : distance;
    if (!bounces) this.clamp();
  }

  throw(speed: number): void {
    this.speed = Math.abs(speed) < SLOW ? 0 : speed;
    if (this.speed === 0) this.rest();
  }

  /** One tick. `keep` is the share of the speed that is left after a millisecond. */
  step(keep: number, bounces: boolean): void {
    if (this.glide) this.stepGlide(this.glide);
    if (this.speed === 0) return;
    this.speed *= this.beyond !== 0 ? 0.7 : keep ** TICK;
    this.position += this.speed * TICK;
    if (!bounces && this.beyond !== 0) {
      this.clamp();
      this.speed = 0;
    } else if (Math.abs(this.speed) < (this.beyond !== 0 ? 0.3 : SLOW)) {
      this.speed = 0;
      this.rest();
    }
  }

  private stepGlide(glide: Glide): void {
    glide.passed += TICK;
    const way = Ease.cubicOut(Math.min(1, glide.passed / glide.ms));
    this.position = glide.from + (glide.to - glide.from) * way;
    if (glide.passed < glide.ms) return;
    this.position = glide.to;
    this.glide = null;
  }

  private rest(): void {
    if (this.beyond !== 0) this.glideTo(this.position - this.beyond, RETURN_MS);
  }
}
