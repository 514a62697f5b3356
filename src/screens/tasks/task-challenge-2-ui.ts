import { Component, registered, skinned } from "#engine";
import { type AchievementData, CfgHead, type DseAchievementOpt, MsgHead } from "#protocol";
import { AchievementOpt } from "#protocol/requests/tasks";
import { Drop } from "#rules";
import { Game, openPanel, send } from "#runtime";
import { Dialog, fillTrack } from "#uikit";
import { ChallengeBoard } from "./challenge-board";
import { showWon, totals } from "./challenges";

const BAR_WIDTH = 592;
const HALF_BOX = 52;

class StarBox extends skinned(Component, "gift_box") {}

/** The second kind of challenges: a tree of stars, which open boxes. */
@registered("game.ui.task.TaskChallenge2UI")
export class TaskChallenge2UI extends skinned(Dialog, "ui_task_challenge_2") {
  declare data: AchievementData;
  private board!: ChallengeBoard;
  private boxes: StarBox[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.board = new ChallengeBoard(this, this.treeGroup, 2);
    this.taskScroller.scrollV = 0;
    if (!this.boxes.length) {
      this.boxes = this.rows.map(() => this.bottomGroup.addChild(new StarBox()));
    }
    for (const [place, box] of this.boxes.entries()) this.onTap(box, () => this.touchBox(place));
    this.onTap(this.allgetBtn, () => this.ask(AchievementOpt.ClaimSecondCategory));
    this.listen(MsgHead.DseAchievementOpt, this.answered);
    this.onReturn(() => send(MsgHead.DceAchievementOpt, { type: AchievementOpt.State }));
    this.draw(this.data);
  }

  private get rows() {
    return Game.ConfigData.getTableArray(CfgHead.challenge_task_star);
  }

  private ask(type: AchievementOpt, param?: number): void {
    this.requestOnce(MsgHead.DseAchievementOpt, () => send(MsgHead.DceAchievementOpt, { type, param }));
  }

  private answered({ res, achievementdata }: DseAchievementOpt): void {
    if (res || !achievementdata) return;
    this.draw(achievementdata);
    showWon(achievementdata);
  }

  private draw({ achievementlist, stargear }: AchievementData): void {
    const chains = this.board.draw(achievementlist);
    const { done, all } = totals(chains);
    this.progress.text = `${done}/${all}`;
    const goals = this.rows.map(({ ReqStar }) => ReqStar);
    for (const [place, box] of this.boxes.entries()) box.x = (BAR_WIDTH * goals[place]) / all - HALF_BOX;
    fillTrack(this.progressBar, this.boxes, done, goals, (place) => stargear.includes(this.rows[place].id), all);
    this.allgetBtn.enabled =
      chains.some(({ info }) => info.state === 1) || this.boxes.some(({ state }) => state === "ready");
  }

  private touchBox(place: number): void {
    const { state } = this.boxes[place];
    const { id, Reward } = this.rows[place];
    if (state === "ready") this.ask(AchievementOpt.OpenBox, id);
    else {
      openPanel("game.ui.alert.CommonPreviewUI", {
        data: [Drop.getGiftDropItem(Reward), state === "taken" ? 1 : 0, 0],
      });
    }
  }
}
