import { CfgHead, type DseUseItem, MsgHead } from "#protocol";
import { BagRefusal, ItemId, ItemType } from "#protocol/requests/bag";
import { Option } from "#protocol/requests/options";
import { floatError, Game, onMessage, send } from "#runtime";
import { above } from "./above";
import { type BagEntry, cacheDataDictionary, getCount, getDebrisAmount, getPropItemCount } from "./bag";
import { type DropDescriptor, getDropDataList, getDropItem, getItem } from "./drop";
import { Currency, DropType } from "./drop-type";
import { rowsBy } from "./lookup";
import { getGold } from "./player/owned";
import { User } from "./player/record";
import type { SpiritData } from "./spirits/data";

export {
  type BagEntry,
  convertMItemArray,
  getCacheItem,
  getDebrisAmount,
  getItemIndexByTid,
  getPropItemCount,
  updateItemList,
} from "./bag";
export { getPropNameColor } from "./quality-color";

/** How a thing is shown, with what the player has of it. */
export function getDropData(type: number, id: number): DropDescriptor {
  return getDropItem(type, id, getCount(type, id), false);
}

/** All things of that type in the bag, in the order of their ranks. */
export function getDropDataArray(type: number): DropDescriptor[] {
  const rank = ({ param }: DropDescriptor): number => param?.Rank ?? 0;
  return (cacheDataDictionary.getValue(type) ?? [])
    .map(({ id, count }) => getDropItem(type, id, count, false))
    .sort((a, b) => rank(a) - rank(b));
}

/** The pieces of a spirit; a plain entry when there are none. */
export function getSpirieDebris(spiritId: number): DropDescriptor {
  const count = getDebrisAmount(spiritId);
  if (!count) return getItem(spiritId, 0, DropType.SpiritPiece);
  return getDropItem(DropType.SpiritPiece, spiritId, count, false);
}

const withCount = (id: number) => getDropItem(DropType.Item, id, getPropItemCount(id));

/** Every item of that `Type`, with what the player has of it. */
export function getPropArray(type: number): DropDescriptor[] {
  return rowsBy(CfgHead.item, "Type", type).map(({ id }) => withCount(id));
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

/** How many cards of that kind are worth using for the time left: large ones aren't wasted on a rest. */
export function getSpeedCardItemUseNum(itemId: number, seconds: number): number {
  const saved = Game.ConfigData.getValue(CfgHead.item, itemId)?.RandomID;
  if (!saved) return 1;
  return Math.max(1, saved > 300 ? Math.floor(seconds / saved) : Math.ceil(seconds / saved));
}

/** Free uses left of items of that kind; -1 when they aren't counted. */
export function getServerUsePropNum(_type: number, itemId: number): number {
  const type = Game.ConfigData.getValue(CfgHead.item, itemId)?.Type;
  const uses = Game.GameData.getValue(MsgHead.DseUseFreeTimes)?.UseFreeTimeinfo;
  return uses?.findLast((entry) => entry.type === type)?.freetimes ?? -1;
}

/** All pine-cones, whatever their kind. */
export function getSongGuoNum(): number {
  return [0, 1, 2].reduce((sum, size) => sum + getPropItemCount(ItemId.Pinecone + size), 0);
}

export function convertDropArray(things: readonly BagEntry[]): DropDescriptor[] {
  return things.map(({ type, id, count }) => getDropItem(type, id, count));
}

/** The same things, each only once with its counts added. */
export function removalItemArray<T extends BagEntry>(things: readonly T[]): T[] {
  const merged = new Map<string, T>();
  for (const thing of things) {
    const key = `${thing.type}_${thing.id}`;
    const first = merged.get(key);
    if (first) first.count += thing.count;
    else merged.set(key, { ...thing });
  }
  return [...merged.values()];
}

/** What is left of the things at that ratio, in whole pieces. */
export function saleItemArray<T extends BagEntry>(things: readonly (T | null | undefined)[], ratio = 1): T[] {
  return things
    .filter((thing) => !!thing)
    .map((thing) => ({ ...thing, count: Math.floor(thing.count * ratio) }))
    .filter(({ count }) => count > 0);
}

/** The decree that pieces of a spirit turn into. */
export function convertDebris({ type, id, count }: BagEntry): BagEntry | undefined {
  const spirit = type === DropType.SpiritPiece ? Game.ConfigData.getValue(CfgHead.spirits_data, id) : undefined;
  if (!spirit) return undefined;
  return getItem(Currency.Decree, Math.floor((count / spirit.fragmentNumber) * spirit.DecCount), DropType.Currency);
}

/** Shows what a used item has done. */
export function switchDseUseItem({ tid, list }: DseUseItem): void {
  switch (Game.ConfigData.getValue(CfgHead.item, tid)?.Type) {
    case ItemType.SpiritExp:
      break;
    case ItemType.ResearchTime: {
      send(MsgHead.DceInstituteOpt, { type: 1 });
      floatError(0, MsgHead.DseUseItem, ItemType.ResearchTime);
      break;
    }
    default:
      above("game.ui.bagSystem.BagManager")?.OpenMultipleRewards(getDropDataList(list));
  }
}

onMessage(MsgHead.DseUseItem, (_id, reply) => {
  // others belong to the feature that has used the item
  if (reply.msgType !== 1) return;
  if (reply.code === 0) {
    switchDseUseItem(reply);
    return;
  }
  const item = Game.ConfigData.getValue(CfgHead.item, reply.tid);
  floatError(
    reply.code,
    MsgHead.DseUseItem,
    item?.Type,
    reply.code === BagRefusal.NotEnough ? [item?.Name_l] : undefined,
  );
});
