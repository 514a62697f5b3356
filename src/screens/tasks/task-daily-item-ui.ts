/*
 * Fills one row of the day's tasks from its DailyTask whenever the data changes; the state is
 * settled beforehand by whoever supplies the data.
 */
import { ItemRenderer, skinned } from "#engine";
import { Maths } from "#framework";
import type { TableRow } from "#protocol";
import { Drop } from "#rules";

export interface DailyTask {
  row: TableRow<"everyday_task_reward">;
  times: number;
  state: "claim" | "go" | "claimed";
}

export class TaskDailyItemUI extends skinned(ItemRenderer<DailyTask>, "ui_task_everyday_item") {
  override dataChanged(): void {
    const { row, times, state } = this.data;
    this.state = state;
    this.taskIcon.source = `assets/icon/task/${row.Taskicon}.png`;
    this.taskName.text = row.Taskname_l;
    this.taskDes.text = row.Task_l;
    this.pointCount.text = `+${row.Socre}`;
    // Of the gift's items the first alone is shown.
    this.rewardItem.SetData(Drop.getGiftDropItem(row.Giftid)[0]);
    this.task_progress.visible = state !== "claimed";
    this.task_bar.percentWidth = Maths.numPrecentage(times, row.Count, 100);
    // Counts may run past the goal: 5 of 2 is shown as `2/2`.
    this.task_barText.text = `${Math.min(times, row.Count)}/${row.Count}`;
  }
}
