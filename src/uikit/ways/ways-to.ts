import { classByName } from "#engine";
import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";

/** A thing whose ways are shown: drop type, id and, if the player needs some, how many. */
export type Wanted = [type: number, id: number, needed?: number];

/** Stands for equipment of every kind. */
export const ALL_EQUIPMENT: Wanted = [1000, 0];

/** The columns `GetWays_…` in the order in which they are shown; one of them names single stages. */
const ORDER = [9, 1, 2, 3, 4, 5, 6, 7, 8, 10, 11, 12, 13, 14, 15, 16];
const STAGES = 8;

/** How a thing is introduced where its ways are shown. */
export function wayRow(type: number, id: number): TableRow<"general_get"> | undefined {
  return Game.ConfigData.getTableArray(CfgHead.general_get).findLast((row) => row.type === type && row.item === id);
}

/** Where a thing comes from: features that are there by now, and ids of stages that drop it. */
export function waysTo(type: number, id: number): (TableRow<"general_ways"> | number)[] {
  const row = wayRow(type, id);
  if (!row) return [];
  return ORDER.flatMap((column): (TableRow<"general_ways"> | number)[] => {
    if (column === STAGES) return row.GetWays_8.filter((stage) => stage !== -1);
    const leads = row[`GetWays_${column}` as "GetWays_1"] !== -1;
    const way = leads ? Game.ConfigData.getValue(CfgHead.general_ways, column) : undefined;
    return way && classByName(way.Panel[0]) ? [way] : [];
  });
}
