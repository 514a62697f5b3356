import { platform } from "#framework";
import { CfgHead, type ChapterInfo, MsgHead, type TableRow } from "#protocol";
import { OptionList } from "#protocol/requests/options";
import { SingleValue } from "#protocol/requests/player";
import { Game, keepWhenRefused, onMessage, send } from "#runtime";
import { rowBy } from "../lookup";
import { optionList } from "../options";
import { User } from "../player/record";
import { getUserSingleData, onUserSingleData } from "../player/single-data";
import { AllDone, Campaign, type ChapterRecord, campaigns } from "./campaign";
import { isElite, sceneKey, sceneOrdinal } from "./stage-id";

export * from "./campaign";

/** A box for the stars of a scene, or of an elite chapter. */
export interface StarAwardInfo {
  chapterid: number;
  sceneid: number;
  isSpecial: boolean;
  name_l?: string;
  /** -1 not earned, 0 to be taken, 1 taken. */
  awardstate: number;
  /** The gift in it. */
  starReward?: number;
  scenestar: number;
  maxstar: number;
}

interface CloudStorage {
  setUserCloudStorage?(key: string, value: string): void;
}

/** The normal stages. */
export class StoryStage extends Campaign<TableRow<"stage_data">> {
  private static instance?: StoryStage;

  readonly IsSpecial = false;

  static get Instance(): StoryStage {
    StoryStage.instance ??= new StoryStage();
    return StoryStage.instance;
  }

  static GetChapterIdAndSceneId(stageId: number): { isSpecial: boolean; chapterId: number; sceneId: number } {
    const sceneId = sceneKey(stageId);
    return { isSpecial: isElite(stageId), chapterId: Math.floor(sceneId / 100), sceneId };
  }

  static GenerateAwardInfos({ chapterid, isSpecial, msg, cfg, scenelist }: ChapterRecord): StarAwardInfo[] {
    if (!isSpecial) {
      return scenelist.map(({ sceneid, cfg, msg, stagelist }) => ({
        chapterid,
        sceneid,
        isSpecial,
        name_l: cfg?.name_l,
        awardstate: msg?.awardstate ?? -1,
        starReward: stagelist.at(-1)?.cfg?.starReward,
        scenestar: msg?.scenestar ?? 0,
        maxstar: 3 * stagelist.length,
      }));
    }
    return [
      {
        chapterid,
        sceneid: scenelist[0]?.sceneid,
        isSpecial,
        name_l: cfg?.name_l,
        awardstate: msg.awardstate,
        starReward: scenelist.at(-1)?.stagelist[0]?.cfg?.starReward,
        scenestar: msg.scenelist.reduce((stars, { scenestar }) => stars + scenestar, 0),
        maxstar: 18,
      },
    ];
  }

  /** Calls back once the progress of both campaigns is known, as it is today. */
  static RequestUserData(callback: () => void, caller?: unknown): void {
    if (campaigns.every((campaign) => campaign().isKnown)) {
      callback.call(caller);
      return;
    }
    let answers = 0;
    const answered = () => {
      answers++;
      if (answers < 2) return;
      Game.SocketC.Remove(MsgHead.DseStageInfo, answered);
      callback.call(caller);
    };
    Game.SocketC.Add(MsgHead.DseStageInfo, answered);
    askForRoads();
  }

  protected override noteProgress(next: number): void {
    super.noteProgress(next);
    if (this.CheckNew >= 2) (platform as CloudStorage).setUserCloudStorage?.("stage", String(sceneOrdinal(next)));
  }

  UpdateProgressProps(chapter: ChapterInfo): void {
    // the highest stage done only counts when it was sent
    const last = Object.hasOwn(chapter, "lastjuniorstageid") ? chapter.lastjuniorstageid : undefined;
    const next = last === undefined ? chapter.nextstageid : this.GetNextStageInfo(last)?.id;
    this.NextStage = next === undefined || next === -1 ? AllDone : next;
    this.raiseLastStage(last ?? this.getRow(chapter.nextstageid)?.reqStage);
  }

  override forget(): void {
    super.forget();
    this.raiseLastStage(lastStageTold());
  }

  raiseLastStage(stageId: number | undefined): void {
    if (stageId !== undefined && stageId > (this.LastStage ?? -1)) this.LastStage = stageId;
  }

  /** The player has passed it, however the server has told. */
  isPassed(stageId: number): boolean {
    return stageId <= (this.LastStage ?? 0) || this.getStageStatus(stageId) === 1;
  }

  /** What opens the elite stages: a stage of these, in a scene that is told by its number. */
  get eliteGate(): { isPassed: boolean; scene: number } {
    const [stage = 0, scene = 0] = optionList(OptionList.EliteGate);
    return { isPassed: this.isPassed(stage), scene };
  }

  getPrevStageInfo(stageId: number): TableRow<"stage_data"> | null {
    const before = this.getRow(stageId)?.reqStage;
    return (before && this.getRow(before)) || null;
  }

  GetNextStageInfo(stageId: number): TableRow<"stage_data"> | null {
    return rowBy(CfgHead.stage_data, "reqStage", stageId) ?? null;
  }

  protected getRow(stageId: number): TableRow<"stage_data"> | undefined {
    return Game.ConfigData.getValue(CfgHead.stage_data, stageId);
  }

  protected getResetCount(stageId: number): number {
    return this.getRow(stageId)?.resetCount || -1;
  }

  protected maySkip(): boolean {
    return User().info.vipLevel >= 3 || (this.LastStage ?? 0) >= 50306;
  }
}

campaigns.push(() => StoryStage.Instance);

function askForRoads(): void {
  for (const type of [1, 2]) send(MsgHead.DceStageInfo, { chapterid: -1, type });
}

// the next stage, the exploration and the ways to things are needed before the campaign is opened
onMessage(MsgHead.DseMainScreenReady, askForRoads);

keepWhenRefused(MsgHead.DseStageFightRewardOpt, "datalist");
onMessage(MsgHead.DseStageFightRewardOpt, (_id, reply) => StoryStage.Instance.updateStageReward(reply));

/** The server tells the highest stage done apart from the chapters, too. */
const lastStageTold = () => Number.parseInt(getUserSingleData(SingleValue.LastStage) ?? "", 10) || undefined;
onUserSingleData(SingleValue.LastStage, () => StoryStage.Instance.raiseLastStage(lastStageTold()));
