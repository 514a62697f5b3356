import type { MDropList } from "#protocol";
import { TownEvent } from "#protocol/requests/patrol";
import { shuffled } from "../game/chance";
import { kept, keptToday, type Player } from "../game/player";
import { row, rows } from "../game/tables";
import { comeBack, recordOf } from "./record";

/** Seconds until a die comes back. */
export const DIE_TIME = 1800;

const mostDice = () => row("patrol_base", 1)?.PatrolTotal ?? 0;

export const patrolOf = kept("patrol", ({ world }) => ({
  pos: 1,
  dice: mostDice(),
  /** When the last die came back. */
  restedAt: world.now(),
  events: newLap(),
  laps: 0,
  unclaimedLaps: 0,
  wins: 0,
  gifts: 0,
  /** Milliseconds for a whole field; 0 before the first. */
  fastestField: 0,
  bestScore: 0,
  awards: [] as number[],
  /** What the next throw will be, if a tester has chosen it. */
  loadedDie: 0,
  /** The game that waits for the player's part. */
  game: TownEvent.None,
  field: [] as NonNullable<MDropList["drops"]>,
}));

export const patrolToday = keptToday("patrol-today", () => ({ bought: 0, games: 0, score: 0, gifts: 0 }));

/** The events of the 60 places, shuffled; nothing waits where the lap begins. */
export function newLap(): number[] {
  const places: number[] = rows("patrol_event").flatMap(({ id, Share }) => Array<number>(Share).fill(id));
  while (places.length < 59) places.push(TownEvent.None);
  return [TownEvent.None, ...shuffled(places).slice(0, 59)];
}

/** Dice come back with time, but not above their limit. */
export function diceOf(player: Player): number {
  const patrol = patrolOf(player);
  const [dice, restedAt] = comeBack([patrol.dice, patrol.restedAt], mostDice(), DIE_TIME, player.world.now());
  Object.assign(patrol, { dice, restedAt });
  return dice;
}

/** What the town holds for the player's level. */
export function patrolLevel(player: Player) {
  const { level } = recordOf(player);
  const bands = rows("patrol_event_level");
  return bands.find(({ StartLevel, EndLevel }) => StartLevel <= level && level <= EndLevel) ?? bands[bands.length - 1];
}
