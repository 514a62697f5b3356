import { kept, type Player } from "../game/player";
import { neighboursOf, uidOf } from "./neighbours";

/** Neighbours who have been away for so many days. */
const AWAY: Record<string, number> = { [uidOf(4)]: 9, [uidOf(14)]: 3 };
/** The part of their time that the others spend here. */
const SHARE = 0.7;

const lastVisit = kept("presence", ({ world }) => ({ time: world.now() }));

/** To be called while a player is here. */
export function noteVisit(player: Player): void {
  lastVisit(player).time = player.world.now();
}

/** Server time at which somebody was last here; 0 for those who are. Neighbours come and go, each at their own hours. */
export function lastSeen(person: Player): number {
  const { world, uid, session } = person;
  if (session) return 0;
  if (!neighboursOf(world).has(uid)) return lastVisit(person).time;
  if (AWAY[uid]) return world.midnight(-AWAY[uid]);
  const number = Number(uid) % 100;
  const rhythm = 1500 + ((number * 137) % 1800);
  const time = (world.now() + number * 611) % rhythm;
  return time < SHARE * rhythm ? 0 : world.now() - Math.round(time - SHARE * rhythm);
}
