import { CfgHead, type IncanterInfo, MsgHead, messageType } from "#protocol";
import { onMessage } from "#runtime";
import { entryById, rowsBy } from "../lookup";
import { getIncanterConfig } from "./config";

/** What the lists of the incanter screens hold. */
export interface IncanterData {
  data: IncanterInfo;
}

/** All incanters that the player has. Positions of the formation wear them; the free ones have position 0. */
export let allIncanterInfoArray: IncanterInfo[] = [];

export function getIncanterDataIncanterInfo(data: IncanterInfo): IncanterData {
  return { data };
}

export function getAllIncanterDataArray(): IncanterData[] {
  return allIncanterInfoArray.map(getIncanterDataIncanterInfo);
}

/** Without `data` for an incanter that the player doesn't have. */
export function getIncanterData(oid: string): Partial<IncanterData> {
  return { data: entryById(allIncanterInfoArray, "oid", oid) };
}

/** An incanter as it would be if the player had it. */
export function getCommonIncanterData(tid: number): IncanterData {
  return { data: messageType("IncanterInfo").create({ tid, level: 1 }) };
}

export function getTypeAllArray(): number[] {
  return [1, 2, 3, 4, 5, 6, 7, 8];
}

export function getSuitRateStr(rate: number): string | undefined {
  return [undefined, "B", "A", "A+", "S"][rate];
}

const configOf = ({ data }: IncanterData) => getIncanterConfig(data.tid).config;

// filters; a value of 0 lets everything through

export function getIncanterArrayByQuality(incanters: readonly IncanterData[], quality = 0): IncanterData[] {
  return incanters.filter((incanter) => !quality || configOf(incanter)?.quality === quality);
}

export function getIncanterArrayByIncanterType(incanters: readonly IncanterData[], type = 0): IncanterData[] {
  return incanters.filter((incanter) => !type || configOf(incanter)?.incanterType === type);
}

export function getIncanterArrayBySuit(incanters: readonly IncanterData[], suit = 0): IncanterData[] {
  return incanters.filter((incanter) => !suit || configOf(incanter)?.suit === suit);
}

export function getIncanterArrayBySuitId(suit: number): IncanterData[] {
  return getAllIncanterDataArray().filter((incanter) => configOf(incanter)?.suit === suit);
}

/** The player's incanters of a suit, those of one kind together. */
export function getSuitIncanterArray(suit: number): IncanterData[][] {
  const owned = getIncanterArrayBySuitId(suit);
  return rowsBy(CfgHead.incanter_data, "suit", suit)
    .map(({ id }) => owned.filter(({ data }) => data.tid === id))
    .filter(({ length }) => length);
}

export function getSortIncanterArray(): IncanterData[] {
  return getAllIncanterDataArray().sort(compareTo);
}

export function getFreeSortIncanterArray(): IncanterData[] {
  return getSortIncanterArray().filter(({ data }) => data.pos === 0);
}

/** Sort orders: a negative result puts the first incanter in front. */
type Order = (a: IncanterData, b: IncanterData) => number;

export const compareUse: Order = (a, b) => Number(b.data.pos > 0) - Number(a.data.pos > 0);
export const compareQuality: Order = (a, b) => (configOf(b)?.quality ?? 0) - (configOf(a)?.quality ?? 0);
export const compareRemould: Order = (a, b) => b.data.remouldlevel - a.data.remouldlevel;
export const compareLevel: Order = (a, b) => b.data.level - a.data.level;
/** Unlike the others lower first. */
export const compareID: Order = (a, b) => (a.data.tid && b.data.tid ? a.data.tid - b.data.tid : 0);
export const compareTo: Order = (a, b) =>
  compareUse(a, b) || compareQuality(a, b) || compareRemould(a, b) || compareLevel(a, b) || compareID(a, b);

onMessage(MsgHead.DseAllIncanterInfo, (_id, { infos }) => {
  allIncanterInfoArray = infos;
});

onMessage(MsgHead.DseUpdateIncanterInfo, (_id, { infos }) => {
  const news = new Map(infos.map((incanter) => [incanter.oid, incanter]));
  // new ones come with the next full list
  for (const [place, { oid }] of allIncanterInfoArray.entries()) {
    const incanter = news.get(oid);
    if (incanter) allIncanterInfoArray[place] = incanter;
  }
});
