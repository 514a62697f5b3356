import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { type ChapterRecord, Guardian, type StarAwardInfo } from "#rules";
import { Dialog } from "#uikit";
import { MissionStageRewardChapterItem } from "./mission-stage-reward-chapter-item";
import { boxClaimed, boxesOf, claimBox } from "./star-boxes";

/** The first of these beasts that the player lacks looks on; in the end all of them do. */
const GUARDIANS = [10100, 10400, 10300, 10200];

/** The star boxes of a chapter, one for each scene. */
@registered("game.ui.missionStage.MissionStageRewardChapter")
export class MissionStageRewardChapter extends skinned(Dialog, "ui_stage_reward_chapter") {
  declare data: ChapterRecord;
  private get chapter(): ChapterRecord {
    return this.data;
  }

  /** What the guides point at. */
  get newPlayerGetChild1() {
    return (this.list.rows[0] as MissionStageRewardChapterItem | undefined)?.btnGet;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, MissionStageRewardChapterItem, { btnGet: this.claim });
    this.listen(MsgHead.DseStageAward, (reply) => {
      boxClaimed(reply);
      this.draw();
    });
    this.draw();
    const missing = GUARDIANS.find((id) => !Guardian.getGuardianData(id)?.isActive);
    this.guardianPic.source = missing ? `assets/icon/guardian/model_${missing}.png` : null;
    this.haveGuardian.visible = !missing;
  }

  /** The next box that can still be had is in sight. */
  private draw(): void {
    const boxes = boxesOf(this.chapter);
    this.list.items = boxes;
    const next = boxes.findIndex(({ awardstate }) => awardstate <= 0);
    this.scroller.validateNow();
    this.scroller.scrollV = Math.max(0, next) * (this.list.rows[0]?.height ?? 0);
  }

  private claim(box: StarAwardInfo): void {
    if (box.awardstate === 0) claimBox(box);
  }
}
