import type { GrowUpInfo, TableName, TableRow } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { kept, type Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import type { World } from "../game/world";
import { type Tally, tallyOf } from "./tally";
import { gain, gift, type Thing } from "./things";

const DAY = 86400;

export const groupOf = (id: number) => Math.floor(id / 10000);

/** An event lasts so many days and then begins anew. Those that the calendar doesn't name never end. */
export function timesOf(world: World, group: number): { start: number; end: number } {
  const days = rows("event_calendar").find(({ id }) => groupOf(id) === group)?.days;
  if (!days) return { start: 0, end: Infinity };
  const start = world.midnight() - (world.day() % days) * DAY;
  return { start, end: start + days * DAY - 1 };
}

/** A part of the player's state that begins anew with each run of an event. */
export function keptDuring<T extends object>(group: number, name: string, make: (player: Player) => T) {
  const runs = kept(name, (player) => ({ start: -1, ...make(player) }));
  return (player: Player): T => {
    const run = runs(player);
    const { start } = timesOf(player.world, group);
    return run.start === start ? run : Object.assign(run, make(player), { start });
  };
}

/** The counts when an event began. In one without an end everything counts. */
const countsBefore = (player: Player, group: number) =>
  keptDuring(group, `event-${group}`, () => ({
    tally: timesOf(player.world, group).start ? { ...tallyOf(player) } : null,
  }))(player).tally;

/** Counting begins with the events, not when the player first looks at them. */
export function beginEvents(player: Player): void {
  for (const { id } of rows("event_calendar")) countsBefore(player, groupOf(id));
}

/** How much of it came during the event. */
export const during = (player: Player, group: number, what: keyof Tally) =>
  tallyOf(player)[what] - (countsBefore(player, group)?.[what] ?? 0);

/** The result of a request that may bring things, and what it brought. */
export function tryToGain(player: Player, act: () => Thing[]): { res: number; drops: Thing[] } {
  let drops: Thing[] = [];
  const res = attempt(() => {
    drops = gain(player, act());
  });
  return { res, drops };
}

interface Rules<N extends TableName> {
  /** What the player has done for a row, and how much of it the row asks for. */
  count(player: Player, row: TableRow<N>): number;
  goal(row: TableRow<N>): number;
  gift(row: TableRow<N>): number;
}

/** The gifts of an event: one for each row of a table, once while the event runs. */
export class EventGifts<N extends TableName> {
  private readonly takenOf;

  /** @param name for a second list of gifts in the same table */
  constructor(
    group: number,
    private readonly table: N,
    private readonly rules: Rules<N>,
    name: string = table,
  ) {
    this.takenOf = keptDuring(group, `${name}-gifts`, () => ({ ids: [] as number[] }));
  }

  /** How far the player is. `state`: 0 not there yet, 1 the gift waits, 2 it has been taken. */
  tasks(player: Player): Required<GrowUpInfo>[] {
    return rows(this.table).map((one) => this.task(player, one));
  }

  claim(player: Player, id: number): Thing[] {
    const wanted = row(this.table, id) ?? refuse(Refusal.Invalid);
    const { state } = this.task(player, wanted);
    if (state !== 1) refuse(state ? Refusal.AlreadyTaken : Refusal.ConditionMissing);
    this.takenOf(player).ids.push(id);
    return gift(this.rules.gift(wanted));
  }

  private task(player: Player, one: TableRow<N>) {
    const param = this.rules.count(player, one);
    const isTaken = this.takenOf(player).ids.includes(one.id);
    return { taskid: one.id, param, state: isTaken ? 2 : param >= this.rules.goal(one) ? 1 : 0 };
  }
}
