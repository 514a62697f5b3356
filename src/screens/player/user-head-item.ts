import { ItemRenderer, registered, skinned } from "#engine";
import { DragonBones } from "#framework";
import type { User } from "#rules";

/** A head or a frame to choose. A locked frame can be asked for its condition, a locked head can't. */
@registered("game.ui.user.UserHeadItem")
export class UserHeadItem extends skinned(ItemRenderer<User.HeadData | User.HeadFrameData>, "ui_user_head_item") {
  override dataChanged(): void {
    const { headUrl, isActive = false, config } = this.data;
    const effects = config && "effects" in config ? config.effects : undefined;
    this.imgHead.source = headUrl ?? null;
    this.grey = !isActive;
    this.touchEnabled = isActive || effects !== undefined;
    for (const player of this.dbGroup.removeChildren()) (player as DragonBones).Release();
    if (!effects) return;
    const player = this.dbGroup.addChild(new DragonBones());
    player.Load(effects, 1, () => player.play("normal", 0));
  }
}
