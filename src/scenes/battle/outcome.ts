import type { BattleInfo, BattleSettle, DseBattleOpt, DseBattleStart } from "#protocol";
import type { PanelName } from "#runtime";

/** What a result panel is given: `data` is a list with this one entry. */
export interface FightOutcome {
  type: number;
  /** An old fight was watched. */
  isReview: boolean;
  /** Who fought, what each one did, and the score: 0 for a defeat, 1 to 3 for a victory. */
  info: BattleInfo;
  /** What the fight brought; nothing for duels and reviews. */
  settle: BattleSettle | null;
  /** The messages that opened and closed the fight, for what only one kind of fight has. */
  start: DseBattleStart;
  closing: DseBattleOpt | null;
}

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
