import { Player } from "../game/player";
import type { World } from "../game/world";
import { outfit } from "../own/equipment";
import { FROM_THE_FRONT, newSpirit } from "../own/spirits";
import { powerOf } from "../own/strength";

export interface Resident {
  name: string;
  level: number;
  vip: number;
  head: number;
  frame: number;
  /** The line-up, from the front. */
  spirits: number[];
  /** How well these are kept beyond their level, from 0 to 1; without it as well as most players keep them. */
  mastery?: number;
}

const boughtForVip = [0, 60, 300, 1000, 2000, 5000, 10000, 20000, 40000];

/** What somebody owns beside the spirits: nothing at first, and in the end as much as the best players. */
const belongings = (mastery: number) => ({
  // the best keep those that long players have
  ...(mastery < 0.6 && { incanters: { list: [] } }),
  equipment: outfit(
    FROM_THE_FRONT.slice(0, Math.round(mastery * 3)),
    Math.min(4, 1 + Math.floor(mastery * 4)),
    mastery,
  ),
  guardians: mastery > 0.3 ? { owned: { 10500: Math.ceil(mastery * 4) }, fighting: 10500 } : { owned: {}, fighting: 0 },
  institute: {
    levels: { 1001: Math.round(mastery * 4), 1002: Math.round(mastery * 3), 1003: Math.round(mastery * 2) },
  },
});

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
  const places = Object.fromEntries(spirits.map((tid, i) => [FROM_THE_FRONT[i], tid]));
  const record = { name, level, bought: boughtForVip[vip], head, frame };
  const owned = mastery === undefined ? {} : belongings(mastery);
  const known = spirits.slice(0, Math.round((mastery ?? 1) * spirits.length));
  const codex = { active: known.map((tid) => 10 * tid) };
  const own = { record, spirits: { list }, "line-up": { places }, codex, ...owned, ...parts };
  const player = new Player(world, name, uid, own, false);
  strengths.set(player, 0);
  return player;
}

const strengths = new WeakMap<Player, number>();

/** The strength of anybody's line-up. Lists ask for many people at once, and those who live here never change theirs. */
export function strengthOf(person: Player): number {
  const strength = strengths.get(person) || powerOf(person);
  if (strengths.has(person)) strengths.set(person, strength);
  return strength;
}
