import { CfgHead, type EquipmentInfo, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { getBuff } from "../buff";
import { percentText } from "../buff-value";
import { User } from "../player/record";
import { getEquipposByid, getLastQualityByid, getQualityByid } from "./quality";
import { mainValue } from "./sums";

// What a piece of equipment gives, by its levels and with others of its set.

const buffRow = (id: number) => Game.ConfigData.getValue(CfgHead.buff_depict, id);

export const getStatName = (buffId: number): string => buffRow(buffId)?.depict_l ?? "";

/** What refinement adds to the piece's stat, in hundredths of a percent. */
export function jinglian(tid: number, refineLevel: number): number {
  const row = Game.ConfigData.getValue(CfgHead.equip_refining_growth, refineLevel);
  return row?.[`percentage_${getLastQualityByid(tid, refineLevel) - 1}`]?.[getEquipposByid(tid) - 1] ?? 0;
}

/** The same as the player reads it. */
export const getGrowthText = (tid: number, refineLevel: number): string => percentText(jinglian(tid, refineLevel));

/** What a piece gives its wearer at that enhancement, refinement included. */
export function getStrength({ tid, refineLevle }: Pick<EquipmentInfo, "tid" | "refineLevle">, level: number): number {
  const row = Game.ConfigData.getValue(CfgHead.equipment, tid);
  return row ? Math.floor(mainValue(row, level) * (1 + jinglian(tid, refineLevle) / 10000)) : 0;
}

/** "攻击+2%", the bonus of a milestone. */
export function getMilestoneText({ additiveType, additiveValue }: TableRow<"equipment">, place: number, sign = "+") {
  return getStatName(additiveType[place]) + sign + percentText(additiveValue[place]);
}

export const getRefinePoints = (): number => User().currency.refine_point;

/** The price of one refinement, in refine points; nothing is known beyond the last one. */
export function getRefineCost({ tid, refineLevle }: EquipmentInfo): number | undefined {
  return Game.ConfigData.getValue(CfgHead.refining_equipment, refineLevle)?.[`upCost${getQualityByid(tid)}`]?.[0];
}

/** A bonus by the kind of its stat. */
export function getBonusText(buffId: number, value: number, nameIndex = 0): string {
  return getBuff(buffId, buffRow(buffId)?.Type ?? 0, value, nameIndex);
}

/** What belongs to a set, slot by slot. */
export function getSetPieces(setId: number): TableRow<"equipment">[] {
  return Game.ConfigData.getTableArray(CfgHead.equipment).filter(({ equipsets }) => equipsets === setId);
}

/** The lines of a set's bonuses for two, three and four pieces. */
export function getSetBonuses(setId: number): string[][] {
  const row = Game.ConfigData.getValue(CfgHead.equip_suit_attribute, setId);
  if (!row) return [];
  return ([0, 1, 2] as const).map((tier) => {
    const pairs = row[`setseffect${tier}`];
    return row[`effecttg${tier}`].map((name, i) => getBonusText(pairs[2 * i], pairs[2 * i + 1], name));
  });
}
