import { ItemRenderer, skinned } from "#engine";
import { Color } from "#framework";
import { CfgHead } from "#protocol";
import type { EquipEntry } from "#rules";
import { Game } from "#runtime";
import { setGlow, showEquip } from "#uikit";

const { q_green, q_red } = Color.ColorKeywords;

export interface EquipChoice {
  /** Nothing in the last row, which leads to where there are more. */
  entry?: EquipEntry;
  /** What the piece gives more than the one that is worn now, once it is enhanced as far. */
  difference: number;
}

/** A piece that can be put on. */
export class EquipChoiceItem extends skinned(ItemRenderer<EquipChoice>, "ui_equip_warehouse") {
  override dataChanged(): void {
    const { entry, difference } = this.data;
    this.state = entry ? "piece" : "more";
    if (!entry) return;
    showEquip(this, entry);
    const { equipsets = 0 } = Game.ConfigData.getValue(CfgHead.equipment, entry.tid) ?? {};
    setGlow(this.itemComp.thisComponent, equipsets > 0);
    this.differenceTxt.text = difference ? `${difference > 0 ? "▲" : "▼"}${Math.abs(difference)}` : "";
    this.differenceTxt.color = difference > 0 ? q_green : q_red;
  }
}
