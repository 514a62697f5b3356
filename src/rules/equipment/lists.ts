/*
 * Turns equipment records into what the lists show: config row, name with refine level, shown
 * quality and the picture paths that follow from it. getEquipData builds one such view, and the
 * array builders reuse it, while getEquipSorton makes flat entries of its own. A view keeps the
 * name and quality of the moment it was built, but its `data` is the passed record itself, so it
 * has to be built again after a refinement.
 */
import type { TextRun } from "#engine";
import { HTMLParser, Strings } from "#framework";
import { CfgHead, type EquipmentInfo, type EquipPos, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { getSpiritNameColor } from "../quality-color";
import { EquipArr, getNowearEquip } from "./owned";
import { getEquipposByid, getLastQualityByid } from "./quality";

/** How a piece is shown. */
export interface EquipData {
  data: EquipmentInfo;
  equipment: TableRow<"equipment">;
  /** With its refine level. */
  name: string;
  nameTextFlow: TextRun[] | null;
  quality: number;
  iconImgUrl: string;
  itemframeUrl: string;
  /** The picture behind it. */
  reproduction: string;
}

/** A line of the lists to choose from. */
export interface EquipEntry {
  tid: number;
  oid: string;
  quality: number;
  pos: number;
  refineLevle: number;
  enhanceLevel: number;
  equipPos: EquipPos;
  prop_value: number;
}

/**
 * A tid without a config row still gives a view: the name is then at most the "+3" part, and the
 * quality is 0.
 */
export function getEquipData(data: EquipmentInfo): EquipData {
  const equipment = Game.ConfigData.getValue(CfgHead.equipment, data.tid) ?? ({ Name_l: "" } as TableRow<"equipment">);
  const name = equipment.Name_l + (data.refineLevle ? `+${data.refineLevle}` : "");
  const quality = getLastQualityByid(data.tid, data.refineLevle);
  return {
    data,
    equipment,
    name,
    nameTextFlow: HTMLParser.parse(Strings.getColorHtmlStr(name, getSpiritNameColor(quality))),
    quality,
    iconImgUrl: `assets/icon/equip/${equipment.icon}.png`,
    itemframeUrl: `assets/frames/item_frame_${quality}.png`,
    reproduction: `assets/frames/item_${quality}.png`,
  };
}

export function getEquipDataArray(pieces: readonly EquipmentInfo[]): EquipData[] {
  return pieces.map(getEquipData);
}

/** What somebody wears first, then the better ones. */
export function getEquipSorton(pieces: readonly EquipmentInfo[]): EquipEntry[] {
  const entries = pieces.map(({ tid, oid, pos, refineLevle, enhanceLevel, prop_value }) => ({
    ...{ tid, oid, pos, refineLevle, enhanceLevel, prop_value },
    quality: getLastQualityByid(tid, refineLevle),
    equipPos: getEquipposByid(tid),
  }));
  // Being worn is only a flag here, so positions 1 and 4 rank alike. The sort runs on the new
  // array and leaves `pieces` in its order.
  return entries.sort((a, b) => Number(b.pos > 0) - Number(a.pos > 0) || b.quality - a.quality || b.tid - a.tid);
}

/** The free pieces, best first. */
export function getSortFreeEquipList(): EquipData[] {
  return getEquipDataArray(getNowearEquip(EquipArr)).sort(compareTo);
}

/** Sort orders: a negative result puts the first piece in front. */
type Order = (a: EquipData, b: EquipData) => number;

export const compareRefineLevle: Order = (a, b) => b.data.refineLevle - a.data.refineLevle;
/** By the quality that they were made with. */
export const compareQuality: Order = (a, b) => b.equipment.Quality - a.equipment.Quality;
export const compareEnhanceLevel: Order = (a, b) => b.data.enhanceLevel - a.data.enhanceLevel;
/**
 * A later order counts only when the earlier ones give 0: a +6 of quality 3 stands before a +5 of
 * quality 5.
 */
export const compareTo: Order = (a, b) => compareRefineLevle(a, b) || compareQuality(a, b) || compareEnhanceLevel(a, b);
