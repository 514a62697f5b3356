/*
 * Shows the chains of category 2 as a tree above a bar of boxes that open at certain numbers of
 * stars. Answers pass through answered to draw, which repaints the board and takes the star totals
 * from the chains it returns. The board, the boxes and the track must exist before the first draw,
 * so OnLoad prepares them first.
 */
import { Component, registered, skinned } from "#engine";
import { type AchievementData, CfgHead, type DseAchievementOpt, MsgHead } from "#protocol";
import { AchievementOpt } from "#protocol/requests/tasks";
import { Game, send } from "#runtime";
import { Dialog, giftTrack } from "#uikit";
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
  private drawTrack!: ReturnType<typeof giftTrack>;

  override OnLoad(): void {
    super.OnLoad();
    this.board = new ChallengeBoard(this, this.treeGroup, 2);
    // Boxes already made are kept on a further load, so they aren't added to the group twice.
    if (!this.boxes.length) {
      this.boxes = this.rows.map(() => this.bottomGroup.addChild(new StarBox()));
    }
    this.drawTrack = giftTrack(this, this.progressBar, this.boxes, ({ id }) => this.ask(AchievementOpt.OpenBox, id));
    this.onTap(this.allgetBtn, () => this.ask(AchievementOpt.ClaimSecondCategory));
    this.listen(MsgHead.DseAchievementOpt, this.answered);
    this.onReturn(() => send(MsgHead.DceAchievementOpt, { type: AchievementOpt.State }));
    this.draw(this.data);
  }

  private get rows() {
    return Game.ConfigData.getTableArray(CfgHead.challenge_task_star);
  }

  private ask(type: AchievementOpt, param?: number): void {
    send(MsgHead.DceAchievementOpt, { type, param });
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
    const gifts = this.rows.map(({ id, ReqStar, Reward }) => {
      // The id is the one that a request to open the box carries, and stargear lists the ids
      // already opened.
      return { id, goal: ReqStar, gift: Reward, isTaken: stargear.includes(id) };
    });
    // Boxes and gifts share the order of the table, so the place joins them. A goal of 30 out of
    // 60 stars gives 592 × 30 / 60 − 52 = 244.
    for (const [place, box] of this.boxes.entries()) box.x = (BAR_WIDTH * gifts[place].goal) / all - HALF_BOX;
    const isBoxDue = this.drawTrack(done, gifts, all);
    // One button serves both: a box that is due enables it even when no chain has a step to claim.
    this.allgetBtn.enabled = isBoxDue || chains.some(({ info }) => info.state === 1);
  }
}
