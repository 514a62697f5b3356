import type { Group } from "#engine";
import { DragonBones } from "#framework";
import type { User } from "#rules";
import { Dialog } from "#uikit";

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

  /** An animation that ends with the pop-up. */
  protected addBones(group: Group): DragonBones {
    const bones = group.addChild(new DragonBones());
    this.own(() => bones.Release());
    return bones;
  }
}
