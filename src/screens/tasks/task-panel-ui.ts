import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { GetEnterDetail } from "../feature-gate";
import { TaskChallengeUI } from "./task-challenge-ui";
import { TaskDailyUI } from "./task-daily-ui";

/** What there is to do: the tasks of the day, and challenges that take longer. */
@registered("game.ui.task.TaskPanelUI")
export class TaskPanelUI extends skinned(FullPanel, "ui_task_main") {
  override Load(): void {
    if (GetEnterDetail(["game.ui.task.TaskPanelUI"])) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.task_top, TopCommonId.TASK);
    // whatever is looked at by then
    this.listen(MsgHead.DseDailyMissionOpt, ({ res, droplist }) => showGained(res ? null : droplist));
    this.tabPages([this.tab_0, this.tab_1], this.contentGroup, [TaskDailyUI, TaskChallengeUI], this.wantedTab);
  }
}
