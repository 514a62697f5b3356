import type { Player } from "../game/player";
import { card, everybody } from "../people/people";

const PLACES = 50;

/** Who has how many points in an event. Neighbours play along: each has a part of `most`. */
export function eventRanking(player: Player, most: number, pointsOf: (person: Player) => number) {
  const { world, uid } = player;
  const practice = (person: Player) => Math.floor((most * ((Number(person.uid) * 37) % 100)) / 100);
  const ranklist = everybody(world)
    .map((person) => ({ ...card(person), param: world.known.includes(person) ? pointsOf(person) : practice(person) }))
    .filter(({ param }) => param > 0)
    .sort((a, b) => b.param - a.param)
    .slice(0, PLACES)
    .map((person, i) => ({ ...person, rank: i + 1 }));
  return { ranklist, selfrank: ranklist.find((person) => person.uid === uid)?.rank ?? 0 };
}
