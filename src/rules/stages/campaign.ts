import { classByName, Emitter, UIEvent } from "#engine";
import { Dates } from "#framework";
import {
  CfgHead,
  type ChapterInfo,
  type ChildInfo,
  type DseStageFightRewardOpt,
  type ExploreData,
  MsgHead,
  type StageData,
  type TableRow,
} from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { GiftState, Refusal } from "#protocol/requests/common";
import { floatError, Game, openPanel, text } from "#runtime";
import type { Point } from "../spirits/config";
import { checkPower } from "./power-buy";
import { chapterOf, sceneKey } from "./stage-id";

/** -1 locked, 0 the one to play next, 1 done. */
export type Progress = -1 | 0 | 1;

type AnyRow = TableRow<"stage_data"> | TableRow<"stage_special_data">;

export interface StageRecord<Row = AnyRow> {
  stageid: number;
  chapterid: number;
  sceneid: number;
  isSpecial: boolean;
  /** Nothing while the server hasn't told of the stage. */
  msg?: StageData;
  cfg?: Row;
  /** How often a day the attempts may be bought anew; -1 for never. */
  resetCount: number;
  status: Progress;
}

export interface SceneRecord<Row = AnyRow> {
  chapterid: number;
  sceneid: number;
  isSpecial: boolean;
  msg?: ChildInfo;
  cfg?: TableRow<"campaign_data">;
  status: Progress;
  /** Its place on the chapter's map. */
  iconPos: Point;
  stagelist: StageRecord<Row>[];
}

export interface ChapterRecord<Row = AnyRow> {
  chapterid: number;
  isSpecial: boolean;
  msg: ChapterInfo;
  cfg?: TableRow<"area_data">;
  status: Progress;
  scenelist: SceneRecord<Row>[];
}

/** What a first try may put before the battle, such as a story. */
export type BeforeBattle<Row = AnyRow> = (stage: StageRecord<Row>, start: () => void) => void;

/** The last step forward: none, or to the next stage, scene or chapter. */
export type NewProgress = 0 | 1 | 2 | 3;

/** `NextStage` when every stage is done. */
export const AllDone = Number.MAX_VALUE;

const SkipLock = 15000;

/** The campaigns; each one's file adds it. */
export const campaigns: (() => Campaign)[] = [];

/** The player's way through the stages of one difficulty. Emits `UIEvent.Change` with the chapter's id. */
export abstract class Campaign<Row extends AnyRow = AnyRow> extends Emitter {
  abstract readonly IsSpecial: boolean;

  /** The stage to play next, and the highest one done; nothing before the server has told. */
  NextStage?: number;
  LastStage?: number;
  CheckNew: NewProgress = 0;
  ExploreData?: ExploreData;

  private readonly _dicChapters = new Map<number, ChapterInfo>();
  private readonly _dicScenes = new Map<number, ChildInfo>();
  private readonly _dicStages = new Map<number, StageData>();
  private _cacheConfigMaxChapter = 0;
  private _cacheLastStage?: number;
  private _cacheStageRewardArr: DseStageFightRewardOpt[] = [];
  private toldAt = 0;

  /** What was told yesterday doesn't know of today's attempts. */
  get isKnown(): boolean {
    return this.NextStage !== undefined && Dates.GetServerOffDay(this.toldAt) === 0;
  }

  /** Before the server tells everything anew: nothing of an earlier, perhaps damaged message stays. */
  forget(): void {
    this.toldAt = Dates.GetServerTime();
    for (const records of [this._dicChapters, this._dicScenes, this._dicStages]) records.clear();
    this.LastStage = undefined;
  }

  UpdateChapterInfos(chapters: readonly ChapterInfo[]): void {
    for (const chapter of chapters) {
      this._dicChapters.set(chapter.chapterid, chapter);
      for (const scene of chapter.scenelist) {
        // sent as 1 to 6; the message may have been here before
        scene.sceneid = 100 * chapter.chapterid + (scene.sceneid % 100);
        this._dicScenes.set(scene.sceneid, scene);
        for (const stage of scene.stagelist) this._dicStages.set(stage.stageid, stage);
      }
    }
    for (const { chapterid } of chapters) this.emit(UIEvent.Change, chapterid);
  }

  CheckNewProgress(chapter: ChapterInfo): void {
    this.noteProgress(chapter.nextstageid === -1 ? AllDone : chapter.nextstageid);
  }

  protected noteProgress(next: number): void {
    const last = this._cacheLastStage;
    this._cacheLastStage = next;
    if (last === undefined) this.CheckNew = 0;
    else if (next - last === 1) this.CheckNew = 1;
    else if (sceneKey(next) - sceneKey(last) === 1) this.CheckNew = 2;
    else this.CheckNew = chapterOf(next) - chapterOf(last) === 1 ? 3 : 0;
  }

  abstract UpdateProgressProps(chapter: ChapterInfo): void;

  GetConfigMaxChapter(): number {
    this._cacheConfigMaxChapter ||= Math.max(...Game.ConfigData.getTableArray(CfgHead.area_data).map(({ id }) => id));
    return this._cacheConfigMaxChapter;
  }

  getStageStatus(stageId: number): Progress {
    return this.progress(stageId, (next) => next);
  }

  getSceneStatus(scene: number): Progress {
    return this.progress(scene, sceneKey);
  }

  getChapterStatus(chapter: number): Progress {
    return this.progress(chapter, chapterOf);
  }

  private progress(id: number, scale: (stageId: number) => number): Progress {
    if (this.NextStage === undefined) return -1;
    return Math.sign(scale(this.NextStage) - id) as Progress;
  }

