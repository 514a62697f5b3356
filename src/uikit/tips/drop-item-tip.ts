/*
 * Fills the tip for a reward or bag item from the drop descriptor in `data`.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { type DropDescriptor, DropType } from "#rules/drop";
import * as User from "#rules/player/index";
import { drawThing } from "../item/cell";
import { BaseTip } from "./base-tip";

/** What a reward or a thing in the bag is, and how much of it the player has. */
@registered("game.ui.tips.DropItemTip")
export class DropItemTip extends skinned(BaseTip<DropDescriptor>, "common_item_tips") {
  /**
   * The tip manager reuses one view and calls this after each `SetData`. Every text and colour
   * therefore gets a fallback, or the previous item's would remain.
   */
  override init(): void {
    const { type, id, name, nameColor, desc } = this.data;
    const { dropItem } = this;
    dropItem.touchChildren = false;
    dropItem.itemCountTxt.text = "";
    dropItem.itemPiece.visible = false;
    drawThing(dropItem, this.data);

    // A guild gift has no amount to tell, so label and number vanish together.
    this.ownLable.visible = this.ownCountsTxt.visible = type !== DropType.GuildGift;
    this.ownCountsTxt.text = String(User.getValueByDropType(type, id));
    this.nameTxt.text = name ?? "";
    this.nameTxt.color = nameColor ?? 0xffffff;
    this.descTxt.text = desc ?? "";
  }
}
