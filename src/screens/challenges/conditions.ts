/*
 * Turns a tower stage's condition into words for the player, from the two numbers or from its
 * config row.
 */
import { CfgHead } from "#protocol";
import { Game, text } from "#runtime";

/** What a stage of the tower asks for beside the victory. */
export function getTextCondition(conditionsType: number, coefficient: number): string {
  if (conditionsType === 1) return text("challengeTower.conditionWin1");
  if (conditionsType === 2) return text("challengeTower.conditionWin2", coefficient);
  // The coefficient counts hundredths of a percent: 5000 / 100 gives 50.
  return conditionsType === 3 ? text("challengeTower.conditionWin3", coefficient / 100) : "";
}

/**
 * A stage without a row gives an empty text.
 */
export function getIdByTextCondition(stageId: number | string): string {
  const stage = Game.ConfigData.getValue(CfgHead.tower_stage_data, stageId);
  return stage ? getTextCondition(stage.conditionsType, stage.coefficient) : "";
}
