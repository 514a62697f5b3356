import { DAY } from "#framework/time/seconds";
import type { GrowUpInfo, RankPlayerList } from "#protocol";
import { ChallengeRefusal } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { kept, keptToday, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import type { World } from "../game/world";
import { card, everybody } from "../people/people";
import { taskState } from "./states";

/** Fights and damage of the day, by the number of the beast from 1. */
export const beastsToday = keptToday("beasts", () => ({ fights: 0, bought: 0, damage: [0, 0, 0, 0] }));

/** What counts for one visit of the beast that comes for all. */
const NOTHING_YET = { gold: 0, cash: 0, damage: 0, waitUntil: 0, isSettled: false };
const visits = kept("beast-visit", () => ({ start: 0, end: 0, owed: [] as number[], ...NOTHING_YET }));

/** Hundredths of a percent that one inspiration adds. */
const INSPIRATION = { gold: 500, cash: 1000 };

interface Visit {
  start: number;
  end: number;
}

/** The visits of today, by the server's clock. */
function visitsOf(world: World): Visit[] {
  const base = row("demon_disrupt_base_data", 1);
  if (!base) return [];
  const at = ([hour, minute]: number[]) => world.midnight() + (hour * 60 + minute) * 60;
  return [
    { start: at(base.StartTime1), end: at(base.EndTime1) },
    { start: at(base.StartTime2), end: at(base.EndTime2) },
  ];
}

/** What the beast has left at the end of each eighth of its visit, in ten-thousandths: some hours are busier. */
export const BEAST_LIFE = [9300, 7800, 7100, 5200, 4600, 2700, 1300, 0];

/** The player's part in the last visit that has begun. */
export function visitOf(player: Player) {
  const now = player.now();
  const begun = visitsOf(player.world)
    .filter(({ start }) => start <= now)
    .pop();
  const mine = visits(player);
  if (begun && mine.start !== begun.start) {
    settleVisit(player);
    Object.assign(mine, begun, NOTHING_YET);
  }
  return { mine, isHere: !!begun && now < begun.end, visit: begun };
}

export const inspirationOf = (player: Player) => {
  const { gold, cash } = visits(player);
  return gold * INSPIRATION.gold + cash * INSPIRATION.cash;
};

/** Neighbours strike now and then, each in their own measure: so often, at the end, as somebody who comes back now and then. */
const BLOWS = { visit: 12, day: 3 };

function neighbourDamage(player: Player, blows: number, salt: number): number {
  const { power, level } = card(player);
  const mood = 0.6 + ((level * 7 + salt * 13) % 10) / 12;
  return Math.round(power * mood * blows);
}

type Board = { ranklist: NonNullable<RankPlayerList["ranklist"]>; selfrank: number };

/** Everybody who has done damage, the strongest first. */
function boardOf(player: Player, damageOf: (person: Player) => number): Board {
  const list = everybody(player.world)
    .map((person) => ({ ...card(person), param: damageOf(person) }))
    .filter(({ param }) => param > 0)
    .toSorted((a, b) => b.param - a.param)
    .map((entry, i) => ({ ...entry, rank: i + 1 }));
  const selfrank = list.find(({ uid }) => uid === player.uid)?.rank ?? 0;
  return { ranklist: list as unknown as Board["ranklist"], selfrank };
}

export function visitBoard(player: Player): Board {
  const { visit } = visitOf(player);
  if (!visit) return { ranklist: [], selfrank: 0 };
  return boardOfVisit(player, visit.start, Math.min(1, (player.now() - visit.start) / (visit.end - visit.start)));
}

function boardOfVisit(player: Player, start: number, share: number): Board {
  return boardOf(player, (person) => {
    if (!player.world.known.includes(person)) return neighbourDamage(person, share * BLOWS.visit, 4);
    const theirs = visits(person);
    return theirs.start === start ? theirs.damage : 0;
  });
}

/** A visit's place is settled once, also when the player comes back only at a later one. */
function settleVisit(player: Player): void {
  const mine = visits(player);
  if (mine.damage > 0 && !mine.isSettled) mine.owed.push(boardOfVisit(player, mine.start, 1).selfrank);
  mine.isSettled = true;
}

/** The places whose rewards are due; each is told once. */
export function placesToReward(player: Player): number[] {
  const mine = visits(player);
  if (player.now() >= mine.end) settleVisit(player);
  return mine.owed.splice(0);
}

/** Who did most damage to one of the three beasts today. */
export function beastBoard(player: Player, beast: number): Board {
  const share = (player.world.now() - player.world.midnight()) / DAY;
  return boardOf(player, (person) =>
    player.world.known.includes(person)
      ? beastsToday(person).damage[beast]
      : neighbourDamage(person, share * BLOWS.day, beast),
  );
}

/** The last day on which the player hunted: its places are paid when it is over. */
const hunts = kept("beast-hunt", () => ({ on: 0, damage: [0, 0, 0, 0] }));

export function strikeBeast(player: Player, beast: number, damage: number): void {
  const today = beastsToday(player);
  today.damage[beast] += damage;
  Object.assign(hunts(player), { on: player.world.day(), damage: [...today.damage] });
}

/** For each beast that was hunted on a day that is over, the place there; told once. */
export function hunterPlaces(player: Player): { beast: number; place: number }[] {
  const { on, damage } = hunts(player);
  if (!on || on >= player.world.day()) return [];
  const places = [1, 2, 3].map((beast) => {
    const { selfrank } = boardOf(player, (person) => {
      if (!player.world.known.includes(person)) return neighbourDamage(person, BLOWS.day, beast);
      const theirs = hunts(person);
      return person === player || theirs.on === on ? theirs.damage[beast] : 0;
    });
    return { beast, place: selfrank };
  });
  hunts(player).on = 0;
  return places.filter(({ beast }) => damage[beast] > 0);
}

export function beastFightsLeft(player: Player): number {
  const { freeNumbers = 0 } = row("three_boss_base_data", 1) ?? {};
  const { fights, bought } = beastsToday(player);
  return freeNumbers + bought - fights;
}

/** Counts a further fight and returns its price. */
export function buyBeastFight(player: Player): number {
  const { buyNumbers = 0, coolDownPrice = [] } = row("three_boss_base_data", 1) ?? {};
  const today = beastsToday(player);
  if (today.bought >= buyNumbers) refuse(ChallengeRefusal.NoBeastFightsToBuy);
  return coolDownPrice[Math.min(today.bought++, coolDownPrice.length - 1)];
}

const beastTasks = keptToday("beast-tasks", () => ({ taken: [] as number[] }));

/** Tasks of the day: damage, fights, and beasts that were met. */
export function tasksOf(player: Player): Required<GrowUpInfo>[] {
  const { fights, damage } = beastsToday(player);
  const total = damage[1] + damage[2] + damage[3];
  const done = [total, fights, damage.slice(1).filter(Boolean).length];
  return rows("three_boss_task").map(({ id, Task_type, Task_goalX }) => {
    const param = done[Task_type - 1] ?? 0;
    return { taskid: id, param, state: taskState(beastTasks(player).taken.includes(id), param >= Task_goalX) };
  });
}

export function takeTask(player: Player, id: number): number {
  const { state } = tasksOf(player).find(({ taskid }) => taskid === id) ?? refuse(Refusal.Invalid);
  if (state !== 1) refuse(state ? Refusal.AlreadyTaken : Refusal.ConditionMissing);
  beastTasks(player).taken.push(id);
  return row("three_boss_task", id)?.Reward ?? 0;
}
