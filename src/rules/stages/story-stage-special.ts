/*
 * Keeps the progress of the elite campaign, whose stages wait for two others: the elite stage
 * before them and a normal stage. For the normal one it asks StoryStage, which also decides
 * whether battles can be skipped. The message handler at the end serves both campaigns. It picks
 * one by type, lets it forget old chapters when a full list came, notes the step, sets the next
 * and last stage, and hands over the chapters last.
 */
import { CfgHead, type ChapterInfo, MsgHead, type TableRow } from "#protocol";
import { Privilege } from "#protocol/requests/options";
import { StageLine, StageRefusal } from "#protocol/requests/stages";
import { floatError, Game, onMessage } from "#runtime";
import { rowBy } from "../lookup";
import { User } from "../player/record";
import { AllDone, Campaign, campaigns, type StageRecord } from "./campaign";
import { sceneOrdinal } from "./stage-id";
import { StoryStage } from "./story-stage";

/** The elite stages. */
export class StoryStageSpecial extends Campaign<TableRow<"stage_special_data">> {
  private static instance?: StoryStageSpecial;

  readonly IsSpecial = true;

  static get Instance(): StoryStageSpecial {
    StoryStageSpecial.instance ??= new StoryStageSpecial();
    return StoryStageSpecial.instance;
  }

  override CheckNewProgress(chapter: ChapterInfo): void {
    const next = this.getRow(chapter.nextstageid);
    // not open yet: the step comes with the normal stage that opens it
    if (next && next.reqStage > chapter.lastjuniorstageid) this.noteProgress(next.reqSpecialStage);
    else super.CheckNewProgress(chapter);
  }

  UpdateProgressProps(chapter: ChapterInfo): void {
    // A chapter sent without this field leaves both stages undefined, which is not the same as
    // AllDone.
    const isKnown = Object.hasOwn(chapter, "lastjuniorstageid");
    const next = chapter.nextstageid;
    this.NextStage = isKnown ? (next === -1 ? AllDone : next) : undefined;
    this.LastStage = isKnown ? this.getPrevSpecialStageInfo(next)?.id : undefined;
  }

  /**
   * The first elite stage requires 0 and so gives null, as does an id without a row.
   */
  getPrevSpecialStageInfo(stageId: number): TableRow<"stage_special_data"> | null {
    const before = this.getRow(stageId)?.reqSpecialStage;
    return (before && this.getRow(before)) || null;
  }

  getNextSpeialStageInfo(stageId: number): TableRow<"stage_special_data"> | null {
    return rowBy(CfgHead.stage_special_data, "reqSpecialStage", stageId) ?? null;
  }

  override EnterStageBattle(stage: number | StageRecord<TableRow<"stage_special_data">>): boolean {
    const record = typeof stage === "number" ? this.GetStageInfo(stage) : stage;
    if (!record?.cfg) return false;
    const opener = record.cfg.reqStage;
    // Stars prove an earlier win, so the opener only matters before the first one.
    if (!record.msg?.star && !StoryStage.Instance.isPassed(opener)) {
      floatError(StageRefusal.NormalStageFirst, undefined, undefined, [sceneOrdinal(opener)]);
      return false;
    }
    return super.EnterStageBattle(record);
  }

  protected getRow(stageId: number): TableRow<"stage_special_data"> | undefined {
    return Game.ConfigData.getValue(CfgHead.stage_special_data, stageId);
  }

  protected getResetCount(): number {
    const byVipLevel = Game.ConfigData.getValue(CfgHead.vip_privilege, Privilege.EliteResets)?.number ?? [];
    // A VIP level past the end of the row gets its last number; without a row the result is -1.
    return byVipLevel[User().info.vipLevel] ?? byVipLevel.at(-1) ?? -1;
  }

  protected maySkip(): boolean {
    return StoryStage.Instance.GetBattleSkipInfo().time === 0;
  }
}

// Passed as a function, so the instance is only made when someone asks for it.
campaigns.push(() => StoryStageSpecial.Instance);

onMessage(MsgHead.DseStageInfo, (_id, { type, allchapter, chapterinfo }) => {
  const campaign = type === StageLine.Elite ? StoryStageSpecial.Instance : StoryStage.Instance;
  // The single chapter goes last, because the progress is read from the last entry.
  const chapters = chapterinfo ? [...allchapter, chapterinfo] : allchapter;
  // Has to come before the progress is set, or it would wipe what this message tells. A single
  // chapter leaves the others as they are.
  if (allchapter.length) campaign.forget();
  const last = chapters.at(-1);
  if (last) {
    campaign.CheckNewProgress(last);
    campaign.UpdateProgressProps(last);
  }
  // whoever hears of it looks which stage is the next
  campaign.UpdateChapterInfos(chapters);
});
