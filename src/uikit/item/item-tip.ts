/*
 * Chooses the kind of tip that fits a reward and registers it on the node that shows it. Plain
 * items are decided by their own parameters, other types by a table, and a reward without a kind
 * gets no tip.
 */
import type { Node } from "#engine";
import { ItemType } from "#protocol/requests/bag";
import { type DropDescriptor, DropType } from "#rules/drop";
import * as TipManager from "../tips/tip-manager";

const { Type } = TipManager;

/**
 * A type that is missing here has no tip.
 */
const kinds: Partial<Record<DropType, TipManager.Type>> = {
  [DropType.Cash]: Type.DROP_DATA,
  [DropType.RechargeCash]: Type.DROP_DATA,
  [DropType.Gold]: Type.DROP_DATA,
  [DropType.Spirit]: Type.DROP_TYPE_SPIRIT,
  [DropType.SpiritPiece]: Type.SPIRIT_DEBRIS,
  [DropType.Equipment]: Type.DROP_DATA,
  [DropType.EquipmentPiece]: Type.DROP_DATA,
  [DropType.Currency]: Type.DROP_DATA,
  [DropType.Role]: Type.DROP_DATA,
  [DropType.GuildGift]: Type.DROP_DATA,
  [DropType.Guardian]: Type.DROP_DATA,
  [DropType.GuardianPiece]: Type.DROP_DATA,
  [DropType.HeadFrame]: Type.DROP_DATA,
  [DropType.Incanter]: Type.INCANTER_DATA,
  [DropType.DemonSetPiece]: Type.DROP_DATA,
  [DropType.HuntMasterBuff]: Type.BUFF_DATA,
  [DropType.SpiritModel]: Type.DROP_DATA,
};

/**
 * Items don't appear in the table: one to pick from several opens the selection tip, any other the
 * common one.
 */
function kindOf({ type, param }: DropDescriptor): TipManager.Type | undefined {
  if (type !== DropType.Item) return kinds[type as DropType];
  return param?.Type === ItemType.PickOne ? Type.MULTI_SELECTION_ONE : Type.DROP_DATA;
}

/** A tap on the target explains the thing, if there is something to tell. */
export function registerItemTip(target: Node, drop: DropDescriptor): void {
  const kind = kindOf(drop);
  if (!kind) {
    // Cells are filled again with other things, so the tip of the previous one has to go.
    TipManager.UnRegisterTips(target);
    return;
  }
  // The incanter tip is handed a list of ids, the others the whole reward.
  const data = kind === Type.INCANTER_DATA ? [drop.id] : drop;
  TipManager.RegisterTips(target, data, kind, TipManager.Position.BOTTOM_RIGHT);
}
