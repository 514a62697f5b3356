import type { Button, Group, Label } from "#engine";
import { DragonBones } from "#framework";
import { attemptsLeft, type StageRecord, Sweep, User } from "#rules";
import { openPanel, text } from "#runtime";
import type { CampaignPage } from "./campaign-page";
import { campaignOf } from "./story-stage-model";

interface Parts {
  btnFight: Button;
  btnSweep: Button;
  btnSweeps: Button;
  btnReset: Button;
  costTxt: Label;
  fightLight: Group;
}

const STRATEGY_LEVEL = 14;

/** Whether the player is shown how others have passed a stage. */
export const seesStrategies = () => User.User().info.level >= STRATEGY_LEVEL;

/** Attempts of the day: "7/10". */
export function attemptsText(stage: StageRecord): string {
  const limit = stage.cfg?.dayAtkCount ?? -1;
  return limit === -1 ? text("missionStage.no_limit") : `${attemptsLeft(stage)}/${limit}`;
}

const resetsLeft = ({ resetCount, msg }: StageRecord) => resetCount - (msg?.todaybuy ?? 0);

/** The attempts of the day are used up, and may be bought anew. */
export const mayReset = (stage: StageRecord) =>
  attemptsLeft(stage) <= 0 && stage.resetCount !== -1 && resetsLeft(stage) > 0;

/**
 * What can be done with a stage: fight it, sweep it, buy its attempts anew. `current` gives the stage as long as the
 * page takes taps. The result draws the controls.
 */
export function stageControls(page: CampaignPage & Parts, current: () => StageRecord | undefined) {
  const offerReset = (stage: StageRecord) => openPanel("game.ui.missionStage.MissionStageReset", { data: stage });
  const sweep = (multiple: boolean) => {
    const stage = current();
    if (!stage) return;
    if (page.btnReset.visible || mayReset(stage)) offerReset(stage);
    else Sweep.RequestStoryStageSweep(stage.stageid, multiple);
  };
  page.onTap(page.btnSweep, () => sweep(false));
  page.onTap(page.btnSweeps, () => sweep(true));
  page.onTap(page.btnReset, () => {
    const stage = current();
    if (stage) offerReset(stage);
  });
  const light = new DragonBones();
  light.touchEnabled = light.touchChildren = false;
  light.Load("ui_effect_stage_fight", 1, () => light.play("normal", 0));
  page.fightLight.addChild(light);
  page.own(() => light.Release());

  return (stage: StageRecord, showsReset: boolean) => {
    page.costTxt.text = `X${stage.cfg?.vitality ?? 0}`;
    page.btnSweep.label = text("missionStage.sweep_count", 1);
    page.btnSweeps.label = text("missionStage.sweep_count", Sweep.GetMutipleSweepCount(stage));
    page.btnReset.visible = showsReset;
    page.btnSweeps.visible = !showsReset;
    const mayNotSweep = attemptsLeft(stage) <= 0 || !Sweep.AllowSweepNoAlert(stage);
    page.btnSweep.grey = page.btnSweeps.grey = mayNotSweep;
  };
}

/** The stage as it stands now. */
export const freshStage = ({ stageid, isSpecial }: StageRecord) => campaignOf(isSpecial).GetStageInfo(stageid);
