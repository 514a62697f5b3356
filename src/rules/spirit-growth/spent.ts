/*
 * Works out from a spirit's present state what its growth has cost, by walking the config tables
 * up to the stage, star or reform it has reached. No record of payments is read. Costs become bag
 * entries, are merged per spirit and then scaled by `ratio`, so two spirits yield separate entries
 * even for the same item.
 */
import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { type BagEntry, getDebrisAmount } from "../bag";
import { getItem } from "../drop";
import { Currency, DropType } from "../drop-type";
import type { SpiritData } from "../spirits/data";
import { convertDebris, getSpiritExpItemArray, removalItemArray, saleItemArray } from "../things";
import { trackKey } from "./tracks";

// What was spent on spirits, or a share of it: that comes back when they are taken apart or made new.

/** Level caps by reform step. */
export const ReformedLevelMaxs = [50, 55, 60, 65, 70, 72, 75, 80, 85, 90, 95];

/** The experience spent on levels. */
export function getSpiritTotalExp({ data }: SpiritData): number {
  let sum = 0;
  for (let step = 0; step <= data.reformed; step++) {
    // Steps already left count up to their full cap, the current one only up to the spirit's
    // level.
    const cap = step === data.reformed ? Math.min(data.level, ReformedLevelMaxs[step]) : ReformedLevelMaxs[step];
    // A row holds the price of leaving its level, so the level reached is not counted: level 3
    // costs rows 1 and 2.
    for (let level = 1; level < cap; level++) {
      sum += Game.ConfigData.getValue(CfgHead.spirits_exp, 1000 * step + level)?.Exp ?? 0;
    }
  }
  return sum;
}

/** The cost of all breakthroughs and advances. */
export function getSpiritsBackItemArray(spirits: readonly SpiritData[], ratio = 1): BagEntry[] {
  const steps = Game.ConfigData.getTableArray(CfgHead.break_rate);
  return spirits.flatMap(({ data }) => {
    const reached = trackKey(data.upgraded, data.breakthrough);
    // A row likewise holds the price of the step that leaves it, hence `<`: at 1010 the rows 1000
    // to 1002 count, 1010 itself doesn't.
    const costs = steps.filter(({ id }) => id < reached).flatMap((step) => costsOf(step, data.tid));
    return saleItemArray(removalItemArray(costs), ratio);
  });
}
export { getSpiritsBackItemArray as getSpiritsUpgradedItemArray };

function costsOf(step: TableRow<"break_rate">, tid: number): BagEntry[] {
  const { BreakCostPiece, AdvanceCostItemID, AdvanceCostItemCount, AdvanceCostTokenCount, AdvanceCostGoldCount } = step;
  const costs: BagEntry[] = [];
  // In these columns -1 means that nothing of the kind is asked.
  if (BreakCostPiece !== -1) costs.push(getItem(tid, BreakCostPiece, DropType.SpiritPiece));
  if (AdvanceCostItemID !== -1) costs.push(getItem(AdvanceCostItemID, AdvanceCostItemCount, DropType.Item));
  if (AdvanceCostTokenCount !== -1) costs.push(getItem(Currency.Decree, AdvanceCostTokenCount, DropType.Currency));
  if (AdvanceCostGoldCount !== -1) costs.push(getItem(0, AdvanceCostGoldCount, DropType.Gold));
  return costs;
}

/** The experience as items. */
export function getSpiritsExpItemArray(spirits: readonly SpiritData[], ratio = 1): BagEntry[] {
  // Uses the total from the record, not `getSpiritTotalExp`. With items worth 1000 and 100, a
  // share of 1250 becomes one and two of them; the last 50 are lost.
  return spirits.flatMap(({ data }) => getSpiritExpItemArray(data.totalexp * ratio));
}

export function getSpiritsStarItemArray(spirits: readonly SpiritData[], ratio = 1): BagEntry[] {
  return spirits.flatMap(({ data }) => {
    const costs: BagEntry[] = [];
    // Runs from the present star down to 1, so the latest costs come first in the result. Star 0
    // gives an empty list.
    for (let star = data.star; star > 0; star--) {
      const row = Game.ConfigData.getValue(CfgHead.spirit_star_data, star);
      row?.costType.forEach((type, index) => {
        costs.push(getItem(row.costId[index], row.costNumber[index], type));
      });
    }
    return saleItemArray(removalItemArray(costs), ratio);
  });
}

/** The decree that the spirits themselves turn into, together with their pieces in the bag. */
export function getSpiritsDebris(spirits: readonly SpiritData[]): BagEntry[] {
  return spirits.flatMap(({ data, config }) => {
    // -1 marks a spirit that can't be turned into pieces; a missing config row is treated the same
    // way.
    const pieces = config.data?.fragmentNumber ?? -1;
    if (pieces === -1) return [];
    return convertDebris(getItem(data.tid, pieces + getDebrisAmount(data.tid), DropType.SpiritPiece)) ?? [];
  });
}
