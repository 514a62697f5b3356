import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { type BagEntry, cacheDataDictionary } from "./bag";
import { type DropDescriptor, getDropItem } from "./drop";
import { Currency, currencies, DropType } from "./drop-type";
import { getValueByDropType } from "./player/owned";

/** They come back by themselves. */
const RECOVERING = [Currency.Stamina, Currency.ActionPower];
const SINGLE = [
  [DropType.Cash, 0],
  [DropType.Gold, 0],
  ...Object.keys(currencies).flatMap((id) =>
    RECOVERING.includes(Number(id)) ? [] : [[DropType.Currency, Number(id)]],
  ),
];

/** Everything that the player has won and not spent yet, thing by thing. */
export function belongings(): BagEntry[] {
  const { GameData } = Game;
  const one = (type: DropType) => (id: number) => ({ type, id, count: 1 });
  return [
    ...SINGLE.map(([type, id]) => ({ type, id, count: getValueByDropType(type, id) })),
    ...cacheDataDictionary.toArray().flat(),
    ...(GameData.getValue(MsgHead.DseAllSpiritInfo)?.soldiers ?? []).map(({ tid }) => one(DropType.Spirit)(tid)),
    ...(GameData.getValue(MsgHead.DseAllEquipmentInfo)?.infos ?? []).map(({ tid }) => one(DropType.Equipment)(tid)),
    ...(GameData.getValue(MsgHead.DseAllIncanterInfo)?.infos ?? []).map(({ tid }) => one(DropType.Incanter)(tid)),
    ...(GameData.getValue(MsgHead.DseAllGuardianInfo)?.guardianlist ?? []).map(({ tid }) =>
      one(DropType.Guardian)(tid),
    ),
  ].map((entry) => ({ ...entry }));
}

/** What has come to the player since then. */
export function gainedSince(before: readonly BagEntry[]): DropDescriptor[] {
  const gained = new Map<string, BagEntry>();
  const add = (entries: readonly BagEntry[], sign: 1 | -1) => {
    for (const { type, id, count } of entries) {
      const key = `${type} ${id}`;
      gained.set(key, { type, id, count: (gained.get(key)?.count ?? 0) + sign * count });
    }
  };
  add(belongings(), 1);
  add(before, -1);
  return [...gained.values()].flatMap(({ type, id, count }) => (count > 0 ? getDropItem(type, id, count) : []));
}
