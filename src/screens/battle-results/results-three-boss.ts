import { registered, skinned } from "#engine";
import type { FightOutcome } from "#rules";
import { FightResults } from "./fight-results";

/** What a fight against one of the three beasts brought: every blow counts, also of a lost fight. */
@registered("game.ui.battle.ResultsThreeBoss")
export class ResultsThreeBoss extends skinned(FightResults, "ui_results_three_boss") {
  protected override readonly revealMs = 2000;

  protected draw({ info, settle, closing }: FightOutcome): void {
    this.countUp(this.damage_sum2, closing?.damage ?? 0);
    this.countUp(this.inspire_damage2, settle?.gold ?? 0);
    this.showDrops([this.giftshow], this.drops);
    this.celebrate(info.score);
  }
}
