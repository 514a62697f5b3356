import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { getCount } from "./bag";
import type { DropDescriptor } from "./drop";
import { DropType } from "./drop-type";
import { getDropData, getDropDataArray } from "./prop";
import { getDseSingleSpiritInfoByTid } from "./spirits/data";

/** Pieces in the bag by what can be done with them, the best quality first. */
export interface PieceLists {
  /** Enough to make the thing. */
  meetList: DropDescriptor[];
  notList: DropDescriptor[];
  /** The player has that spirit. */
  canList: DropDescriptor[];
}

function sortInto(pieces: readonly DropDescriptor[], listOf: (piece: DropDescriptor) => keyof PieceLists): PieceLists {
  const lists: PieceLists = { meetList: [], notList: [], canList: [] };
  const byQuality = pieces.toSorted((a, b) => (b.quality ?? 0) - (a.quality ?? 0));
  for (const piece of byQuality) lists[listOf(piece)].push(piece);
  return lists;
}

export function getSpirits(_unused?: unknown): PieceLists {
  return _getSortList(getDropDataArray(DropType.SpiritPiece));
}

export function _getSortList(pieces: readonly DropDescriptor[]): PieceLists {
  return sortInto(pieces, ({ param, count }) => {
    const spirit = param && Game.ConfigData.getValue(CfgHead.spirits_data, param.iconId);
    if (spirit && getDseSingleSpiritInfoByTid(spirit.id)) return "canList";
    // below 0: no pieces make it
    const needed = spirit?.fragmentNumber ?? 0;
    return needed > 0 && count >= needed ? "meetList" : "notList";
  });
}

/** Without the pieces that nothing can be made of. */
export function getEquips(): PieceLists {
  const pieces = getDropDataArray(DropType.EquipmentPiece).filter(({ param }) => param?.synthetic);
  return sortInto(pieces, ({ param, count }) => (count >= param.synthetic ? "meetList" : "notList"));
}

export function getSpIdByItem(spiritId: number): DropDescriptor | null {
  return getEquipItem(spiritId, DropType.SpiritPiece);
}

/** What the player has of a thing in the bag; null for nothing. */
export function getEquipItem(id: number, type: number): DropDescriptor | null {
  return getCount(type, id) ? getDropData(type, id) : null;
}

export function getEquipIdByCount(id: number, type: number): number | null {
  return getCount(type, id) || null;
}

export function getSpIdByCount(spiritId: number): number | null {
  return getEquipIdByCount(spiritId, DropType.SpiritPiece);
}
