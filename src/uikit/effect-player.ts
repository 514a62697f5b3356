import type { Group } from "#engine";
import { DragonBones } from "#framework";

export interface EffectPlayerOwner {
  own(end: () => void, key?: unknown): unknown;
}

/**
 * An animation in a group of a panel, which ends with the panel. A clip may be asked for while the files are still on
 * their way; the next one takes its place, and then nobody hears of its end.
 */
export class EffectPlayer extends DragonBones {
  private wanted: [name: string, times: number] | null = null;
  private ended: (() => void) | undefined;

  constructor(panel: EffectPlayerOwner, place: Group, name: string, ready?: (effect: EffectPlayer) => void) {
    super();
    this.touchEnabled = this.touchChildren = false;
    place.addChild(this);
    panel.own(() => this.Release(), this);
    this.addLoopCompleteEvent(() => {
      const { ended } = this;
      this.ended = undefined;
      ended?.();
    });
    this.Load(name, 1, () => {
      ready?.(this);
      if (this.wanted) this.play(...this.wanted);
    });
  }

  playOnce(clip: string, ended?: () => void): void {
    this.start(clip, 1, ended);
  }

  playLoop(clip: string): void {
    this.start(clip, 0);
  }

  private start(clip: string, times: number, ended?: () => void): void {
    this.wanted = [clip, times];
    this.ended = ended;
    this.play(clip, times);
  }
}
