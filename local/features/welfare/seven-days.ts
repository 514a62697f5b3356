/*
 * Runs the event of the seven days: daily tasks, goals, a shop, and boxes for the points earned.
 * The tables count days across several runs of the event, so rows are first mapped to days 1 to 7
 * of the present run. Daily tasks are measured between snapshots of the tally that the pass takes
 * when a day begins, while goals use the progress of the event. Claims write ids into the record
 * kept for the event, and states, points, dots and answers are all worked out from it. Each answer
 * is built after the operation, with a full summary and the lists that it touches.
 */
import { DAY } from "#framework/time/seconds";
import type { DceSevenDayGoals, DseSevenDayGoals, MessageFields, TableRow } from "#protocol";
import { Refusal, TaskState } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { SevenDayGoals } from "#protocol/requests/welfare";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { type Player, workedOut } from "../../game/player";
import { refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { keptDuring, lightWhen, progress, runOf } from "../../own/events";
import { claimableFirst, taskState } from "../../own/states";
import { type Deed, morningOf, since, type Tally, tallyOf } from "../../own/tally";
import { gift, pay, type Thing, thing } from "../../own/things";

/**
 * Must stay in ascending order, because doneOn takes the first later day it finds.
 */
const DAYS = [1, 2, 3, 4, 5, 6, 7];

/**
 * taken holds claimed tasks and goals together, so an id must not occur in both tables. bought
 * counts purchases by offer, and a missing entry means none.
 */
const sevenDays = keptDuring(EventGroup.SevenDays, "seven-days", () => ({
  /** What had been done when each day began. */
  mornings: {} as Record<number, Partial<Tally>>,
  taken: [] as number[],
  boxes: [] as number[],
  bought: {} as Record<number, number>,
}));

/**
 * Two and a half days after the start it is day 3. Without a run the start is Infinity and the
 * result -Infinity, which is none of the DAYS and earlier than all of them.
 */
const dayNow = (player: Player) =>
  Math.floor((player.world.now() - (runOf(player, EventGroup.SevenDays)?.start ?? Infinity)) / DAY) + 1;

/** The event comes several times in a row: the last digit of its id says which time it is. */
const cycle = (player: Player) => (runOf(player, EventGroup.SevenDays)?.id ?? 0) % 10;
/** The tables count its days on and on. */
const dayOf = (player: Player, { day }: { day: number }) => day - DAYS.length * (cycle(player) - 1);

/**
 * The tables whose rows belong to a day.
 */
type Listed = "sevendays_recharge" | "sevendays_goal" | "sevendays_exchange";

/** What somebody asks for belongs to the days that are on. */
function find<N extends Listed>(player: Player, table: N, id: number): TableRow<N> & { on: number } {
  const wanted = row(table, id) ?? refuse(Refusal.Invalid);
  const on = dayOf(player, wanted);
  // In the second run a row of day 9 becomes day 2, while one of day 3 becomes -4 and is refused.
  // Without a run the cycle is 0, which moves day 1 to 8 and so out of reach as well.
  return DAYS.includes(on) ? { ...wanted, on } : refuse(Refusal.Invalid);
}

/**
 * Boxes belong to a run as a whole, not to a day.
 */
const boxesOf = (player: Player) => rows("sevendays_points").filter(({ circle }) => circle === cycle(player));

/** What was done on one of the days, also when it has gone by. */
function doneOn(player: Player, day: number, deed: Deed): number {
  const { mornings } = sevenDays(player);
  // No snapshot means that the day is still to come or that the player wasn't seen on it.
  if (!mornings[day]) return 0;
  // Skips days without a snapshot: with mornings 1 and 4, day 1 is measured up to morning 4. The
  // latest day has no later morning and runs up to the present tally.
  const next = DAYS.find((later) => later > day && mornings[later]);
  return since(mornings[day], next ? mornings[next] : tallyOf(player), deed);
}

const stateOf = (player: Player, id: number, isDone: boolean) =>
  taskState(sevenDays(player).taken.includes(id), isDone);

/**
 * The daily tasks of one day, each with its count and state.
 */
const tasksOf = workedOut((player, wanted: number) =>
  rows("sevendays_recharge")
    .filter((task) => dayOf(player, task) === wanted)
    .map(({ id, Counts, TaskCount }) => {
      const count = doneOn(player, wanted, Counts as Deed);
      // The count shown stops at the target, so 5 of 3 is sent as 3, but the state is judged by
      // the full count.
      return { id, count: Math.min(count, TaskCount), state: stateOf(player, id, count >= TaskCount) };
    }),
);

/**
 * The goals of one day. Their count doesn't depend on the day they are listed under, so a goal of
 * a later day can be fulfilled before it may be claimed.
 */
const goalsOf = workedOut((player, wanted: number) =>
  rows("sevendays_goal")
    .filter((goal) => dayOf(player, goal) === wanted)
    .map(({ id, Counts, Task_goalN, Task_type }) => {
      const count = progress(player, EventGroup.SevenDays, Counts);
      // Type 5 is fulfilled from below: with a target of 100, a count of 99 is done and 100 is
      // not. The other types are done from 100 on.
      const isDone = Task_type === 5 ? count < Task_goalN : count >= Task_goalN;
      // Type 7 shows its count uncapped, so 12 of 10 stays 12.
      return { id, count: Task_type === 7 ? count : Math.min(count, Task_goalN), state: stateOf(player, id, isDone) };
    }),
);

/**
 * The points are summed anew from the claimed rows of this run instead of being stored, so they
 * can't drift from taken.
 */
function activeness(player: Player): number {
  const { taken } = sevenDays(player);
  const points = [...rows("sevendays_recharge"), ...rows("sevendays_goal")].filter(
    (task) => taken.includes(task.id) && DAYS.includes(dayOf(player, task)),
  );
  return points.reduce((sum, { Points }) => sum + Points, 0);
}

/**
 * Serves both tables, since their claims differ only in the list that holds the state.
 */
function claim(player: Player, table: "sevendays_recharge" | "sevendays_goal", id: number): Thing[] {
  const { on, Reward } = find(player, table, id);
  // Later days are closed, but days gone by can still be claimed.
  if (on > dayNow(player)) refuse(Refusal.TooSoon);
  // Reads the very list that is sent to the client, so what is shown there as done can be claimed.
  const list = table === "sevendays_goal" ? goalsOf(player, on) : tasksOf(player, on);
  const state = list.find((task) => task.id === id)?.state;
  if (state !== TaskState.Done) refuse(state === TaskState.Claimed ? Refusal.AlreadyTaken : Refusal.ConditionMissing);
  // Also raises the activeness, which is summed from this list.
  sevenDays(player).taken.push(id);
  return gift(Reward);
}

function openBox(player: Player, id: number): Thing[] {
  // A box of another run isn't found and counts as invalid.
  const { points, giftid } = boxesOf(player).find((box) => box.id === id) ?? refuse(Refusal.Invalid);
  const { boxes } = sevenDays(player);
  if (boxes.includes(id)) refuse(Refusal.AlreadyTaken);
  // Opening spends no points: with 45 points, boxes at 20 and at 40 can both be opened, once each.
  if (activeness(player) < points) refuse(Refusal.ConditionMissing);
  boxes.push(id);
  return gift(giftid);
}

function buy(player: Player, id: number): Thing[] {
  const { on, Limit, Cost, GiftID } = find(player, "sevendays_exchange", id);
  const { bought } = sevenDays(player);
  // Offers of earlier days stay on sale; only those of later days are closed.
  if (on > dayNow(player)) refuse(Refusal.NotOpen);
  // With a Limit of 2 the third purchase is refused.
  if ((bought[id] ?? 0) >= Limit) refuse(Refusal.NoPurchasesLeft);
  // Paid before the purchase is counted, so a refused payment doesn't use up the limit.
  pay(player, [thing(DropType.Cash, 0, Cost)]);
  bought[id] = (bought[id] ?? 0) + 1;
  return gift(GiftID);
}

function act(player: Player, { type, param }: DceSevenDayGoals): Thing[] {
  // Stands before everything else, so that even a mere look is refused when no run is on.
  if (runOf(player, EventGroup.SevenDays) === undefined) refuse(Refusal.ActivityOver);
  if (type === SevenDayGoals.State || type === SevenDayGoals.Offers) return [];
  if (type === SevenDayGoals.Buy) return buy(player, param);
  if (type === SevenDayGoals.ClaimTask) return claim(player, "sevendays_recharge", param);
  if (type === SevenDayGoals.ClaimGoal) return claim(player, "sevendays_goal", param);
  return type === SevenDayGoals.OpenBox ? openBox(player, param) : refuse(Refusal.NotOpen);
}

/** What every answer carries in full. */
function summary(player: Player): MessageFields<DseSevenDayGoals> {
  // A day is complete once all its tasks and goals are claimed, and this is told for all seven
  // days. The dots go only as far as today, because what is done for later days can't be claimed
  // yet.
  const now = dayNow(player);
  const lists = DAYS.map((day) => ({ day, mission: tasksOf(player, day), goal: goalsOf(player, day) }));
  const waits = (list: { state: number }[]) => list.some(({ state }) => state === TaskState.Done);
  return {
    activeness: activeness(player),
    awardgroup: sevenDays(player).boxes,
    complete: lists.map(({ mission, goal }) => [...mission, ...goal].every(({ state }) => state === TaskState.Claimed)),
    reddotdaylist: lists
      .filter(({ day }) => day <= now)
      .map(({ mission, goal }) => ({ mission: waits(mission), goal: waits(goal), shop: false })),
  };
}

/** The lists that an answer carries by its operation. */
function lists(player: Player, { day, type }: DceSevenDayGoals): MessageFields<DseSevenDayGoals> {
  // A look at the state brings tasks and goals, a claim only the list it changed, and the shop
  // comes with its own two operations. The other lists are sent empty.
  const tasks = type === SevenDayGoals.State || type === SevenDayGoals.ClaimTask;
  const goals = type === SevenDayGoals.State || type === SevenDayGoals.ClaimGoal;
  const offers = type === SevenDayGoals.Buy || type === SevenDayGoals.Offers;
  return {
    missiondata: tasks ? claimableFirst(tasksOf(player, day)) : [],
    goalsdata: goals ? claimableFirst(goalsOf(player, day)) : [],
    shopdata: rows("sevendays_exchange")
      .filter((offer) => offers && dayOf(player, offer) === day)
      .map(({ id }) => ({ id, count: sevenDays(player).bought[id] ?? 0 })),
  };
}

/** Something can be claimed, a box included. */
function isDue(player: Player): boolean {
  // Boxes need a look of their own, because the dots by day cover only tasks and goals.
  const { boxes } = sevenDays(player);
  const points = activeness(player);
  const isFull = boxesOf(player).some((box) => box.points <= points && !boxes.includes(box.id));
  return isFull || !!summary(player).reddotdaylist?.some(({ mission, goal }) => mission || goal);
}

lightWhen(EventGroup.SevenDays, isDue);

export default {
  shows: [
    show<Record<number, number>>((player, known) => {
      // The empty record serves as the last known state, so when a run begins each goal differs
      // from it and is sent.
      if (!runOf(player, EventGroup.SevenDays)) return {};
      const goals = DAYS.flatMap((day) => goalsOf(player, day));
      for (const { id, count } of goals) {
        // On the very first look there is nothing to compare with; the counts are only remembered.
        if (known && known[id] !== count) {
          player.send("DseUpdateSevenDayGoalsInfo", { tasktype: id, param: count });
        }
      }
      // Becomes known at the next look.
      return Object.fromEntries(goals.map(({ id, count }) => [id, count]));
    }),
  ],
  pass(player) {
    const day = dayNow(player);
    // Only the first pass of a day takes the snapshot; replacing it later would wipe out what was
    // done since. The copy keeps it apart from later changes to the morning's tally. Outside the
    // seven days nothing is written.
    if (DAYS.includes(day)) sevenDays(player).mornings[day] ??= { ...morningOf(player) };
  },
  fills: {
    DseSevenDayGoals: {
      missiondata: [1, 2],
      goalsdata: [1, 3],
      shopdata: [4, 5],
      droplist: [2, 3, 4, 6],
      reddotdaylist: "always",
      awardgroup: "always",
      complete: "always",
      activeness: "always",
    },
  },
  on: {
    DceSevenDayGoals(player, request) {
      answer(
        player,
        "DseSevenDayGoals",
        request,
        () => act(player, request),
        (droplist) => ({ ...summary(player), ...lists(player, request), droplist }),
      );
    },
  },
} satisfies Feature;
