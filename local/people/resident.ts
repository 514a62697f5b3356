import { Player } from "../game/player";
import type { World } from "../game/world";
import { newSpirit } from "../own/spirits";

export interface Resident {
  name: string;
  level: number;
  vip: number;
  head: number;
  frame: number;
  /** The line-up. */
  spirits: number[];
  /** How well these are kept beyond their level, from 0 to 1; without it as well as most players keep them. */
  mastery?: number;
}

const boughtForVip = [0, 60, 300, 1000, 2000, 5000, 10000, 20000, 40000];

/** Somebody who lives here whether anybody else plays or not: a player like all others, only never at a screen. */
export function resident(world: World, uid: string, who: Resident, parts: Record<string, object> = {}): Player {
  const { name, level, vip, head, frame, spirits, mastery } = who;
  const usual = { breakthrough: Math.min(4, Math.floor(level / 12)), star: Math.floor(Math.max(0, level - 15) / 10) };
  // five breakthroughs, and the same once more after the advance
  const steps = Math.round((mastery ?? 0) * 9);
  const kept = { breakthrough: steps % 6, upgraded: Math.floor(steps / 6), star: Math.round((mastery ?? 0) * 7) };
  const growth = mastery === undefined ? usual : kept;
  const list = spirits.map((tid, place) => ({
    ...newSpirit(tid),
    level: Math.max(1, Math.min(50, level - 2 * place)),
    ...growth,
  }));
  const places = Object.fromEntries(spirits.map((tid, place) => [place + 1, tid]));
  const record = { name, level, bought: boughtForVip[vip], head, frame };
  return new Player(world, name, uid, { record, spirits: { list }, "line-up": { places }, ...parts });
}
