import { ItemRenderer, registered, skinned } from "#engine";
import type { EquipEntry } from "#rules";
import { text } from "#runtime";
import { showEquip } from "#uikit";

/** An owned piece of equipment, with the way to where it is worn. */
@registered("game.ui.bagSystem.EquipItem")
export class EquipItem extends skinned(ItemRenderer<EquipEntry>, "ui_equip_warehouse_1") {
  override dataChanged(): void {
    showEquip(this, this.data);
    this.equipBtn.label = text(this.data.pos ? "equip.look" : "equip.wear");
  }
}
