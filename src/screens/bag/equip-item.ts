import { ItemRenderer, registered, skinned } from "#engine";
import { Equip, type EquipEntry } from "#rules";
import { text } from "#runtime";
import { EquipIcon } from "#uikit";

/** An owned piece of equipment with what it gives, and whoever wears it. */
@registered("game.ui.bagSystem.EquipItem")
export class EquipItem extends skinned(ItemRenderer<EquipEntry>, "ui_equip_warehouse_1") {
  override dataChanged(): void {
    const { tid, oid, pos, refineLevle, equipPos, prop_value } = this.data;
    const piece = Equip.EquipArr.find((owned) => owned.oid === oid);
    if (!piece) return;
    const data = Equip.getEquipData(piece);
    const stat = Equip.getStatName(data.equipment.upgradeType);
    const wearer = Equip.getWearer(pos);

    EquipIcon.refreshData(this.equipIcon, data, true);
    this.equipIcon.thisComponent.labelMessage68.visible = refineLevle > 0;
    this.itemDescTxt0.text = data.equipment.Name_l;
    this.equip_label.source = `assets/ui/equip/ui_equip_buwei${equipPos}.png`;
    this.itemDescTxt.text = `${stat}：${prop_value}`;
    this.itemDescTxt3.text = `${stat}：${Equip.getGrowthText(tid, refineLevle)}`;
    this.itemDescTxt3.visible = refineLevle > 0;
    this.combination.visible = !!wearer;
    if (wearer) this.itemDescTxt1.runs = [{ text: text("equip.equipInsede") }, wearer];
  }
}
