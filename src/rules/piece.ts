import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { getCount } from "./bag";
import type { DropDescriptor } from "./drop";
import { DropType } from "./drop-type";
import { getDseSingleSpiritInfoByTid } from "./spirits/data";
import { getDropData, getDropDataArray } from "./things";

/** Pieces in the bag by what can be done with them, the best quality first. */
export interface PieceLists {
  /** Enough to make the thing. */
  meetList: DropDescriptor[];
  notList: DropDescriptor[];
  /** The player has that spirit. */
  canList: DropDescriptor[];
}

/** How many of a piece make the thing; 0 when no pieces do. */
export function getNeeded({ type, param }: DropDescriptor): number {
  if (type === DropType.EquipmentPiece) return param.synthetic;
  const spirit = param && Game.ConfigData.getValue(CfgHead.spirits_data, param.iconId);
  return Math.max(0, spirit?.fragmentNumber ?? 0);
}

const canMake = (piece: DropDescriptor) => getNeeded(piece) > 0 && piece.count >= getNeeded(piece);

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
  return sortInto(pieces, (piece) => {
    if (piece.param && getDseSingleSpiritInfoByTid(piece.param.iconId)) return "canList";
    return canMake(piece) ? "meetList" : "notList";
  });
}

/** Without the pieces that nothing can be made of. */
export function getEquips(): PieceLists {
  const pieces = getDropDataArray(DropType.EquipmentPiece).filter(({ param }) => param?.synthetic);
  return sortInto(pieces, (piece) => (canMake(piece) ? "meetList" : "notList"));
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
