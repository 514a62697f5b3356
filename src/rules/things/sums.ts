import type { BagEntry } from "../bag";
import { type DropDescriptor, getDropItem } from "../drop";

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
