import { Clock, TICK } from "../clock";
import { reportFailure } from "../failure";
import type { Armature } from "./armature";

/** Moves on all armatures that play, displayed or not. */
export class Runner {
  private armatures: Armature[] = [];

  /** Those that play now. */
  get running(): Armature[] {
    return this.armatures.filter(isRunning);
  }

  add(armature: Armature): void {
    if (!this.armatures.includes(armature)) this.armatures.push(armature);
    Clock.onTick(this.tick, this);
  }

  private tick(): void {
    // Those that start now move with the next tick.
    const { armatures } = this;
    const count = armatures.length;
    for (let i = 0; i < count; i++) {
      const { animation } = armatures[i];
      try {
        animation.advance(TICK);
      } catch (error) {
        animation.stop();
        reportFailure(error);
      }
    }
    if (!armatures.every(isRunning)) this.armatures = this.running;
    if (this.armatures.length === 0) Clock.offTick(this.tick, this);
  }
}

function isRunning(armature: Armature): boolean {
  return armature.animation.isPlaying && !armature.destroyed;
}
