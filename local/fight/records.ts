import type { World } from "../game/world";
import type { FightRecord } from "./record";

/** The last fights, to be seen again. */
const MOST_RECORDS = 50;
const records = new WeakMap<World, Map<string, FightRecord>>();

export function recordsOf(world: World): Map<string, FightRecord> {
  const known = records.get(world) ?? new Map();
  records.set(world, known);
  return known;
}

export function keepRecord(world: World, record: FightRecord): void {
  const all = recordsOf(world).set(record.battleid, record);
  if (all.size > MOST_RECORDS) all.delete([...all.keys()][0]);
}
