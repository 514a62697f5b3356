import { ItemRenderer, registered, skinned } from "#engine";
import type { DropDescriptor } from "#rules";

const INK = 0x3b2c52;

/** Something that restores action power: used when there is one, bought when there is none. */
@registered("game.ui.powerBuy.LinePowerBuyItem")
export class LinePowerBuyItem extends skinned(ItemRenderer<DropDescriptor>, "ui_line_power_buy_itme") {
  override dataChanged(): void {
    const { name, nameColor, desc, count } = this.data;
    this.state = count ? "owned" : "none";
    this.dropItem.data = this.data;
    this.itemNameTxt.text = name ?? "";
    this.itemNameTxt.color = nameColor ?? INK;
    this.itemDescTxt.text = desc ?? "";
  }
}
