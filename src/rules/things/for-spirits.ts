import { CfgHead } from "#protocol";
import { ItemType } from "#protocol/requests/bag";
import { Option } from "#protocol/requests/options";
import { Game } from "#runtime";
import { type BagEntry, getDebrisAmount, getPropItemCount } from "../bag";
import { type DropDescriptor, getDropItem, getItem } from "../drop";
import { Currency, DropType } from "../drop-type";
import { rowsBy } from "../lookup";
import { getGold } from "../player/owned";
import { User } from "../player/record";
import type { SpiritData } from "../spirits/data";
import { withCount } from "./owned";

// What spirits are made of, learn from and grow by.

/** The pieces of a spirit; a plain entry when there are none. */
export function getSpirieDebris(spiritId: number): DropDescriptor {
  const count = getDebrisAmount(spiritId);
  if (!count) return getItem(spiritId, 0, DropType.SpiritPiece);
  return getDropItem(DropType.SpiritPiece, spiritId, count, false);
}

/** The items that spirits learn from. */
export function getSpiritLevelupPropArray(): DropDescriptor[] {
  const ids = Game.ConfigData.getValue(CfgHead.global_options, Option.SpiritFood)?.Des_l;
  return ids ? ids.split("|").map((id) => withCount(Number(id))) : [];
}

/** What the next breakthrough costs: `data` is needed, `count` is there. */
export function getSpiritBreakthroughPropArray({ data, config }: SpiritData): DropDescriptor[] {
  const cost = config.breakRate;
  if (!cost) return [];
  const costs: DropDescriptor[] = [];
  const add = (column: number, type: number, id: number, owned: number, needed: number) => {
    if (column !== -1) costs.push({ ...getDropItem(type, id, owned, false), data: needed });
  };
  const itemId = cost.AdvanceCostItemID;
  const tokenType = cost.AdvanceCostTokenType;
  const gold = cost.AdvanceCostGoldCount;
  add(cost.BreakCostPiece, DropType.SpiritPiece, data.tid, getDebrisAmount(data.tid), cost.BreakCostPiece);
  add(itemId, DropType.Item, itemId, getPropItemCount(itemId), cost.AdvanceCostItemCount);
  add(tokenType, tokenType, cost.AdvanceCostTokenID, User().currency.decree, cost.AdvanceCostTokenCount);
  add(gold, DropType.Gold, 0, getGold(), gold);
  return costs;
}

/** Items that hold so much experience, the large ones first. What is too little for the smallest is lost. */
export function getSpiritExpItemArray(exp: number): BagEntry[] {
  const items: BagEntry[] = [];
  let rest = exp;
  for (const { id, RandomID } of rowsBy(CfgHead.item, "Type", ItemType.SpiritExp).toReversed()) {
    const count = Math.floor(rest / RandomID);
    rest %= RandomID;
    if (count > 0) items.push({ id, count, type: DropType.Item });
  }
  return items;
}

/** The decree that pieces of a spirit turn into. */
export function convertDebris({ type, id, count }: BagEntry): BagEntry | undefined {
  const spirit = type === DropType.SpiritPiece ? Game.ConfigData.getValue(CfgHead.spirits_data, id) : undefined;
  if (!spirit) return undefined;
  return getItem(Currency.Decree, Math.floor((count / spirit.fragmentNumber) * spirit.DecCount), DropType.Currency);
}
