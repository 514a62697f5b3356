import { DAY } from "#framework/time/seconds";
import type { GrowUpInfo, TableName, TableRow } from "#protocol";
import { Refusal, TaskState } from "#protocol/requests/common";
import { kept, type Player, workedOut } from "../game/player";
import { refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import { type Count, feats } from "./feats";
import { taskState } from "./states";
import { type Deed, since, type Tally, tallyOf } from "./tally";
import { gift, type Thing } from "./things";

export const groupOf = (id: number) => Math.floor(id / 10000);

const arrivalOf = kept("arrival", ({ world }) => ({ since: world.day() }));

/** The player's own day, from 1. */
export const dayOf = (player: Player) => player.world.day() - arrivalOf(player).since + 1;

/** For the GM console: everything but the clock says that it is the next day. */
export function skipDay(player: Player): void {
  arrivalOf(player).since--;
}

interface Run {
  /** The id of the event that is on; 0 for one that the calendar doesn't name, which never ends. */
  id: number;
  /** Tells one run from the next. */
  run: number;
  start: number;
  end: number;
}

/** What the GM console has opened or closed, by group. It goes before the calendar until its end. */
const orderedOf = kept("ordered-events", () => ({ runs: {} as Record<number, Run & { isOpen: boolean }> }));

/** Opens an event at once for so many days; with none it is over until tomorrow. */
export function orderEvent(player: Player, id: number, days: number): void {
  const start = player.world.now();
  const end = start + (days || 1) * DAY;
  orderedOf(player).runs[groupOf(id)] = { id, run: start, start, end, isOpen: days > 0 };
  beginEvents(player);
}

const calendars = new WeakMap<object, Map<number, TableRow<"event_calendar">[]>>();

/** A group's rows of the calendar. Each message asks for them many times. */
function calendarOf(group: number): readonly TableRow<"event_calendar">[] {
  const all = rows("event_calendar");
  let byGroup = calendars.get(all);
  if (!byGroup) {
    byGroup = new Map();
    for (const event of all) byGroup.set(groupOf(event.id), [...(byGroup.get(groupOf(event.id)) ?? []), event]);
    calendars.set(all, byGroup);
  }
  return byGroup.get(group) ?? [];
}

/** The run of a group's event that is on for a player. */
export const runOf = workedOut((player, group: number): Run | undefined => {
  const ordered = orderedOf(player).runs[group];
  if (ordered && player.world.now() < ordered.end) return ordered.isOpen ? ordered : undefined;
  const events = calendarOf(group);
  if (events.length === 0) return { id: 0, run: 0, start: 0, end: Infinity };
  const { world } = player;
  for (const { id, days, pause = 0, first = 0, from } of events) {
    const cycle = days + pause;
    const day = from ? dayOf(player) - from : (world.day() + cycle - first) % cycle;
    if (day < 0 || day >= days) continue;
    const start = world.midnight(-day);
    return { id, run: from ? id : start, start, end: world.midnight(days - day) - 1 };
  }
  return undefined;
});

/** What the calendar gives a group's event to read. */
export const paramOf = (group: number): string[] => calendarOf(group)[0]?.param ?? [];

export const isRunning = (player: Player, group: number) => runOf(player, group) !== undefined;

/** A part of the player's state that begins anew with each run of an event. */
export function keptDuring<T extends object>(group: number, name: string, make: (player: Player) => T) {
  const runs = kept(name, (player) => ({ run: -1, ...make(player) }));
  return (player: Player): T => {
    const kept = runs(player);
    const run = runOf(player, group)?.run ?? -1;
    return kept.run === run ? kept : Object.assign(kept, make(player), { run });
  };
}

/** The counts when an event began. In one without an end everything counts. */
const countsBefore = (player: Player, group: number) =>
  keptDuring(group, `event-${group}`, () => ({
    tally: runOf(player, group)?.id === 0 ? null : ({ ...tallyOf(player) } as Partial<Tally>),
  }))(player).tally;

/** Counting begins with the events, not when the player first looks at them. */
export function beginEvents(player: Player): void {
  for (const group of new Set(rows("event_calendar").map(({ id }) => groupOf(id)))) countsBefore(player, group);
}

/** How much of it came during the event. */
export const during = (player: Player, group: number, deed: Deed) =>
  since(countsBefore(player, group), tallyOf(player), deed);

/** What a table's word counts: how far the player has come, else what was done since the event began. */
export const progress = (player: Player, group: number, word: string) =>
  (feats as Record<string, Count>)[word]?.(player) ?? during(player, group, word as Deed);

type Light = (player: Player) => { group: number; state?: boolean; ifnew?: boolean }[];
const lights: Light[] = [];

/** Adds red dots and "new" marks of events. Called while the server starts, so the tables aren't there yet. */
export const lightBy = (light: Light) => lights.push(light);

/** Lights the red dot of an event while something waits there. */
export const lightWhen = (group: number, isDue: (player: Player) => boolean) =>
  lightBy((player) => [{ group, state: isRunning(player, group) && isDue(player) }]);

/** The events' red dots: `index` is that of `DseRedDotInfo`. */
export const eventDots = workedOut((player) => {
  const all = lights.flatMap((light) => light(player));
  return [...new Set(all.map(({ group }) => group))].map((group) => {
    const own = all.filter((one) => one.group === group);
    return { index: group * 10_000, state: own.some(({ state }) => state), ifnew: own.some(({ ifnew }) => ifnew) };
  });
});

interface Rules<N extends TableName> {
  /** What the player has done for a row, and how much of it the row asks for. */
  count(player: Player, row: TableRow<N>): number;
  goal(row: TableRow<N>): number;
  gift(row: TableRow<N>, player: Player): number;
}

/** The gifts of an event: one for each row of a table, once while the event runs. */
export class EventGifts<N extends TableName> {
  private readonly takenOf;

  /** @param name for a second list of gifts in the same table */
  constructor(
    private readonly group: number,
    private readonly table: N,
    private readonly rules: Rules<N>,
    name: string = table,
  ) {
    this.takenOf = keptDuring(group, `${name}-gifts`, () => ({ ids: [] as number[] }));
    lightWhen(group, (player) => this.tasks(player).some(({ state }) => state === TaskState.Done));
  }

  /** How far the player is. */
  tasks(player: Player): Required<GrowUpInfo>[] {
    return rows(this.table).map((one) => this.task(player, one));
  }

  claim(player: Player, id: number): Thing[] {
    if (!isRunning(player, this.group)) refuse(Refusal.ActivityOver);
    const wanted = row(this.table, id) ?? refuse(Refusal.Invalid);
    const { state } = this.task(player, wanted);
    if (state !== TaskState.Done) refuse(state ? Refusal.AlreadyTaken : Refusal.ConditionMissing);
    this.takenOf(player).ids.push(id);
    return gift(this.rules.gift(wanted, player));
  }

  private task(player: Player, one: TableRow<N>) {
    const param = this.rules.count(player, one);
    const isTaken = this.takenOf(player).ids.includes(one.id);
    const isReached = isRunning(player, this.group) && param >= this.rules.goal(one);
    return { taskid: one.id, param, state: taskState(isTaken, isReached) };
  }
}
