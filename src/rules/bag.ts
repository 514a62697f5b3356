import { Controller, Dictionary } from "#framework";
import { type MItem, MsgHead } from "#protocol";
import { onMessage } from "#runtime";
import { entryById } from "./lookup";

export interface BagEntry {
  id: number;
  /** What the player has; in a list of changes the change. */
  count: number;
  /** The drop type. */
  type: number;
}

/** Drop types of the lists in the bag: items, and the pieces of spirits, equipment and guardians. */
const kept = [1, 6, 8, 13];

/** The bag: a list for each drop type, in the order in which the things first came. */
export let cacheDataDictionary = new Dictionary<BagEntry[], number>();

/** Adds changes to the list of a drop type. What runs out leaves it. */
export function updateItemList(changes: readonly BagEntry[] | null | undefined, type: number): void {
  const entries = new Map(cacheDataDictionary.getValue(type)?.map((entry) => [entry.id, entry]));
  for (const change of changes ?? []) {
    const entry = entries.get(change.id);
    if (entry) entry.count += change.count;
    else entries.set(change.id, { ...change, type });
  }
  cacheDataDictionary.push(
    type,
    [...entries.values()].filter(({ count }) => count > 0),
  );
}

export function getItemIndexByTid(entries: readonly BagEntry[], id: number): number {
  return entries.findIndex((entry) => entry.id === id);
}

export function convertMItemArray(items: readonly MItem[]): BagEntry[] {
  return items.filter(({ amount }) => amount > 0).map(({ tid, amount }) => ({ id: tid, count: amount, type: 1 }));
}

/** A new entry with what the player has of it. */
export function getCacheItem(type: number, id: number): BagEntry {
  return { id, count: getCount(type, id), type };
}

export function getCount(type: number, id: number): number {
  return entryById(cacheDataDictionary.getValue(type), "id", id)?.count ?? 0;
}

export function getPropItemCount(itemId: number): number {
  return getCount(1, itemId);
}

/** The pieces of a spirit. */
export function getDebrisAmount(spiritId: number): number {
  return getCount(6, spiritId);
}

onMessage(MsgHead.DseStorageList, (_id, { type, items }) => {
  // the list of items is the first of a login
  if (type === 1) cacheDataDictionary = new Dictionary();
  if (kept.includes(type)) updateItemList(convertMItemArray(items), type);
});

onMessage(MsgHead.DseItemChange, (_id, { list }) => {
  for (const type of kept) {
    const drops = list?.drops.filter((drop) => drop.type === type);
    updateItemList(
      drops?.map(({ index, amount }) => ({ id: index, count: amount, type })),
      type,
    );
  }
});

// a later login tells everything anew, while whoever shows counts hears of changes
onMessage(MsgHead.DseMainScreenReady, (_id, _message, previous) => {
  if (previous) Controller.SendName(MsgHead.DseItemChange.id, { list: { drops: [] } });
});
