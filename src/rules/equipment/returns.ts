import type { BagEntry } from "../bag";
import { getItem } from "../drop";
import { Currency, DropType } from "../drop-type";
import type { EquipData } from "./lists";

// What comes back for pieces that are taken apart or made new.

const sumOf = (pieces: readonly EquipData[], worth: (piece: EquipData) => number) =>
  pieces.reduce((sum, piece) => sum + worth(piece), 0);

const ifAny = (id: number, count: number, type: number): BagEntry[] => (count ? [getItem(id, count, type)] : []);

/** The gold spent on strengthening. */
export function getEquipStrengthenItemArray(pieces: readonly EquipData[], ratio = 1): BagEntry[] {
  const gold = sumOf(pieces, ({ data }) => Math.floor(data.costgold * ratio));
  return ifAny(DropType.Gold, gold, DropType.Gold);
}

/** The refine points spent on refining. */
export function getEquipRefiningItemArray(pieces: readonly EquipData[], ratio = 1): BagEntry[] {
  const points = sumOf(pieces, ({ data }) => Math.floor(data.refined_costed * ratio));
  return ifAny(Currency.RefinePoints, points, DropType.Currency);
}

/** The refine points that the pieces themselves are worth. */
export function getEquipExchangeItemArray(pieces: readonly EquipData[]): BagEntry[] {
  const points = sumOf(pieces, ({ equipment }) => equipment.ResolveReturn || 0);
  return ifAny(Currency.RefinePoints, points, DropType.Currency);
}
