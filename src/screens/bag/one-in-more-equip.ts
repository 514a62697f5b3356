/*
 * Shows a box of equipment as rows to choose from, or only to look at when it is a tip. The base
 * panel handles choice, amount and sending; this one sets the height, title and closing button and
 * supplies the rows.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { Drop, type DropDescriptor, DropType } from "#rules";
import { Game } from "#runtime";
import { registerItemTip } from "#uikit";
import { PickOne } from "./pick-one";

class ThingChoice extends skinned(ItemRenderer<DropDescriptor>, "ui_one_in_more_itemunit") {
  override dataChanged(): void {
    const { name = "", nameColor } = this.data;
    // The picture gives no tip of its own; `checkBtn` gets it below, so looking and choosing stay
    // apart.
    this.item.isTip = false;
    this.item.data = this.data;
    this.itemName.text = name;
    if (nameColor !== undefined) this.itemName.color = nameColor;
    registerItemTip(this.checkBtn, this.data);
  }
}

const HEIGHT = 600;
const CONTROLS = 110;

/** A box with equipment to choose from. */
@registered("game.ui.oneInMore.OneInMoreEquip")
export class OneInMoreEquip extends skinned(PickOne, "ui_one_in_more_item") {
  protected override get layer() {
    return Game.Layer.AlertUilayout;
  }

  override OnLoad(): void {
    // A tip has no controls and is lower by their height: 600 - 110 = 490.
    this.height = this.isTips ? HEIGHT - CONTROLS : HEIGHT;
    super.OnLoad();
    this.title.text = Drop.getDropItem(DropType.Item, this.boxId).name ?? "";
    this.confirmBtn0.visible = this.isTips;
    this.onTap(this.confirmBtn0, this.Release);
    this.itemS.scrollV = 0;
    // a tap there only explains the thing
    this.showChoices(this, ThingChoice, { checkBtn: () => {} });
  }
}
