import { DragonBones } from "#framework";

/** The light on a chapter's map. It stands at one scene at a time. */
export class SceneLight extends DragonBones {
  private next: (() => void) | undefined;

  constructor() {
    super();
    this.touchEnabled = this.touchChildren = false;
    this.addLoopCompleteEvent(() => {
      const { next } = this;
      this.next = undefined;
      next?.();
    });
  }

  /** Once, and then what follows; without a follower it goes on. */
  run(animation: string, next?: () => void): void {
    this.next = next;
    this.play(animation, next ? 1 : 0);
  }
}
