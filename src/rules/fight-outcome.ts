import type { BattleInfo, BattleSettle, DseBattleOpt, DseBattleStart } from "#protocol";

/** What a result panel is given: `data` is a list with this one entry. */
export interface FightOutcome {
  type: number;
  /** An old fight was watched. */
  isReview: boolean;
  /** Nobody timed the casts. */
  isAuto: boolean;
  /** Who fought, what each one did, and the score: 0 for a defeat, 1 to 3 for a victory. */
  info: BattleInfo;
  /** What the fight brought; nothing for duels and reviews. */
  settle: BattleSettle | null;
  /** The messages that opened and closed the fight, for what only one kind of fight has. */
  start: DseBattleStart;
  closing: DseBattleOpt | null;
}
