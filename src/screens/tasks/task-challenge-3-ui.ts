/*
 * Shows the chains of category 3 as a tree, with one gift for finishing them all. Each successful
 * answer with data goes to draw, which repaints the board, counts the finished chains and puts the
 * result into the state of the gift button. touchGift reads that state back to choose between
 * claiming and a preview.
 */
import { registered, skinned } from "#engine";
import { type AchievementData, type DseAchievementOpt, MsgHead } from "#protocol";
import { Option } from "#protocol/requests/options";
import { AchievementOpt } from "#protocol/requests/tasks";
import { option } from "#rules";
import { send, text } from "#runtime";
import { Dialog, previewGift } from "#uikit";
import { ChallengeBoard } from "./challenge-board";
import { FINISHED, showWon } from "./challenges";

/** The third kind of challenges: a tree of large stars, with a gift for all of them. */
@registered("game.ui.task.TaskChallenge3UI")
export class TaskChallenge3UI extends skinned(Dialog, "ui_task_challenge_3") {
  declare data: AchievementData;
  private board!: ChallengeBoard;

  override OnLoad(): void {
    super.OnLoad();
    this.board = new ChallengeBoard(this, this.treeGroup, 3);
    this.onTap(this.allstarBtn, this.touchGift);
    this.listen(MsgHead.DseAchievementOpt, this.answered);
    this.onReturn(() => send(MsgHead.DceAchievementOpt, { type: AchievementOpt.State }));
    this.draw(this.data);
  }

  private answered({ res, achievementdata }: DseAchievementOpt): void {
    if (res || !achievementdata) return;
    this.draw(achievementdata);
    showWon(achievementdata);
  }

  private draw({ achievementlist, isopend }: AchievementData): void {
    const chains = this.board.draw(achievementlist);
    // Only chains whose last step has been claimed count; reaching that step isn't enough.
    const finished = chains.filter(({ info }) => info.taskid === FINISHED).length;
    // A gift already taken outranks the count. Otherwise, of 7 chains, 6 finished give "waiting"
    // and 7 give "ready".
    this.allstarBtn.state = isopend ? "taken" : finished >= chains.length ? "ready" : "waiting";
    this.allstar_tips.text = isopend ? text("task.allStarsTaken") : text("task.allStars", chains.length, finished);
  }

  private touchGift(): void {
    const { state } = this.allstarBtn;
    // In the state "taken" neither branch applies, and the tap does nothing.
    if (state === "ready") {
      const claim = { type: AchievementOpt.ClaimAllStars };
      send(MsgHead.DceAchievementOpt, claim);
    } else if (state === "waiting") previewGift(option(Option.AllStarsGift));
  }
}
