/*
 * Lists the goals of one day and keeps them current while the page is open. A full answer replaces
 * `goals`; a single update changes one entry, tells the hub whether that goal is now reached, and
 * redraws. The base page sorts the rows and sends the claims.
 */
import { registered } from "#engine";
import {
  CfgHead,
  type DseSevenDayGoals,
  type DseUpdateSevenDayGoalsInfo,
  MsgHead,
  type SevenDaysGoalData,
  type TableRow,
} from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { SevenDayGoals } from "#protocol/requests/welfare";
import { Game, text } from "#runtime";
import { type Reward, TASK_STATES } from "../reward-row";
import { DayPage } from "./day-page";
import { today } from "./days";

const COUNTED = 1;
/**
 * Goals of this type are reached from above, such as a place in a ranking: for 100, 99 is enough
 * and 100 is not.
 */
const LESS = 5;
const POWER = 7;

function progressOf({ Progress, Task_type, Task_goalN }: TableRow<"sevendays_goal">, count: number): string {
  if (Task_type === POWER) return `${text("activity.cutpower")}${count}`;
  // A counted goal reads "4/5"; any other shows only whether it is reached, as "0/1" or "1/1".
  return Progress === COUNTED ? `${count}/${Task_goalN}` : count < Task_goalN ? "0/1" : "1/1";
}

/** The goals of one of the seven days. They count from the first to the last. */
@registered("game.ui.sevenDays.SevenDaysMuBiao")
export class SevenDaysMuBiao extends DayPage {
  protected override readonly claim = SevenDayGoals.ClaimGoal;
  private goals: SevenDaysGoalData[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.goals = [];
    this.listen(MsgHead.DseSevenDayGoals, this.answered);
    this.listen(MsgHead.DseUpdateSevenDayGoalsInfo, this.moved);
  }

  private answered({ res, day, goalsdata }: DseSevenDayGoals): void {
    // Claims and offers are answered by the same message, so an answer without goals must not wipe
    // the list.
    if (res || day !== this.day || goalsdata.length === 0) return;
    this.goals = goalsdata;
    this.draw(this.goals);
  }

  /** A goal has come nearer while the player looks on. */
  private moved({ tasktype, param }: DseUpdateSevenDayGoalsInfo): void {
    // Before the first full answer there is nothing to update.
    if (!this.goals.length) return;
    // A claimed goal is not found, so late news can't make it claimable again.
    const goal = this.goals.find(({ id, state }) => id === tasktype && state !== TaskState.Claimed);
    const row = Game.ConfigData.getValue(CfgHead.sevendays_goal, tasktype);
    const isDone = !!goal && !!row && (row.Task_type === LESS ? param < row.Task_goalN : param >= row.Task_goalN);
    // A goal once done keeps its state even if the number falls back, say from 5 to 3 of 5.
    if (goal) Object.assign(goal, { count: param, state: isDone ? TaskState.Done : goal.state });
    // The hub hears of updates that match no open goal too, as `false`.
    Game.Module.GetModule("game.ui.sevenDays.SevenDaysMainUI").onDseUpdateSevenDayGoalsInfo(isDone);
    this.draw(this.goals);
  }

  protected override rewardOf({ id, count, state }: SevenDaysGoalData): Reward[] {
    const row = Game.ConfigData.getValue(CfgHead.sevendays_goal, id);
    if (!row) return [];
    // A coming day hides even a finished goal, while on a past day an open one still reads `go`.
    const shown = this.day > today() ? "later" : TASK_STATES[state];
    const progress = shown === "go" ? progressOf(row, count) : "";
    return [{ id, state: shown, task: row.Remarks_l, progress, gift: row.Reward }];
  }

  protected override wayOf(id: number) {
    return Game.ConfigData.getValue(CfgHead.sevendays_goal, id)?.Jumpto;
  }
}
