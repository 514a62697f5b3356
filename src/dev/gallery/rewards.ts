/*
 * Supplies sample drops for dialogs and widgets, built from fixed ids and from rows of the
 * configuration tables, which must be loaded by then.
 */
import { CfgHead, type TableHead } from "#protocol";
import { Drop, type DropDescriptor, DropType } from "#rules";
import { Game } from "#runtime";

/**
 * Picks by position, not by id. Past the end of the table the result is undefined in spite of the
 * cast.
 */
export const idAt = (table: TableHead, place: number) => Game.ConfigData.getTableArray(table)[place]?.id as number;

/** One of each drop type. */
export function rewards(): DropDescriptor[] {
  const { Item, Cash, RechargeCash, Gold, Spirit, SpiritPiece, Equipment, EquipmentPiece, Currency } = DropType;
  const { Role, GuildGift, Guardian, GuardianPiece, HeadFrame, Incanter, DemonSetPiece } = DropType;
  // The order matters: the dialogs cut slices from this list, such as the third to fifth for
  // received goods. Gold and the two kinds of cash have id 0, and their count is the amount.
  const things: [type: number, id: number, count: number][] = [
    [Spirit, 30200, 1],
    [SpiritPiece, 30100, 30],
    [Item, 1001, 1],
    [Gold, 0, 258000],
    [Item, 1003, 12],
    [Cash, 0, 300],
    [RechargeCash, 0, 6],
    [Equipment, idAt(CfgHead.equipment, 30), 1],
    [EquipmentPiece, idAt(CfgHead.equipment, 20), 15],
    [Currency, 1, 60],
    [Role, 2, 1],
    [GuildGift, 3, 1],
    [Guardian, 10100, 1],
    [GuardianPiece, 10200, 20],
    [HeadFrame, 6, 1],
    [Incanter, idAt(CfgHead.incanter_data, 80), 1],
    [DemonSetPiece, 1, 1],
  ];
  return things.map(([type, id, count]) => Drop.getDropItem(type, id, count));
}
