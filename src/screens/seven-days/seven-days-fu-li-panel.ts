/*
 * Turns the server's tasks for one day into reward rows. The base page asks for them, sorts them
 * and handles taps, while this class picks the fitting answers and works out state and progress
 * from the task's table row and today's date.
 */
import { registered } from "#engine";
import { CfgHead, type DseSevenDayGoals, MsgHead, type SevenDaysGoalData } from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { SevenDayGoals } from "#protocol/requests/welfare";
import { Game, text } from "#runtime";
import type { Reward } from "../reward-row";
import { DayPage } from "./day-page";
import { today } from "./days";

/** What one of the seven days asks for. Only that day counts, but what was done can be claimed later. */
@registered("game.ui.sevenDays.SevenDaysFuLiPanel")
export class SevenDaysFuLiPanel extends DayPage {
  protected override readonly claim = SevenDayGoals.ClaimTask;

  override OnLoad(): void {
    super.OnLoad();
    this.listen(MsgHead.DseSevenDayGoals, this.answered);
  }

  private answered({ res, day, missiondata }: DseSevenDayGoals): void {
    // Answers to other requests arrive under the same message, and one without tasks would empty
    // the list.
    if (!res && day === this.day && missiondata.length) this.draw(missiondata);
  }

  protected override rewardOf({ id, count, state }: SevenDaysGoalData): Reward[] {
    const row = Game.ConfigData.getValue(CfgHead.sevendays_recharge, id);
    if (!row) return [];
    const open = this.day === today() ? "go" : this.day < today() ? "missed" : "later";
    // A `TaskCount` of 0 leaves the progress blank, as do later days and tasks that are done.
    const isCounted = state === TaskState.Running && open !== "later" && row.TaskCount;
    const progress = isCounted ? `${text("activity.jindu")}${count}/${row.TaskCount}` : "";
    // Claimed comes before the date, and done before a missed day: on day 2, a done task of day 1
    // can be claimed, but one of day 3 still reads `later`.
    return [
      {
        id,
        state: state === TaskState.Claimed ? "claimed" : state && open !== "later" ? "claim" : open,
        task: row.Remarks_l,
        progress,
        gift: row.Reward,
      },
    ];
  }

  protected override wayOf(id: number) {
    return Game.ConfigData.getValue(CfgHead.sevendays_recharge, id)?.Jumpto;
  }
}
