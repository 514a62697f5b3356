import { classByName } from "#engine";
import { Console } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import type { FightType } from "#protocol/requests/battle";
import { Game, keepWhenRefused } from "#runtime";
import { StoryStage } from "./stages/story-stage";

keepWhenRefused(MsgHead.DseNewDugeonOpt, "process", "times", "buytimes", "award", "stagedata", "shopdata");
keepWhenRefused(MsgHead.DseDevilTowerOpt, "deviltower");

/** A fight of a challenge, with the ground that all of them share. Without `skip` it can be skipped like a stage. */
export function enterFight(
  type: FightType,
  target: number | string,
  skip = StoryStage.Instance.GetBattleSkipInfo(),
): void {
  Game.Scene().setBattleSkip(skip.time, skip.text);
  classByName("game.scene.BattleScenes")?.setBattleBg(3, 3);
  Game.Scene().openBattle(type, String(target));
}

const awaken = () => Game.GameData.getValue(MsgHead.DseNewDugeonOpt);

/** The stars of a line of the awaken challenge, 1 to 4. */
export function challengeStarsCount(line: number): number {
  const stages = awaken()?.stagedata[line - 1]?.stagelist ?? [];
  return stages.reduce((sum, { star }) => sum + star, 0);
}

export function getAllStarNum(): number {
  return [1, 2, 3, 4].reduce((sum, line) => sum + challengeStarsCount(line), 0);
}

/** The stage to go on to after a fight; -1 at the end of the line, or when the player is already further. */
export function getNextAwakenId(stageId: number): number {
  const stage = Game.ConfigData.getValue(CfgHead.awaken_new_data, stageId);
  if (!stage) return -1;
  const reached = awaken()?.process[stage.type - 1] ?? 0;
  return reached > stage.levelNum ? -1 : stage.nextStage;
}

/** Whether a special gift of the tower waits to be taken. */
export function checkDot1State(): boolean {
  const reply = Game.GameData.getValue(MsgHead.DseDevilTowerOpt);
  const tower = reply?.deviltower;
  if (!tower) {
    Console.log(reply ? "没有deviltower相关数据" : "没有相关数据");
    return false;
  }
  return Game.ConfigData.getTableArray(CfgHead.tower_stage_data).some(
    ({ id, fiveFirst }) => fiveFirst > 0 && id <= tower.maxlayer && !tower.rewardlayerlist.includes(id),
  );
}
