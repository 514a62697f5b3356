import type { DceGuildBigEarthOpt } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { DropType } from "#rules/drop-type";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import { pay, thing } from "../own/things";
import type { Land } from "./land";
import { hurry, setOut } from "./marches";

/** Among the currencies. */
const ACTION_POWER = 8;
/** `Type` of items that shorten a march. */
const FASTER = 9;

export function attack(land: Land, player: Player, { param: city }: DceGuildBigEarthOpt): void {
  const beast = land.beasts.get(city) ?? refuse(Refusal.ConditionMissing);
  if (land.marches.has(player.uid)) refuse(Refusal.Busy);
  pay(player, [thing(DropType.Currency, ACTION_POWER, row("guild_world_boss", beast.tblid)?.power)]);
  setOut(land, player, city);
}

export function hasten(land: Land, player: Player, { param: item }: DceGuildBigEarthOpt): void {
  const whip = row("item", item);
  if (whip?.Type !== FASTER || !land.marches.has(player.uid)) refuse(Refusal.ConditionMissing);
  pay(player, [thing(DropType.Item, item)]);
  hurry(land, player, whip.RandomID ?? 0);
}
