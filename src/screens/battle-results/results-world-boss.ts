/*
 * Runs up the damage in the parts for a victory or in those for a defeat, so a lost fight tells
 * its numbers too.
 */
import { registered, skinned } from "#engine";
import type { FightOutcome } from "#rules";
import { FightResults } from "./fight-results";

/** The damage done to the world boss, and how much of it the player's inspiration added. */
@registered("game.ui.battle.ResultsWorldBoss")
export class ResultsWorldBoss extends skinned(FightResults, "ui_results_demon_disrupt") {
  protected override readonly revealMs = 2000;

  protected draw({ info, start }: FightOutcome): void {
    const { finaldamage = 0, origindamage = 0 } = start.worldbossinfo ?? {};
    const isWon = info.score > 0;
    this.win.visible = isWon;
    this.lost.visible = !isWon;
    this.hero.visible = isWon;
    this.countUp(isWon ? this.damage_sum2 : this.damage_sum1, finaldamage);
    // What inspiration added is the difference: 1500 in all and 1200 without it give 300.
    this.countUp(isWon ? this.inspire_damage2 : this.inspire_damage1, finaldamage - origindamage);
    if (!isWon) this.drawLose();
    this.celebrate(info.score);
  }
}
