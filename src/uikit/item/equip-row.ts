/*
 * Fills one row of an equipment list from an entry, which carries the values to print, and from
 * the owned piece with the same `oid`, which supplies the icon, the name and the kind of stat. The
 * icon is left to `EquipIcon.refreshData`; the rest is written here.
 */
import type { SkinParts } from "#engine/skin/format";
import * as Equip from "#rules/equipment/index";
import type { EquipEntry } from "#rules/equipment/lists";
import { getSpiritNameColor } from "#rules/quality-color";
import { text } from "#runtime";
import { EquipIcon } from "./equip-icon";

/** Fills the piece `equip_row`: an owned piece of equipment with what it gives, and whoever wears it. */
export function showEquip(row: SkinParts["equip_row"], entry: EquipEntry, tips = true): void {
  const { tid, oid, pos, quality, refineLevle, equipPos, prop_value } = entry;
  const piece = Equip.EquipArr.find((owned) => owned.oid === oid);
  // An entry whose piece is no longer owned leaves the row exactly as it was.
  if (!piece) return;
  const data = Equip.getEquipData(piece);
  const stat = Equip.getStatName(data.equipment.upgradeType);
  const wearer = Equip.getWearer(pos);

  EquipIcon.refreshData(row.itemComp, data, tips);
  row.itemComp.thisComponent.labelMessage68.visible = refineLevle > 0;
  row.itemDescTxt0.text = data.equipment.Name_l;
  row.itemDescTxt0.color = getSpiritNameColor(quality);
  row.equip_label.source = `assets/ui/equip/ui_equip_buwei${equipPos}.png`;
  row.itemDescTxt.text = `${stat}：${prop_value}`;
  row.itemDescTxt3.text = `${stat}：${Equip.getGrowthText(tid, refineLevle)}`;
  // Growth comes from refining, so at level 0 its line is hidden.
  row.itemDescTxt3.visible = refineLevle > 0;
  row.combination.visible = !!wearer;
  if (wearer) row.itemDescTxt1.runs = [{ text: text("equip.equipInsede") }, wearer];
}
