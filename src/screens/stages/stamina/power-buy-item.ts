import { ItemRenderer, registered, skinned } from "#engine";
import type { DropDescriptor } from "#rules";

const INK = 0x3b2c52;

/** Something to eat or drink that restores vitality, and how much of it there is. */
@registered("game.ui.powerBuy.PowerBuyItem")
export class PowerBuyItem extends skinned(ItemRenderer<DropDescriptor>, "ui_power_buy_item") {
  override dataChanged(): void {
    const { name, nameColor, desc, count } = this.data;
    this.dropItem.data = this.data;
    this.itemNameTxt.text = name ?? "";
    this.itemNameTxt.color = nameColor ?? INK;
    this.itemDescTxt.text = desc ?? "";
    this.useBtn.enabled = count !== 0;
  }
}
