/*
 * Shows the first stage of an after-dark scene with its leader, prizes and attempts, and starts
 * the fight there. update takes the stage from StoryStageSpecial, keeps it in currStage, passes
 * its id to StoryStageModel and redraws. It runs at load and, through refresh, after a Change of
 * the shown chapter; the record kept from the time before lets it notice a reset.
 */
import { registered, UIEvent } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import { attemptsLeft, Drop, type SceneRecord, Sprite, type StageRecord, StoryStageSpecial } from "#rules";
import { floatText, Game, text } from "#runtime";
import { showFirst, TopCommonId } from "#uikit";
import { CampaignPage } from "./campaign-page";
import { attemptsText, seesStrategies, stageControls } from "./stage-controls";
import { previewOf } from "./story-stage-fight-item";
import { StoryStageModel, View } from "./story-stage-model";

/** The one stage of a scene after dark, and who waits there. */
@registered("game.ui.missionStage.StoryStageSpecialChooseFight")
export class StoryStageSpecialChooseFight extends skinned(CampaignPage<SceneRecord>, "ui_story_stage_special_choose") {
  private currStage: StageRecord | undefined;
  private drawControls!: ReturnType<typeof stageControls>;

  override OnLoad(): void {
    super.OnLoad();
    // A stage left from an earlier showing would be compared in update and could announce a reset
    // that didn't happen now.
    this.currStage = undefined;
    this.addBar(this.compUserInfo, TopCommonId.MISSION_NIGHT);
    this.drawControls = stageControls(this, () => this.currStage);
    this.onTap(this.btnFight, this.fight);
    this.onTap(this.btnChapter, this.goBack);
    this.onTap(this.btnBack, this.goBack);
    this.listenTo(StoryStageSpecial.Instance, UIEvent.Change, this.refresh);
    this.update();
  }

  update(): void {
    // A scene without stages gives an undefined id; with no stage or no table row the page stays
    // as it is.
    const stage = StoryStageSpecial.Instance.GetStageInfo(this.shown.stagelist[0]?.stageid);
    if (!stage?.cfg) return;
    const before = this.currStage;
    // Attempts going from 0 to 3 on the same stage mean a reset; 3 to 2 after a fight doesn't, nor
    // does a change of stage. The comparison has to come before currStage is replaced.
    if (before?.stageid === stage.stageid && attemptsLeft(before) < attemptsLeft(stage)) {
      floatText(text("missionStage.storyStageResetSucceed"));
    }
    this.currStage = stage;
    StoryStageModel.Instance.CurrStageId = stage.stageid;
    this.drawStage(stage, stage.cfg);
    this.drawControls(stage, attemptsLeft(stage) <= 0);
  }

  private drawStage(stage: StageRecord, row: TableRow<"stage_special_data">): void {
    this.titleTxt.text = row.name_l;
    this.btnChapter.label = Game.ConfigData.getValue(CfgHead.area_data, stage.chapterid)?.name_l ?? "";
    this.bigPic.source = row.specialBg;
    const photo = Sprite.getNpcData(row.leaderPos)?.model?.HalfLengthPhoto;
    // A missing leader, model or photo leaves the picture empty instead of building a path with
    // undefined in it.
    this.leaderPic.source = photo ? `assets/spirits/half/${photo}.png` : "";
    const stars = stage.msg?.star ?? 0;
    for (const [i, star] of [this.yellow1, this.yellow2, this.yellow3].entries()) star.visible = stars > i;
    this.btnStrategy.visible = seesStrategies();
    this.btnFirst.visible = !stars;
    this.timesTxt.text = attemptsText(stage);
    this.goldTxt.text = String(row.gold);
    this.expTxt.text = String(row.exp);
    const first = stars ? [] : Drop.getGiftDropItem(row.firstRewardGift);
    // The gifts of the first pass lead the list, so their number alone tells showFirst how many
    // cells to label. Two gifts and three previews fill five cells and hide the sixth.
    const prizes = [...first, ...previewOf(row).map(({ drop }) => drop)];
    const cells = [this.item0, this.item1, this.item2, this.item3, this.item4, this.item5];
    for (const [i, cell] of cells.entries()) {
      cell.visible = i < prizes.length;
      cell.SetData(prizes[i]);
    }
    showFirst([this.label0, this.label1, this.label2], first.length);
  }

  private refresh(chapter: number): void {
    if (chapter !== this.shown.chapterid) return;
    // Replaced before update runs, since update finds its stage through shown.
    this.shown = StoryStageSpecial.Instance.GetSceneInfo(this.shown.sceneid);
    this.update();
  }

  private fight(): void {
    if (this.currStage) StoryStageSpecial.Instance.EnterStageBattle(this.currStage.stageid);
  }

  private goBack(): void {
    StoryStageModel.Instance.CurrViewStatus = View.Map;
    this.face.EnterChapterById(this.shown.chapterid, true);
  }
}
