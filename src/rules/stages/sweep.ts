import { classByName } from "#engine";
import { type BaseControl, ObjectState, UIValueType } from "#framework";
import { type DseBattleSweep, MsgHead } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { Refusal } from "#protocol/requests/common";
import { Privilege } from "#protocol/requests/options";
import { StageRefusal } from "#protocol/requests/stages";
import { floatError, Game, onMessage, openPanel, send } from "#runtime";
import { privilege } from "../options";
import { attemptsLeft, type StageRecord } from "./campaign";
import { checkPower } from "./power-buy";
import { isElite } from "./stage-id";
import { StoryStage } from "./story-stage";
import { StoryStageSpecial } from "./story-stage-special";

// A sweep settles battles that the player has won before, without playing them.

/** What a sweep is for: the player needs so much of an item. -1 stands for nothing wanted. */
type Wanted = [itemId?: number, itemType?: number, targetCount?: number];

const MostRuns = 5;

const StagePanel = "game.ui.missionStage.MissionStageSweep";
const ExercisePanel = "game.ui.exerciseArea.ExerciseAreaSweep";

export function RequestSweep(type: number, targetId: string, times = 1, ...wanted: Wanted): boolean {
  const [itemId = -1, itemType = -1, targetCount = -1] = wanted;
  const isWanted = itemId !== -1 && targetCount !== -1;
  const goal = isWanted ? { itemid: itemId, itemtype: itemType, targetcount: targetCount } : {};
  return send(MsgHead.DceBattleSweep, { targetID: targetId, type, times, ...goal });
}

/** A stage of either campaign. */
export function getStageRecord(stageId: number): StageRecord | null {
  return (isElite(stageId) ? StoryStageSpecial : StoryStage).Instance.GetStageInfo(stageId);
}

/** Sweeps a stage once, or as often as one request may. False when the player can't, which he is told, or does so already. */
export function RequestStoryStageSweep(stageId: number, multiple = false, ...wanted: Wanted): boolean {
  const record = getStageRecord(stageId);
  if (!record?.cfg || !checkPower(record.cfg.vitality)) return false;
  if (attemptsLeft(record) <= 0) {
    floatError(Refusal.NoFightsLeft);
    return false;
  }
  const times = multiple ? GetMutipleSweepCount(record) : 1;
  if (!AllowSweep(record)) return false;
  return RequestSweep(isElite(stageId) ? FightType.EliteStage : FightType.Stage, String(stageId), times, ...wanted);
}

/** With no attempt left this is what a new day would allow. */
export function GetMutipleSweepCount(record: StageRecord | null | undefined): number {
  if (!record) return 0;
  return Math.min(MostRuns, attemptsLeft(record) || (record.cfg?.dayAtkCount ?? 0));
}

/** Whether the stage may be swept; if not, the player is told. */
export function AllowSweep(record: StageRecord, _times?: number): boolean {
  const allowed = AllowSweepNoAlert(record);
  if (!allowed) floatError(StageRefusal.TooFewStars);
  return allowed;
}

export function AllowSweepNoAlert({ msg }: StageRecord, _times?: number): boolean {
  const star = msg?.star ?? 0;
  if (star !== 2) return star > 2;
  return privilege(Privilege.TwoStarSweep) === 1;
}

/** The panel that shows the runs of a stage. */
export function CurrPanel(): Pick<BaseControl, "State" | "Load" | "Release" | "SetValue"> & {
  UpdateSweepData(): void;
} {
  return Game.Module.GetModule(StagePanel);
}

export function onResultSweep(reply: DseBattleSweep): void {
  const { res, type, BattleSettle: sweepInfos, itemid, itemtype, targetcount: itemCount, targetID } = reply;
  if (res !== 0) {
    if (classByName(StagePanel) && CurrPanel().State === ObjectState.Ready) CurrPanel().Release();
    floatError(res);
  } else if (type === FightType.Stage || type === FightType.EliteStage) {
    const panel = CurrPanel();
    panel.SetValue(UIValueType.data, { sweepInfos, itemid, itemtype, itemCount, targetID, type });
    if (panel.State === ObjectState.Ready) panel.UpdateSweepData();
    else panel.Load();
  } else if (type === FightType.Ground || type === FightType.AwakenGround) {
    openPanel(ExercisePanel, { data: { sweepInfos } });
  }
}

onMessage(MsgHead.DseBattleSweep, (_id, reply) => onResultSweep(reply));
