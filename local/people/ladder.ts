import { HOUR } from "#framework/time/seconds";
import type { Player } from "../game/player";
import type { World } from "../game/world";
import { arenaOf } from "../own/arena";
import { neighboursOf } from "./neighbours";
import { strengthOf } from "./resident";
import { townsfolk } from "./townsfolk";

/** How much better or worse than their strength the residents do, at most. */
const LUCK = 0.05;

/** Residents neither grow nor fade, but each has good days and bad ones. */
function form(resident: Player, hour: number): number {
  const own = Number(resident.uid) % 1000;
  return strengthOf(resident) * (1 + (LUCK / 2) * (Math.sin(hour / 9 + own * 1.7) + Math.sin(hour / 31 + own)));
}

/** The arena's ladder from the first to the last. Players hold their places; the residents stand between them. */
export function ladder(world: World): Player[] {
  const hour = world.now() / HOUR;
  const all = [...townsfolk(world), ...[...neighboursOf(world).values()].map(({ player }) => player)];
  const forms = new Map(all.map((person) => [person, form(person, hour)]));
  all.sort((a, b) => (forms.get(b) ?? 0) - (forms.get(a) ?? 0));
  const players = world.known.toSorted((a, b) => arenaOf(a).rank - arenaOf(b).rank);
  for (const player of players) all.splice(arenaOf(player).rank - 1, 0, player);
  return all;
}

export const rankOf = (person: Player) => ladder(person.world).indexOf(person) + 1;

/** Whoever wins against somebody higher takes the place. */
export function overtake(winner: Player, loser: Player): void {
  const [own, other] = [rankOf(winner), rankOf(loser)];
  if (own < other) return;
  const { known } = winner.world;
  if (known.includes(winner)) arenaOf(winner).rank = other;
  if (known.includes(loser)) {
    arenaOf(loser).rank = known.includes(winner) ? own : other + 1;
    loser.world.keep(loser);
  }
}
