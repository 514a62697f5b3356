import { ItemRenderer, registered, skinned } from "#engine";
import type { DropDescriptor } from "#rules";

/** A thing with its name, what it is for, and a button to use it: its list hears the tap and reads the row's data. */
@registered("game.ui.bagSystem.BagPropItem")
export class BagPropItem extends skinned(ItemRenderer<DropDescriptor>, "ui_bag_prop_item") {
  get dropData(): DropDescriptor {
    return this.data;
  }

  override dataChanged(): void {
    const { name = "", nameColor, desc = "" } = this.data;
    this.dropItem.data = this.data;
    this.itemNameTxt.text = name;
    if (nameColor !== undefined) this.itemNameTxt.color = nameColor;
    this.itemDescTxt.text = desc;
  }
}
