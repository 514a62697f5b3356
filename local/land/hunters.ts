import { anyOf } from "../game/chance";
import { type Guild, guildOf } from "../people/guilds";
import { neighboursOf } from "../people/neighbours";
import { distance } from "./ground";
import { hallOf } from "./halls";
import type { Land } from "./land";
import { setOut } from "./marches";

/** Neighbours go for one of so many beasts near their hall. */
const CHOICE = 5;

/** The neighbours hunt while somebody looks. */
export function stir(land: Land): void {
  for (const player of land.watchers) if (!player.session) land.watchers.delete(player);
  if (!land.watchers.size || !land.beasts.size) return;
  const idle = [...neighboursOf(land.world).values()]
    .map(({ player }) => player)
    .filter((one) => guildOf(one) && !land.marches.has(one.uid));
  if (!idle.length) return;
  const person = anyOf(idle);
  const home = hallOf(land, guildOf(person) as Guild);
  const near = [...land.beasts.keys()].sort((a, b) => distance(home, a) - distance(home, b));
  setOut(land, person, anyOf(near.slice(0, CHOICE)));
}
