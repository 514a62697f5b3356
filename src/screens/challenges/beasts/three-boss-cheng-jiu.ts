/*
 * Asks for the hunters' tasks on load and draws them from the answers. A tap on a row's button
 * sends its taskid as a claim, and the answer to that comes through the same listener, which shows
 * the gain and rebuilds the sorted list.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { HTMLParser, Maths, Strings } from "#framework";
import { CfgHead, type DseHeianThreeBossOpt, type GrowUpInfo, MsgHead } from "#protocol";
import { ThreeBossOpt } from "#protocol/requests/challenges";
import { TaskState } from "#protocol/requests/common";
import { Drop } from "#rules";
import { Game, send } from "#runtime";
import { Dialog, fillCells, showGained } from "#uikit";
import { askIfRefused, TASK_STATES } from "../../reward-row";

/** What can be taken stands first, what was taken last. */
const ORDER = [TaskState.Done, TaskState.Running, TaskState.Claimed];
/** Task types from then on name another number first. */
const FIRST_WITH_TWO = 7;

class TaskRow extends skinned(ItemRenderer<GrowUpInfo>, "ui_three_boss_task_item") {
  override dataChanged(): void {
    const { taskid, param, state } = this.data;
    const task = Game.ConfigData.getValue(CfgHead.three_boss_task, taskid);
    this.state = TASK_STATES[state];
    this.getBtn.enabled = state === TaskState.Done;
    // State and button are already set, so a task that is missing from the table still shows
    // these.
    if (!task) return;
    const { Task_type, Task_goalX, Task_goalY, Remarks_l, Reward } = task;
    // With goals X = 5 and Y = 3, type 6 fills the text with 5, and type 7 with 3 and then 5.
    const values = Task_type < FIRST_WITH_TWO ? [Task_goalX] : [Task_goalY, Task_goalX];
    this.taskName.runs = HTMLParser.parse(Strings.Format(Remarks_l, values));
    // Progress is measured against Task_goalX for both kinds of task.
    this.progress.text = `${Maths.short(param)}/${Maths.short(Task_goalX)}`;
    fillCells([this.item0, this.item1, this.item2], Drop.getGiftDropItem(Reward));
  }
}

/** What the beasts' hunters can earn beside the ranking. */
@registered("game.ui.sanDaYao.ThreeBossChengJiu")
export class ThreeBossChengJiu extends skinned(Dialog, "ui_three_boss_task") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.taskA, TaskRow, { getBtn: this.claim });
    this.listen(MsgHead.DseHeianThreeBossOpt, this.answered);
    this.ask();
  }

  private ask(): void {
    send(MsgHead.DceHeianThreeBossOpt, { optype: ThreeBossOpt.Tasks });
  }

  private claim({ taskid }: GrowUpInfo): void {
    send(MsgHead.DceHeianThreeBossOpt, { optype: ThreeBossOpt.Claim, param: taskid }, askIfRefused(this, this.ask));
  }

  private answered({ res, optype, reward, tasklist }: DseHeianThreeBossOpt): void {
    // the panel below tells why
    if (res) return;
    if (optype === ThreeBossOpt.Claim) showGained(reward);
    // Within one state the tasks keep the order of the answer; a state that is not in ORDER would
    // drop out of the list.
    this.taskA.items = ORDER.flatMap((wanted) => tasklist.filter(({ state }) => state === wanted));
    this.taskScroller.scrollV = 0;
  }
}
