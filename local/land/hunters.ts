import { anyOf, randomBelow, shuffled } from "../game/chance";
import type { Player } from "../game/player";
import { type Guild, guildOf } from "../people/guilds";
import { neighboursOf } from "../people/neighbours";
import { distance } from "./ground";
import { hallOf } from "./halls";
import type { Land } from "./land";
import { setOut, wayTo } from "./marches";

/** Hunters go for one of so many beasts near a hall. */
const CHOICE = 5;
/** So many neighbours are out at once, and one more sets out after so many seconds. */
const COMPANY = 18;
const PAUSE = 1;
const SPREAD = 4;

const homeOf = (land: Land, person: Player) => hallOf(land, guildOf(person) as Guild);

/** The neighbours hunt while somebody looks. */
export function stir(land: Land): void {
  for (const player of land.watchers) if (!player.session) land.watchers.delete(player);
  const now = land.world.now();
  if (now < land.nextHunt || !land.watchers.size) return;
  land.nextHunt = now + PAUSE + randomBelow(SPREAD);
  const [person] = idle(land);
  if (person && land.marches.size < COMPANY) hunt(land, person);
}

/** Whoever looks at a quiet land finds some on their way already. */
export function wake(land: Land): void {
  for (const person of idle(land).slice(0, Math.max(0, COMPANY / 2 - land.marches.size))) hunt(land, person, true);
}

const idle = (land: Land) =>
  shuffled([...neighboursOf(land.world).values()].map(({ player }) => player)).filter(
    (one) => guildOf(one) && !land.marches.has(one.uid),
  );

/** Half of them go for what is near those who look: there is always something to see. */
function hunt(land: Land, person: Player, isUnderWay = false): void {
  const home = homeOf(land, person);
  const watcher = anyOf([...land.watchers].filter(guildOf));
  const middle = watcher && randomBelow(2) ? homeOf(land, watcher) : home;
  const near = [...land.beasts.keys()].sort((a, b) => distance(middle, a) - distance(middle, b)).slice(0, CHOICE);
  if (!near.length) return;
  const goal = anyOf(near);
  setOut(land, person, goal, { ago: isUnderWay ? randomBelow(wayTo(person, home, goal)) : 0 });
}
