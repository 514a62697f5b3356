import { type Node, skinned, UIEvent } from "#engine";
import { Dates, State } from "#framework";
import { type DseStageExplore, type DseStageFightRewardOpt, type ExploreData, MsgHead } from "#protocol";
import { GiftState } from "#protocol/requests/common";
import { StageExplore, StageFightRewardOpt } from "#protocol/requests/stages";
import { type ChapterRecord, StoryStage } from "#rules";
import { floatError, Game, openPanel, send, text } from "#runtime";
import { CampaignPage } from "../campaign-page";
import { canExplore } from "../can-explore";
import { currentMilestone } from "../milestones";
import { campaignOf } from "../story-stage-model";

/** Of each chapter. */
export const SCENES = 6;
const BAD = 0xff9a8a;
const GOOD = 0x7fdb8d;

/** Milestones that can be claimed are offered once for each new reply. */
let offered: DseStageFightRewardOpt | undefined;
/** The milestones shine until the player has looked at them once. */
let isFirstSecret = true;

/** What lies around a chapter's map: its box of stars, the milestones of the road, and the exploration. */
export abstract class ChapterEntries extends skinned(CampaignPage<ChapterRecord>, "ui_story_stage_chapter") {
  /** Takes taps: no chapter is on its way, and nothing is being unlocked. */
  isOpen = false;
  private exploreData: ExploreData | undefined;

  protected get campaign() {
    return campaignOf(this.shown.isSpecial);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.whenOpen(this.groupNormalBox, this.openBoxes);
    this.onTap(this.btnExplore, () => openPanel("game.ui.missionStage.StoryStageExplore"));
    this.onTap(this.stagefightG, this.openMilestones);
    this.listen(MsgHead.DseStageExplore, this.exploreChanged);
    send(MsgHead.DceStageExplore, { type: StageExplore.State });
    this.every(500, this.drawExploration);
    this.listen(MsgHead.DseStageFightRewardOpt, this.milestonesChanged);
    send(MsgHead.DceStageFightRewardOpt, { optype: StageFightRewardOpt.List });
    for (const isSpecial of [false, true]) this.listenTo(campaignOf(isSpecial), UIEvent.Change, this.drawBoxes);
  }

  protected whenOpen(part: Node, act: () => void): void {
    this.onTap(part, () => {
      if (this.isOpen) act.call(this);
    });
  }

  protected drawEntries(): void {
    this.drawBoxes();
    this.drawMilestones();
    this.drawExploration();
  }

  /** The chapter's box, and what waits in the chapters before and after it. */
  private drawBoxes(): void {
    const { chapterid } = this.shown;
    const last = this.campaign.GetConfigMaxChapter();
    const before = Array.from({ length: chapterid - 1 }, (_, i) => chapterid - 1 - i);
    const after = Array.from({ length: last - chapterid }, (_, i) => chapterid + 1 + i);
    this.dotLeft.visible = before.some((id) => this.boxState(id) === 0);
    this.dotRight.visible = after.some((id) => this.boxState(id) === 0);
    this.groupNormalBox.state = { "-1": "waiting", 0: "ready", 1: "taken" }[this.boxState(chapterid)];
    this.groupNormalBox.boxText.text = starsOf(this.shown);
  }

  /** -1 when nothing has been earned, 0 when a box waits, 1 when all are taken. */
  private boxState(chapterId: number): -1 | 0 | 1 {
    const chapter = this.campaign.GetChapterInfo(chapterId);
    if (!chapter) return -1;
    const states = StoryStage.GenerateAwardInfos(chapter).map(({ awardstate }) => awardstate);
    if (states.includes(0)) return 0;
    return states.includes(-1) ? -1 : 1;
  }

  private openBoxes(): void {
    const panel = this.shown.isSpecial
      ? "game.ui.missionStage.MissionStageRewardChapterSpecial"
      : "game.ui.missionStage.MissionStageRewardChapter";
    openPanel(panel, { data: this.shown });
  }

  private openMilestones(): void {
    isFirstSecret = false;
    this.drawMilestones();
    openPanel("game.ui.missionStage.StoryStageFight");
  }

  private milestonesChanged({ res }: DseStageFightRewardOpt): void {
    // the panel that claims them tells by itself
    if (res && !Game.Module.GetModule("game.ui.missionStage.StoryStageFight").onStage) floatError(res);
    this.drawMilestones();
    if (this.isOpen) this.offerMilestone();
  }

  private drawMilestones(): void {
    const reply = Game.GameData.getValue(MsgHead.DseStageFightRewardOpt);
    // a refusal without a list changes nothing
    if (reply?.res && !reply.datalist.length) return;
    const current = currentMilestone();
    this.stagefightG.visible = !!current && !this.shown.isSpecial;
    this.milestoneDot.visible = current?.state === GiftState.Waiting;
    this.secretGlow.visible = isFirstSecret;
  }

  /** One that the server has told of by itself, or that an unlock ends with. */
  protected offerMilestone(isNew = false): void {
    const reply = Game.GameData.getValue(MsgHead.DseStageFightRewardOpt);
    const isTold = isNew || reply?.optype === StageFightRewardOpt.Pushed;
    if (!isTold || reply === offered || currentMilestone()?.state !== GiftState.Waiting || State.Guide.IsLevelGuide)
      return;
    offered = reply;
    openPanel("game.ui.missionStage.StoryStageFight");
  }

  private exploreChanged({ res, info }: DseStageExplore): void {
    if (res || !info) return;
    this.exploreData = info;
    this.drawExploration();
  }

  private drawExploration(): void {
    const data = this.exploreData;
    this.btnExplore.visible = canExplore();
    this.exploreState.visible = this.btnExplore.visible && !!data;
    if (!data) return;
    const [start, end, now] = [Number(data.starttime), Number(data.maxendtime), Dates.GetServerTime()];
    const isFull = now >= end;
    const share = isFull ? 100 : Math.floor(((now - start) / (end - start)) * 100);
    this.percentTxt.text = `${share}%`;
    this.percentTxt.color = isFull ? GOOD : BAD;
    this.exploreTxt.text = isFull
      ? text("missionStage.exploreFinished")
      : `${Dates.Format1(Math.ceil(end - now))}${text("missionStage.exploreTimeLabel")}`;
  }
}

const starsOf = ({ scenelist, isSpecial }: ChapterRecord) => {
  const stars = scenelist.reduce((sum, { msg }) => sum + (msg?.scenestar ?? 0), 0);
  const stages = scenelist.reduce((sum, { stagelist }) => sum + stagelist.length, 0);
  return `${stars}/${3 * (isSpecial ? SCENES : stages)}`;
};
