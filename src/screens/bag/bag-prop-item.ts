import { ItemRenderer, registered, skinned } from "#engine";
import type { TableRow } from "#protocol";
import { ItemType } from "#protocol/requests/bag";
import type { DropDescriptor } from "#rules";

/** What the button of an item does: it leads to where the item belongs, or uses it. Some are only used elsewhere. */
function labelOf({ Type, Aims }: TableRow<"item">): string {
  if (Aims?.[0]) return "前往";
  if (Type === ItemType.Material || Type === ItemType.Ticket) return "";
  return Type === ItemType.PickOne ? "挑选" : "使用";
}

/** A thing with its name, what it is for, and a button to use it: its list hears the tap and reads the row's data. */
@registered("game.ui.bagSystem.BagPropItem")
export class BagPropItem extends skinned(ItemRenderer<DropDescriptor>, "ui_bag_prop_item") {
  get dropData(): DropDescriptor {
    return this.data;
  }

  override dataChanged(): void {
    const { name = "", nameColor, desc = "", param } = this.data;
    this.dropItem.data = this.data;
    this.itemNameTxt.text = name;
    if (nameColor !== undefined) this.itemNameTxt.color = nameColor;
    this.itemDescTxt.text = desc;
    this.useBtn.label = labelOf(param);
    this.useBtn.visible = !!this.useBtn.label;
  }
}
