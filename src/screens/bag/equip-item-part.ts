/*
 * Lists the player's equipment in sorted order and draws it again whenever one of four equipment
 * messages comes. The button of a row opens the worn piece where it is worn, or the line-up for a
 * piece nobody wears.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { MsgHead } from "#protocol";
import { Equip, type EquipEntry } from "#rules";
import { openPanel } from "#runtime";
import { TabPage, toggle } from "#uikit";
import { EquipItem } from "./equip-item";

/** Of the spirits' panel: the equipment of the player's own line-up. */
const EQUIPMENT = 12;

/** Every piece of equipment that the player has. */
@registered("game.ui.bagSystem.EquipItemPart")
export class EquipItemPart extends skinned(TabPage, "ui_bag_prop_item_part") {
  override OnLoad(): void {
    super.OnLoad();
    // The skin is shared with the item pages, so their notice for an empty list is hidden here;
    // `draw` handles the one for equipment.
    toggle(this.noItemGroup, false);
    this.scroller.scrollV = 0;
    this.listRows(this.list, EquipItem, { equipBtn: this.show });
    this.drawOn(
      this.draw,
      MsgHead.DseAllEquipmentInfo,
      MsgHead.DseEquipmentGearUp,
      MsgHead.DseEquipmentRefine,
      MsgHead.DseUpdateEquipmentInfo,
    );
  }

  private draw(): void {
    const pieces = Equip.getEquipSorton(Equip.EquipArr);
    this.list.items = pieces;
    toggle(this.noEquipGroup, pieces.length === 0);
  }

  private show({ pos, equipPos }: EquipEntry): void {
    // A `pos` of 0 means that the piece isn't worn.
    if (pos) Equip.openPanelEquip(equipPos, pos);
    else openPanel("game.ui.spiritsSystem.SpiritsMain", { panelType: [EQUIPMENT] });
  }
}
