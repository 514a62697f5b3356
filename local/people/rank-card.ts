/*
 * Builds one person's entry for a ranking board from card, guild and line-up, giving the spirits
 * as parallel arrays in the order of the places.
 */
import type { MessageFields, RankPlayer } from "#protocol";
import type { Player } from "../game/player";
import { lineUpOf, spiritsOf } from "../own/spirits";
import { guildOf } from "./guilds";
import { card } from "./people";

const PLACES = [1, 2, 3, 4, 5];

/** Somebody as the boards show one: with the line-up. `param` is what the board ranks by. */
export function rankCard(person: Player, rank: number, param?: number): MessageFields<RankPlayer> {
  const { power, ...who } = card(person);
  const { places } = lineUpOf(person);
  // A place without a spirit stays undefined, so the arrays keep five entries, with 0 there.
  const team = PLACES.map((place) => spiritsOf(person).list.find(({ tid }) => tid === places[place]));
  // The sort is stable: between equal levels the earlier place wins.
  const best = team.toSorted((a, b) => (b?.level ?? 0) - (a?.level ?? 0))[0];
  return {
    ...who,
    rank,
    param: param ?? power,
    guildname: guildOf(person)?.name,
    bestskin: best?.skin,
    bestupgrade: best?.upgraded,
    skins: team.map((spirit) => spirit?.skin ?? 0),
    upgrade: team.map((spirit) => spirit?.upgraded ?? 0),
    spiritslevel: team.map((spirit) => spirit?.level ?? 0),
  };
}
