import type { Player } from "../game/player";
import { row, rows } from "../game/tables";
import type { World } from "../game/world";
import { resident } from "./resident";

// The people who fill both ladders. The tables know them, because clients draw them from there: by their number in the
// championship, and by a uid that ends with it in the arena.

const IN_ARENA = 100_000;
const NUMBERS = 10_000;
/** Ids of players are longer. */
const LONGEST = 9;

const known = new WeakMap<World, Map<string, Player>>();

const arenaUid = (number: number) => String(IN_ARENA + number);

export function townsman(world: World, uid: string): Player | undefined {
  if (uid.length > LONGEST) return undefined;
  const people = known.get(world) ?? new Map<string, Player>();
  known.set(world, people);
  const number = Number(uid) % NUMBERS;
  const [who, team] = [row("champtionships_npc", number), row("arena_stage_data", number)];
  if (!who || !team) return undefined;
  const player =
    people.get(uid) ??
    resident(world, uid, {
      name: who.name_l,
      level: who.level,
      vip: number % 7,
      head: Number(who.head.split("_").at(-1)),
      frame: Number(who.frame.split("_").at(-1)),
      spirits: team.npcList.map((npc) => row("npc_data", npc)?.ShikiModelId ?? 0),
      mastery: 1 - number / rows("arena_stage_data").length,
    });
  people.set(uid, player);
  return player;
}

/** All of them, as the arena knows them. */
export const townsfolk = (world: World): Player[] =>
  rows("arena_stage_data").flatMap(({ id }) => townsman(world, arenaUid(id)) ?? []);
