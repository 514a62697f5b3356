/*
 * Answers a request for a board with its ranked people and the asker's own place. Each board has a
 * function that gives a person's value, except the arena, whose ladder is taken in the order it
 * comes. Known players and townsfolk stand in one list, and where townsfolk have no result of
 * their own, one is made up from their level or uid.
 */
import { MOLE_RANKING } from "#protocol/requests/patrol";
import { Board } from "#protocol/requests/rankings";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { patrolOf } from "../own/patrol";
import { recordOf } from "../own/record";
import { towerOf } from "../own/tower";
import { ladder } from "../people/ladder";
import { everybody } from "../people/people";
import { rankCard } from "../people/rank-card";
import { strengthOf } from "../people/resident";
import { townsfolk } from "../people/townsfolk";

const isPlayer = (person: Player) => person.world.known.includes(person);
/** The neighbours practise a lot. */
const habit = (person: Player, least: number, most: number) => least + ((Number(person.uid) * 37) % (most - least));

/** What each board ranks by. */
const values: Record<number, (person: Player) => number> = {
  // A neighbour of level 47 gets 42, as 42.3 is rounded down.
  [Board.Tower]: (person) => (isPlayer(person) ? towerOf(person).best : Math.floor(recordOf(person).level * 0.9)),
  [Board.Power]: strengthOf,
  [Board.Level]: (person) => recordOf(person).level,
  // Without a score, a neighbour with uid 10 gets 120 + 370 % 420, which is 490. A player without
  // one stays at 0 and drops off the list.
  [MOLE_RANKING]: (person) => patrolOf(person).bestScore || (isPlayer(person) ? 0 : habit(person, 120, 540)),
};

function people(player: Player, board: number): [Player, number?][] {
  if (board === Board.Arena) return ladder(player.world).map((person) => [person]);
  const value = values[board];
  if (!value) return [];
  return [...everybody(player.world), ...townsfolk(player.world)]
    .map((person): [Player, number] => [person, value(person)])
    .filter(([, points]) => points > 0)
    .sort((a, b) => b[1] - a[1]);
}

export default {
  fills: { DseRankList: { ranklist: "always" } },
  on: {
    DceRankList(player, { type }) {
      const all = people(player, type);
      const ranklist = all.map(([person, value], i) => rankCard(person, i + 1, value));
      // Someone who isn't on the list has index -1 and so place 0.
      const selfrank = all.findIndex(([person]) => person === player) + 1;
      player.send("DseRankList", { type, ranklist: { ranklist, selfrank } });
    },
  },
} satisfies Feature;
