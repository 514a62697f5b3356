import type { Group } from "#engine";
import { DragonBones } from "#framework";
import type { User } from "#rules";
import { Dialog } from "#uikit";

const CELEBRATION = "ui_effect_congratulations";

/** Celebrates that the player has risen. Who notices it sets `cacheUser` and clears `isShow`. */
export abstract class RisePopup extends Dialog {
  /** The player before the rise. */
  cacheUser: User.CachedUser | undefined;
  /** False while a rise waits to be shown. */
  isShow = true;

  show(): void {
    if (!this.isShow) this.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    this.isShow = true;
  }

  /** Plays one motion of the celebration and stays in the other. */
  protected celebrate(group: Group, first: string, then: string): void {
    const word = this.addBones(group);
    word.addLoopCompleteEvent(() => {
      if (word.animationName === first) word.play(then, 0);
    });
    word.Load(CELEBRATION, 1, () => word.play(first, 1));
  }

  /** An animation that ends with the pop-up. */
  protected addBones(group: Group): DragonBones {
    const bones = group.addChild(new DragonBones());
    this.own(() => bones.Release());
    return bones;
  }
}
