import type { FightOutcome } from "#rules";
import type { PanelName } from "#runtime";

const RESULTS: Record<number, PanelName | undefined> = {
  1: "game.ui.battle.Results",
  2: "game.ui.battle.Results",
  3: "game.ui.battle.ResuiTower",
  4: "game.ui.battle.ResultsExercise",
  5: "game.ui.battle.ResultsArena",
  6: "game.ui.battle.ResultsExercise",
  7: "game.ui.battle.ResultsDiscuss",
  9: "game.ui.battle.ResultsWorldBoss",
  10: "game.ui.battle.ResultsExercise",
  12: "game.ui.battle.ResultsExercise",
  13: "game.ui.battle.ResultsThreeBoss",
};
const GUILD_MAP = 8;

/** The panel that shows a fight's result; some fights have none. */
export function resultPanelOf({ type, isReview }: Pick<FightOutcome, "type" | "isReview">): PanelName | undefined {
  return isReview && type !== GUILD_MAP ? "game.ui.battle.ResultsAgain" : RESULTS[type];
}
