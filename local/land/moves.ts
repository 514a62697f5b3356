/*
 * Changes who has a place on the land: a hall moves with its marches, or whatever belongs to
 * vanished guilds goes. Both change the maps of the land and tell the watchers, which also writes
 * the land down.
 */
import type { DceGuildBigEarthOpt } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { GuildRight } from "#protocol/requests/guild";
import { EarthThing } from "#protocol/requests/world-map";
import { DropType } from "#rules/drop-type";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import { pay, thing } from "../own/things";
import { allGuilds, withRight } from "../people/guilds";
import { isGround, squareOf } from "./ground";
import { hallData, hallOf } from "./halls";
import { HALL, type Land } from "./land";
import { dropMarch, rehouse } from "./marches";

/** Takes a guild's hall to another place, with all who live there. */
export function moveHall(land: Land, player: Player, { param: city }: DceGuildBigEarthOpt): void {
  const guild = withRight(player, GuildRight.Land);
  // The guild's own hall counts as occupied, too, so a new place that overlaps the old one is
  // refused.
  const isRoom = isGround(city, HALL) && squareOf(city, HALL).every((cell) => land.isFree(cell));
  if (!isRoom) refuse(Refusal.ConditionMissing);
  pay(player, [thing(DropType.Item, row("guild_world_base", 1)?.tiem_id ?? 0)]);
  // Read before the new city is set: the watchers must be told which hall goes, and rehouse finds
  // the marches by their old home.
  const before = hallOf(land, guild);
  land.tell("DseGuildBigEarthDelBuilding", { type: EarthThing.Hall, cityno: before });
  land.halls.set(guild.id, city);
  land.tell("DseGuildBigEarthUpdateGuild", { updateguild: hallData(land, guild) });
  rehouse(land, before, city);
}

/** Whoever has left the guilds leaves the land, too. */
export function clearOut(land: Land): void {
  const guilds = allGuilds(land.world);
  for (const [id, cityno] of land.halls) {
    if (guilds.some((guild) => guild.id === id)) continue;
    land.halls.delete(id);
    land.tell("DseGuildBigEarthDelBuilding", { type: EarthThing.Hall, cityno });
  }
  // A march goes by membership, not by its hall: its player may have left a guild that still
  // stands.
  for (const { uid } of land.marches.values()) {
    if (!guilds.some(({ members }) => uid in members)) dropMarch(land, uid);
  }
}
