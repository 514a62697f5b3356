/*
 * Lets a player attack a beast on the guilds' land and shorten the march there with an item. An
 * attack goes through its refusals first, then pays, and then hands over to setOut, whose timers
 * carry the march on. Hastening follows the same order and leaves the new times to hurry.
 */
import type { DceGuildBigEarthOpt } from "#protocol";
import { ItemType } from "#protocol/requests/bag";
import { Refusal } from "#protocol/requests/common";
import { EarthRefusal } from "#protocol/requests/world-map";
import { Currency, DropType } from "#rules/drop-type";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import { researchOf } from "../own/research";
import { pay, thing } from "../own/things";
import { guildOf } from "../people/guilds";
import type { Land } from "./land";
import { hurry, setOut } from "./marches";

/** The research that tells how to deal with higher beasts. */
const HANDBOOK = 3002;

export function attack(land: Land, player: Player, { param: city, times }: DceGuildBigEarthOpt): void {
  if (!guildOf(player)) refuse(EarthRefusal.LeftGuild);
  const beast = land.beasts.get(city) ?? refuse(Refusal.ConditionMissing);
  if (land.marches.has(player.uid)) refuse(Refusal.Busy);
  const { type = 0, level = 0, power = 0 } = row("guild_world_boss", beast.tblid) ?? {};
  if (level > highestLevel(player, type)) refuse(Refusal.ConditionMissing);
  // Zero or a negative number counts as one blow, so the price below can't vanish or turn into a
  // gift.
  const blows = Math.max(1, times);
  if (blows > (row("guild_world_base", 1)?.hunting_limits ?? 1)) refuse(Refusal.Invalid);
  // setOut refuses a missing guild or a second march itself, but it comes after the payment, so
  // both are ruled out above. Three blows at a power of 10 cost 30.
  pay(player, [thing(DropType.Currency, Currency.ActionPower, power * blows)]);
  setOut(land, player, city, { times: blows });
}

/** Up to which level the player knows how to deal with a kind of beasts. */
export function highestLevel(player: Player, type: number): number {
  const handbook = researchOf(player).levels[HANDBOOK] ?? 0;
  const isKnown = (id: number) => (row("guild_world_boss_refresh", id)?.study ?? 0) <= handbook;
  const known = rows("guild_world_boss").filter((beast) => beast.type === type && isKnown(beast.id));
  // The 0 stands in when no beast of this kind is known: Math.max of nothing would be -Infinity.
  return Math.max(0, ...known.map(({ level }) => level));
}

export function hasten(land: Land, player: Player, { param: item }: DceGuildBigEarthOpt): void {
  const whip = row("item", item);
  if (whip?.Type !== ItemType.MarchTime || !land.marches.has(player.uid)) refuse(Refusal.ConditionMissing);
  pay(player, [thing(DropType.Item, item)]);
  hurry(land, player, whip.RandomID ?? 0);
}
