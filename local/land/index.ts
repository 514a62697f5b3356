import type { World } from "../game/world";
import { allGuilds } from "../people/guilds";
import { enterBeasts } from "./beasts";
import { hallOf } from "./halls";
import { keptLand, Land } from "./land";
import { follow } from "./marches";

const lands = new WeakMap<World, Land>();

/** The land of a world, if anybody has ever looked at it. */
export const knownLand = (world: World) =>
  lands.get(world) ?? (keptLand(world.town).halls.length ? landOf(world) : undefined);

export function landOf(world: World): Land {
  const known = lands.get(world);
  if (known) return known;
  const land = new Land(world);
  lands.set(world, land);
  for (const guild of allGuilds(world)) hallOf(land, guild);
  enterBeasts(land);
  // those who were on their way when the server stopped
  for (const march of land.marches.values()) follow(land, march);
  return land;
}
