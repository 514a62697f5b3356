/*
 * Shows the star box of a special chapter and claims it. Each draw fetches the box again through
 * boxesOf, and claim sends whichever box was drawn last. The answer goes through boxClaimed and
 * leads back to draw.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { type ChapterRecord, Drop, type StarAwardInfo } from "#rules";
import { Dialog, DropLayout } from "#uikit";
import { boxClaimed, boxesOf, claimBox } from "./star-boxes";

/** The one star box of a chapter after dark. */
@registered("game.ui.missionStage.MissionStageRewardChapterSpecial")
export class MissionStageRewardChapterSpecial extends skinned(Dialog, "ui_stage_reward_area") {
  declare data: ChapterRecord;
  private award: StarAwardInfo | undefined;

  constructor() {
    super();
    this.isSubPanel = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.btnGet, this.claim);
    this.listen(MsgHead.DseStageAward, (reply) => {
      // Must run before draw, since it marks the box as taken in the campaign's records, from
      // which draw rebuilds the award.
      boxClaimed(reply);
      this.draw();
    });
    this.draw();
  }

  private draw(): void {
    const chapter = this.data;
    [this.award] = boxesOf(chapter);
    // With no box the defaults show 0/18, no rewards and a visible button, whose tap then sends
    // nothing.
    const { awardstate = -1, scenestar = 0, maxstar = 18, starReward } = this.award ?? {};
    this.rewards.refreshData(starReward ? Drop.getGiftDropItem(starReward) : [], DropLayout.StillRow);
    this.starTxt.text = `${scenestar}/${maxstar}`;
    this.btnGet.visible = awardstate <= 0;
    this.received.visible = awardstate > 0;
  }

  /** The server tells when it is too early. */
  private claim(): void {
    const { award } = this;
    if (award) claimBox(award);
  }
}
