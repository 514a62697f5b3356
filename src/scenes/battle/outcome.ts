/*
 * Chooses the result panel by fight type, with one shared panel for reviewed fights.
 */
import { FightType } from "#protocol/requests/battle";
import type { FightOutcome } from "#rules";
import type { PanelName } from "#runtime";

/**
 * A type that isn't listed gives undefined, which callers must take as no panel.
 */
const RESULTS: Record<number, PanelName | undefined> = {
  [FightType.Stage]: "game.ui.battle.Results",
  [FightType.EliteStage]: "game.ui.battle.Results",
  [FightType.Tower]: "game.ui.battle.ResuiTower",
  [FightType.Ground]: "game.ui.battle.ResultsExercise",
  [FightType.Arena]: "game.ui.battle.ResultsArena",
  [FightType.AwakenGround]: "game.ui.battle.ResultsExercise",
  [FightType.Duel]: "game.ui.battle.ResultsDiscuss",
  [FightType.WorldBoss]: "game.ui.battle.ResultsWorldBoss",
  [FightType.Awaken]: "game.ui.battle.ResultsExercise",
  [FightType.Tutorial]: "game.ui.battle.ResultsExercise",
  [FightType.ThreeBeasts]: "game.ui.battle.ResultsThreeBoss",
};

/** The panel that shows a fight's result; some fights have none. */
export function resultPanelOf({ type, isReview }: Pick<FightOutcome, "type" | "isReview">): PanelName | undefined {
  // A reviewed Arena fight gives ResultsAgain, not ResultsArena. GuildMap is excepted and has no
  // entry, so it gives undefined either way.
  return isReview && type !== FightType.GuildMap ? "game.ui.battle.ResultsAgain" : RESULTS[type];
}
