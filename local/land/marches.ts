import { Refusal } from "#protocol/requests/common";
import { DropType } from "#rules/drop-type";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import { badgesOf } from "../own/hunt-master";
import { researchBonus } from "../own/research";
import { pay, thing } from "../own/things";
import { guildOf } from "../people/guilds";
import { card } from "../people/people";
import { strike } from "./blows";
import { distance } from "./ground";
import { hallOf } from "./halls";
import type { Land, March } from "./land";

/** Seconds that a march stays at its beast. */
const STAY = 3;

/** Seconds that somebody takes from one city to another. */
export function wayTo(person: Player, from: number, to: number): number {
  const pace = (row("guild_world_base", 1)?.time ?? 6) * Math.max(0, 1 - researchBonus(person, "march") / 10_000);
  return Math.max(1, Math.ceil(distance(from, to) * pace));
}

const marchOf = (land: Land, { uid }: Player) => land.marches.get(uid) ?? refuse(Refusal.ConditionMissing);

interface Journey {
  /** How often the march attacks. */
  times?: number;
  /** So many seconds ago it set out. */
  ago?: number;
}

/** Sends somebody to a beast; the rest happens by itself. */
export function setOut(land: Land, person: Player, targetcity: number, { times = 1, ago = 0 }: Journey = {}): void {
  const guild = guildOf(person) ?? refuse(Refusal.NotInGuild);
  if (land.marches.has(person.uid)) refuse(Refusal.Busy);
  const homecity = hallOf(land, guild);
  const way = wayTo(person, homecity, targetcity);
  const start = land.world.now() - Math.min(ago, way - 1);
  follow(land, {
    uid: person.uid,
    name: card(person).name,
    targetcity,
    homecity,
    isattack: false,
    logos: badgesOf(person),
    times,
    way,
    starttime: String(start),
    attacktime: String(start + way),
    finishtime: String(start + 2 * way + STAY),
  });
}

/** Back at once, from wherever the march is. */
export function recall(land: Land, player: Player): void {
  const march = marchOf(land, player);
  if (march.isattack) refuse(Refusal.ConditionMissing);
  pay(player, [thing(DropType.Item, row("guild_world_base", 1)?.cost ?? 0)]);
  const now = land.world.now();
  const spent = now - Number(march.starttime);
  const times = { starttime: String(now), attacktime: String(now), finishtime: String(now + spent) };
  follow(land, { ...march, ...times, isattack: true });
}

/** Gets there sooner by so many seconds, and goes on from where it is: the times before that are moved along. */
export function hurry(land: Land, player: Player, seconds: number): void {
  const march = marchOf(land, player);
  const now = land.world.now();
  const [start, arrival, end] = [march.starttime, march.attacktime, march.finishtime].map(Number);
  const soon = (time: number) => Math.max(now + 1, time - seconds);
  /** When it would have set out from there at its new pace. */
  const since = (from: number, to: number, goal: number) =>
    Math.floor(now - ((now - from) / Math.max(1, to - now)) * (goal - now));
  const isBack = march.isattack;
  const goal = soon(isBack ? end : arrival);
  const times = isBack
    ? [start - 1, since(arrival, end, goal), goal]
    : [since(start, arrival, goal), goal, goal + end - arrival];
  const [starttime, attacktime, finishtime] = times.map(String);
  follow(land, { ...march, starttime, attacktime, finishtime });
}

/**
 * All marches for somebody who hasn't seen them set out. He can't know where a recalled one turned round: for him it comes
 * from its goal, at times that lead it past where it is.
 */
export function marchList({ marches }: Land): March[] {
  return [...marches.values()].map((march) => {
    if (march.starttime !== march.attacktime) return march;
    const { way } = march;
    const arrival = Number(march.finishtime) - way;
    return { ...march, starttime: String(arrival - way), attacktime: String(arrival) };
  });
}

/** Those who are at home in a hall that has moved go there. */
export function rehouse(land: Land, from: number, to: number): void {
  for (const march of land.marches.values()) if (march.homecity === from) follow(land, { ...march, homecity: to });
}

export function dropMarch(land: Land, uid: string): void {
  if (land.marches.delete(uid)) land.tell("DseGuildBigEarthDelPlayer", { uid });
}

/** Tells of a march's new times, and keeps them. */
export function follow(land: Land, march: March): void {
  const { uid } = march;
  land.marches.set(uid, march);
  land.tell("DseGuildBigEarthUpdatePlayer", { playerdata: march });
  const at = (time: unknown, act: () => void) =>
    land.world.after(
      Math.max(0, 1000 * (Number(time) - land.world.now())),
      () => land.marches.get(uid) === march && act(),
    );
  if (!march.isattack) at(march.attacktime, () => strike(land, march));
  at(march.finishtime, () => dropMarch(land, uid));
}