  GetStageInfo(stageId: number): StageRecord<Row> | null {
    if (!stageId) return null;
    const msg = this._dicStages.get(stageId);
    return {
      stageid: stageId,
      chapterid: chapterOf(stageId),
      sceneid: sceneKey(stageId),
      isSpecial: this.IsSpecial,
      msg,
      cfg: this.getRow(stageId),
      resetCount: this.getResetCount(stageId),
      status: msg ? this.getStageStatus(stageId) : -1,
    };
  }

  protected abstract getRow(stageId: number): Row | undefined;

  protected abstract getResetCount(stageId: number): number;

  GetSceneInfo(scene: number): SceneRecord<Row> {
    const chapterid = Math.floor(scene / 100);
    const msg = this._dicScenes.get(scene);
    const area = Game.ConfigData.getValue(CfgHead.area_data, chapterid);
    const [x, y] = area?.[`coordinate${(scene % 100) - 1}` as "coordinate0"] ?? [];
    return {
      chapterid,
      sceneid: scene,
      isSpecial: this.IsSpecial,
      msg,
      cfg: Game.ConfigData.getValue(CfgHead.campaign_data, scene),
      status: this.getSceneStatus(scene),
      iconPos: y === undefined ? { x: 100, y: 100 } : { x, y },
      stagelist: (msg?.stagelist ?? []).map(({ stageid }) => this.GetStageInfo(stageid)).filter((stage) => !!stage),
    };
  }

  /** Chapter 0 is the current one. `fallBack` goes to the nearest earlier chapter that the server has told of. */
  GetChapterInfo(chapter = 0, fallBack = false): ChapterRecord<Row> | null {
    const chapterid = chapter || Math.min(chapterOf(this.NextStage ?? 0), this.GetConfigMaxChapter());
    const msg = this._dicChapters.get(chapterid);
    if (!msg) return fallBack && chapterid > 1 ? this.GetChapterInfo(chapterid - 1, true) : null;
    return {
      chapterid,
      isSpecial: this.IsSpecial,
      msg,
      cfg: Game.ConfigData.getValue(CfgHead.area_data, chapterid),
      status: this.getChapterStatus(chapterid),
      scenelist: msg.scenelist.map(({ sceneid }) => this.GetSceneInfo(sceneid)),
    };
  }

  IsLastStageInScene(stageId: number): boolean {
    return stageId % 10 >= 6;
  }

  /** Starts the stage's battle, or hands it to `before`. False when the player can't fight it now; he is told why. */
  EnterStageBattle(stage: number | StageRecord<Row>, before?: BeforeBattle<Row>): boolean {
    const record = typeof stage === "number" ? this.GetStageInfo(stage) : stage;
    if (!record?.cfg) return false;
    const { time, text: tip } = this.GetBattleSkipInfo();
    Game.Scene().setBattleSkip(time, tip);
    if (!checkPower(record.cfg.vitality) || !this.hasAttempts(record)) return false;

    const BattleScenes = classByName("game.scene.BattleScenes");
    if (BattleScenes) {
      BattleScenes.isShowAutoBtnTip = record.stageid >= 10402 ? 1 : 0;
      const [background, plate] = record.cfg.background;
      BattleScenes.setBattleBg(background, plate);
    }
    const start = () =>
      Game.Scene().openBattle(this.IsSpecial ? FightType.EliteStage : FightType.Stage, String(record.stageid));
    if (before) before(record, start);
    else start();
    return true;
  }

  private hasAttempts(record: StageRecord<Row>): boolean {
    if (attemptsLeft(record) > 0) return true;
    if (record.resetCount !== -1 && record.resetCount > (record.msg?.todaybuy ?? 0)) {
      openPanel("game.ui.missionStage.MissionStageReset", { data: record });
    } else {
      floatError(Refusal.NoFightsLeft);
    }
    return false;
  }

  /** How long (ms) a battle can't be skipped, and what is told until then. */
  GetBattleSkipInfo(): { time: number; text: string } {
    return { time: this.maySkip() ? 0 : SkipLock, text: text("missionStage.skipBattleTips") };
  }

  protected abstract maySkip(): boolean;

  /** The spirit is out exploring. */
  InsideExplore(spiritId: number): boolean {
    const reply = Game.GameData.getValue(MsgHead.DseStageExplore);
    const exploration = this.ExploreData ?? (reply?.res === 0 ? reply.info : null);
    return exploration?.explorespirits.includes(spiritId) ?? false;
  }

  updateStageReward(reply: DseStageFightRewardOpt): void {
    this._cacheStageRewardArr = [...this._cacheStageRewardArr, reply].slice(-2);
  }

  /** The milestones have moved on since the reply before. */
  isOpenStageReward(): boolean {
    if (this._cacheStageRewardArr.length < 2) return false;
    const [older, newer] = this._cacheStageRewardArr.map(({ datalist }) => {
      const index = datalist.findIndex(({ state }) => state === GiftState.Coming || state === GiftState.Waiting);
      return { index, progress: datalist[index]?.progress };
    });
    if (newer.index < 0) return false;
    return older.index !== newer.index || older.progress !== newer.progress;
  }

  /** Puts the stage's story before a first try. */
  prewarScenarioInf(record: StageRecord, start: () => void): void {
    const { bookShowTime, bookId } = record.cfg as TableRow<"stage_data">;
    if (bookShowTime?.[0] !== 1 || record.msg?.star) {
      start();
      return;
    }
    const story = Game.Module.GetModule("game.ui.storyDialogue.StoryDialogueUI");
    story.setContent(bookId[0], this, start);
    story.Load();
  }
}

/** Attempts of the day that are left; endless for a stage without a limit. */
export function attemptsLeft({ cfg, msg }: StageRecord): number {
  const limit = cfg?.dayAtkCount ?? -1;
  return limit === -1 ? Number.POSITIVE_INFINITY : limit - (msg?.todaytimes ?? 0);
}
