/*
 * Shows the evening's tasks, their hours and how far the player has come. The hours are read from
 * config once on loading, while the list is rebuilt from each accepted reply. The state is asked
 * for again when the player returns to the panel, since tasks lead away to other screens. A tap on
 * a row either follows the task's jump target or claims its gift.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseTonightTaskOpt, MsgHead } from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { TonightTask } from "#protocol/requests/welfare";
import { Game, refused, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { goTo } from "../go-to";
import { askIfRefused, keepAsking, type Reward, RewardRow, TASK_STATES } from "../reward-row";

/**
 * A task whose state isn't among these three doesn't appear at all.
 */
const ORDER = [TaskState.Done, TaskState.Running, TaskState.Claimed];

/**
 * Only the minutes are padded: [9, 5] becomes 9:05.
 */
const clock = ([hour, minute]: number[]) => `${hour}:${String(minute).padStart(2, "0")}`;

/** Small tasks that count in the evening only. */
@registered("game.ui.activity.NanWangNightUI")
export class NanWangNightUI extends skinned(FullPanel, "ui_tonight_task") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this);
    this.shine.play();
    const { startTime, endTime } = Game.ConfigData.getTableArray(CfgHead.tonight_task_base)[0];
    this.lasttime.text = `${text("activity.dangri")}${clock(startTime)}~${clock(endTime)}`;
    this.listRows(this.rewardGroup, RewardRow, { btnClaim: this.act });
    this.listen(MsgHead.DseTonightTaskOpt, this.answered);
    keepAsking(this, this.ask);
    this.onReturn(this.ask);
  }

  private ask(): void {
    send(MsgHead.DceTonightTaskOpt, { type: TonightTask.State });
  }

  private answered({ res, tasklist, droplist }: DseTonightTaskOpt): void {
    if (refused(res)) return;
    // the next gift stands first
    this.scroller.scrollV = 0;
    // One pass per state groups the tasks and keeps the reply's order within each group.
    const tasks = ORDER.flatMap((wanted) => tasklist.filter(({ state }) => state === wanted));
    this.rewardGroup.items = tasks.flatMap(({ id, count, state }): Reward[] => {
      const row = Game.ConfigData.getValue(CfgHead.tonight_task_data, id);
      if (!row) return [];
      // A jump target that starts with -1 means there is nowhere to go, so the row waits instead
      // of offering a jump. Comparing as strings lets the number and the text both match; a row
      // without `Jumpto` stays "go".
      const shown = TASK_STATES[state] === "go" && String(row.Jumpto?.[0]) === "-1" ? "waiting" : TASK_STATES[state];
      // Only state 0 shows a count, such as 2/5.
      const progress = state ? "" : `${count}/${row.Count}`;
      return [{ id, state: shown, task: row.Taskname_l, progress, gift: row.Giftid }];
    });
    showGained(droplist);
  }

  private act({ id, state }: Reward): void {
    if (state === "go") goTo(Game.ConfigData.getValue(CfgHead.tonight_task_data, id)?.Jumpto);
    else {
      send(MsgHead.DceTonightTaskOpt, { type: TonightTask.Claim, taskid: id }, askIfRefused(this, this.ask));
    }
  }
}
