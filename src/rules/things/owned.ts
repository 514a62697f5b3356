import { CfgHead } from "#protocol";
import { ItemId } from "#protocol/requests/bag";
import { cacheDataDictionary, getCount, getPropItemCount } from "../bag";
import { type DropDescriptor, getDropItem } from "../drop";
import { DropType } from "../drop-type";
import { rowsBy } from "../lookup";

// Things as they are shown, with what the player has of them.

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

/** An item. */
export const withCount = (id: number) => getDropItem(DropType.Item, id, getPropItemCount(id));

/** Every item of that `Type`, with what the player has of it. */
export function getPropArray(type: number): DropDescriptor[] {
  return rowsBy(CfgHead.item, "Type", type).map(({ id }) => withCount(id));
}

/** All pine-cones, whatever their kind. */
export function getSongGuoNum(): number {
  return [0, 1, 2].reduce((sum, size) => sum + getPropItemCount(ItemId.Pinecone + size), 0);
}
