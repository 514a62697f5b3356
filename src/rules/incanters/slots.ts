import { CfgHead, type IncanterInfo, MsgHead } from "#protocol";
import { Game } from "#runtime";
import type { SpiritData } from "../spirits/data";
import { getDseSingleSpiritInfoByTid, getSingleSoldierByTid, getSpiritDataByTid, lineup } from "../spirits/data";
import { allIncanterInfoArray, getIncanterArrayBySuit, getIncanterData, type IncanterData } from "./owned";

export const INCANTER_SPIRIT_MAX_NUMBER = 8;

export interface IncanterSlot {
  index: number;
  active: boolean;
  /** The player level that opens it. */
  activeLevel: number;
}

/** The incanters of a spirit by slot. */
export type IncanterSlots = (IncanterData | undefined)[];

export function getIncanterPosDataArray({ data }: SpiritData): IncanterSlot[] {
  const openlevel = Game.ConfigData.getValue(CfgHead.incanter_base, 1)?.openlevel ?? [];
  return Array.from({ length: INCANTER_SPIRIT_MAX_NUMBER }, (_, index) => ({
    index,
    active: index < data.incanterlimit,
    activeLevel: openlevel[index],
  }));
}

/** What the player's own spirit wears: nothing outside the formation. */
export function getSpiritIncanterData(tid: number): IncanterSlots {
  const pos = getDseSingleSpiritInfoByTid(tid) && getSingleSoldierByTid(tid)?.pos;
  return inSlots(pos ? allIncanterInfoArray.filter((incanter) => incanter.pos === pos) : []);
}

/** The same for a spirit of the player who was asked for last. */
export function getOtherSpiritIncanterData(tid: number): IncanterSlots {
  const spirits = Game.GameData.getValue(MsgHead.DseQueryUserInfo)?.spiritlist;
  const spirit = spirits?.find(({ spiritinfo }) => spiritinfo?.tid === tid);
  return inSlots(spirit?.incanterlist.filter(({ oid }) => oid !== "0") ?? []);
}

function inSlots(incanters: readonly IncanterInfo[]): IncanterSlots {
  const slots: IncanterSlots = Array(INCANTER_SPIRIT_MAX_NUMBER).fill(undefined);
  for (const data of incanters) if (data.part in slots) slots[data.part] = { data };
  return slots;
}

/** What a spirit wears, suit by suit. */
export function getSpiritIncanterArray(tid: number, isOther = false): IncanterData[][] {
  const slots = isOther ? getOtherSpiritIncanterData(tid) : getSpiritIncanterData(tid);
  const worn = slots.filter((incanter) => incanter !== undefined);
  return Game.ConfigData.getTableArray(CfgHead.incanter_suit_data)
    .map(({ id }) => getIncanterArrayBySuit(worn, id))
    .filter(({ length }) => length);
}

/** The spirit that wears an incanter. */
export function getSpiritDataByIncanterOid(oid: string): SpiritData | undefined {
  const pos = getIncanterData(oid).data?.pos;
  const wearer = pos ? lineup().findLast((entry) => entry.pos === pos) : undefined;
  return wearer && getSpiritDataByTid(wearer.tid);
}
