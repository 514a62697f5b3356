/*
 * Counts what a player does during the evening and pays for the tasks this fulfils. `pass` takes
 * one copy of the tally when it first finds the player in the evening and another when it first
 * finds the evening over. `tasks` works out progress from the difference between them, and the
 * light, the claim and the answer all rely on it.
 */
import { Refusal, TaskState } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { TonightTask } from "#protocol/requests/welfare";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { lightWhen } from "../../own/events";
import { taskState } from "../../own/states";
import { type Deed, since, type Tally, tallyOf } from "../../own/tally";
import { gift, type Thing } from "../../own/things";

const tonight = keptToday("tonight", () => ({
  /** The counts at the beginning of the evening, and at its end. */
  before: null as Partial<Tally> | null,
  after: null as Partial<Tally> | null,
  taken: [] as number[],
}));

function isEvening(player: Player): boolean {
  const { startTime, endTime } = rows("tonight_task_base")[0];
  const minutes = ([hour, minute]: number[]) => 60 * hour + minute;
  const now = (player.now() - player.world.midnight()) / 60;
  // The start belongs to the evening and the end doesn't. A start of [18, 30] is minute 60 * 18 +
  // 30 = 1110.
  return now >= minutes(startTime) && now < minutes(endTime);
}

function tasks(player: Player) {
  const { before, after, taken } = tonight(player);
  return rows("tonight_task_data").map(({ id, Counts, Count }) => {
    // Until the evening ends the live tally stands in for `after`. Without a first copy nothing
    // counts.
    const done = before ? since(before, after ?? tallyOf(player), Counts as Deed) : 0;
    return { id, count: Math.min(done, Count), state: taskState(taken.includes(id), done >= Count) };
  });
}

lightWhen(EventGroup.TonightTasks, (player) => tasks(player).some(({ state }) => state === TaskState.Done));

function claim(player: Player, id: number): Thing[] {
  const state = tasks(player).find((task) => task.id === id)?.state;
  // State 1 is done but not yet taken. State 0 and an unknown id, which has no state, both come
  // out as a missing condition; any other state means the task was taken.
  if (state !== 1) refuse(state ? Refusal.AlreadyTaken : Refusal.ConditionMissing);
  tonight(player).taken.push(id);
  return gift(row("tonight_task_data", id)?.Giftid);
}

export default {
  pass(player) {
    const evening = tonight(player);
    if (isEvening(player)) {
      // `??=` keeps the first copy, so later passes don't wipe out progress. Clearing `after` lets
      // the count run on if the evening is found to be open again.
      evening.before ??= { ...tallyOf(player) };
      evening.after = null;
    } else if (evening.before) evening.after ??= { ...tallyOf(player) };
  },
  fills: {
    DseTonightTaskOpt: { tasklist: "always", droplist: [2] },
  },
  on: {
    DceTonightTaskOpt(player, { type, taskid }) {
      const act = () => (type === TonightTask.Claim ? claim(player, taskid) : []);
      answer(player, "DseTonightTaskOpt", { type, taskid }, act, (droplist) => ({ tasklist: tasks(player), droplist }));
    },
  },
} satisfies Feature;
