/*
 * Adds up what the given pieces return for refining and strengthening, and when they are resolved
 * also their exchange items, then merges equal things into one drop each.
 */
import { RESOLVE_SHARE, ReforgeEquip } from "#protocol/requests/recycling";
import { Drop, type DropDescriptor, Equip, type EquipData } from "#rules";

/** What comes back for these pieces, each kind of thing once. */
export function equipReturns(pieces: readonly EquipData[], way: ReforgeEquip): DropDescriptor[] {
  const isResolve = way === ReforgeEquip.Resolve;
  // The share cuts the refining and strengthening costs alone; exchange items come back as Equip
  // gives them.
  const share = isResolve ? RESOLVE_SHARE : 1;
  const entries = [
    ...Equip.getEquipRefiningItemArray(pieces, share),
    ...Equip.getEquipStrengthenItemArray(pieces, share),
    ...(isResolve ? Equip.getEquipExchangeItemArray(pieces) : []),
  ];
  const sums = new Map<string, (typeof entries)[number]>();
  for (const entry of entries) {
    const key = `${entry.type} ${entry.id}`;
    // Two entries of the same type and id with counts 10 and 5 become one of 15, at the place of
    // the first.
    sums.set(key, { ...entry, count: entry.count + (sums.get(key)?.count ?? 0) });
  }
  return [...sums.values()].map(({ type, id, count }) => Drop.getDropItem(type, id, count));
}
