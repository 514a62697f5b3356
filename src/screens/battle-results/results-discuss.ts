/*
 * Draws a duel from the attacker's side: a score above 0 picks layout "A" and shows the hero,
 * while 0 picks "B" and calls `drawLose`. Sharing is offered either way.
 */
import { registered, skinned } from "#engine";
import type { FightOutcome } from "#rules";
import { toggle } from "#uikit";
import { VersusResults } from "./versus-results";

/** The result of a friendly duel. */
@registered("game.ui.battle.ResultsDiscuss")
export class ResultsDiscuss extends skinned(VersusResults, "ui_results_discuss") {
  protected override readonly revealMs = 2000;

  protected draw({ info }: FightOutcome): void {
    toggle(this.shareBtn, true);
    this.hero.visible = info.score > 0;
    this.showSides(info.score > 0 ? "A" : "B", info.attackTac, info.defendTac);
    if (info.score === 0) this.drawLose();
    this.celebrate(info.score);
  }
}
