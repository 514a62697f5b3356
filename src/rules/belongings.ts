/*
 * Takes stock of what the player owns and finds gains by comparing two such maps. A caller keeps
 * the result of `belongings` and later hands it to `gainedSince`, which takes the second stock
 * itself, so the messages with the new state must have arrived by then.
 */
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { type BagEntry, cacheDataDictionary } from "./bag";
import { type DropDescriptor, getDropItem } from "./drop";
import { Currency, currencies, DropType } from "./drop-type";
import { getValueByDropType } from "./player/owned";

/** They come back by themselves. */
const RECOVERING = [Currency.Stamina, Currency.ActionPower];

/** Everything that the player has won and not spent yet, by type and id. */
export function belongings(): ReadonlyMap<string, BagEntry> {
  const owned = new Map<string, BagEntry>();
  const add = (type: DropType, id: number, count = 1) => {
    const key = `${type} ${id}`;
    // Stores a new object: `updateItemList` changes the bag's entries in place, which would
    // otherwise alter an earlier stock too. Repeated ids add up, so two spirits with one `tid`
    // count 2.
    owned.set(key, { type, id, count: (owned.get(key)?.count ?? 0) + count });
  };
  for (const type of [DropType.Cash, DropType.Gold]) add(type, 0, getValueByDropType(type, 0));
  for (const id of Object.keys(currencies).map(Number))
    if (!RECOVERING.includes(id)) add(DropType.Currency, id, getValueByDropType(DropType.Currency, id));
  for (const { type, id, count } of cacheDataDictionary.toArray().flat()) add(type, id, count);
  const { GameData } = Game;
  for (const { tid } of GameData.getValue(MsgHead.DseAllSpiritInfo)?.soldiers ?? []) add(DropType.Spirit, tid);
  for (const { tid } of GameData.getValue(MsgHead.DseAllEquipmentInfo)?.infos ?? []) add(DropType.Equipment, tid);
  for (const { tid } of GameData.getValue(MsgHead.DseAllIncanterInfo)?.infos ?? []) add(DropType.Incanter, tid);
  for (const { tid } of GameData.getValue(MsgHead.DseAllGuardianInfo)?.guardianlist ?? []) add(DropType.Guardian, tid);
  return owned;
}

/** What has come to the player since then. */
export function gainedSince(before: ReadonlyMap<string, BagEntry>): DropDescriptor[] {
  return [...belongings()].flatMap(([key, { type, id, count }]) => {
    const more = count - (before.get(key)?.count ?? 0);
    // From 3 to 5 gives 2, and something new its whole count; what was spent is left out.
    return more > 0 ? getDropItem(type, id, more) : [];
  });
}
