import type { World } from "../game/world";
import { allGuilds } from "../people/guilds";
import { enterBeasts } from "./beasts";
import { hallOf } from "./halls";
import { Land } from "./land";

const lands = new WeakMap<World, Land>();

/** The land of a world, if anybody has looked at it. */
export const knownLand = (world: World) => lands.get(world);

export function landOf(world: World): Land {
  const known = lands.get(world);
  if (known) return known;
  const land = new Land(world);
  lands.set(world, land);
  for (const guild of allGuilds(world)) hallOf(land, guild);
  enterBeasts(land);
  return land;
}
