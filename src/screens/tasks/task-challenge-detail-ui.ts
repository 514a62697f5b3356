/*
 * Shows one challenge handed over as `data` and offers one button whose effect hangs on the state
 * that OnLoad picks. Loading fills the texts, the progress and three gift cells; a tap then goes
 * to act, which claims or leads the player on, and closes the dialog.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { AchievementOpt } from "#protocol/requests/tasks";
import { Drop } from "#rules";
import { send } from "#runtime";
import { Dialog, fillCells } from "#uikit";
import { goTo } from "../go-to";
import { type ChallengeDetail, FINISHED, fraction } from "./challenges";

/** The current step of a chain of challenges, with what it brings. */
@registered("game.ui.task.TaskChallengeDetailUI")
export class TaskChallengeDetailUI extends skinned(Dialog, "ui_task_challenge_detail") {
  declare data: ChallengeDetail;
  override OnLoad(): void {
    super.OnLoad();
    const { chain, lock } = this.data;
    const { row, info } = chain;
    // The first match wins: a finished chain counts as claimed whatever its state, and a claimable
    // step can be claimed even with a lock text.
    this.state = info.taskid === FINISHED ? "claimed" : info.state === 1 ? "claim" : lock ? "locked" : "go";
    this.task_name.text = row.TaskName_l;
    this.task_detail.text = row.TaskBrief_l;
    this.task_target.text = lock || row.TaskRemark_l;
    this.task_progress.text = fraction(chain);
    fillCells([this.giftItem_0, this.giftItem_1, this.giftItem_2], Drop.getGiftDropItem(row.Reward));
    this.onTap(this.getBtn, () => this.act(chain));
  }

  private act({ row }: ChallengeDetail["chain"]): void {
    // A way that goTo turns down keeps the dialog open.
    if (this.state === "claim") send(MsgHead.DceAchievementOpt, { type: AchievementOpt.Claim, param: row.id });
    else if (this.state === "go" && !goTo(row.Jumpto)) return;
    this.Release();
  }
}
