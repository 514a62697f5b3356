import type { World } from "../game/world";
import type { FightRecord } from "./record";

/** The last fights, to be seen again: also after the servers have started anew. */
export const recordsOf = (world: World) => world.shelf<FightRecord>("fights");

export const keepRecord = (world: World, record: FightRecord) => recordsOf(world).put(record.battleid, record);
