/*
 * Draws one of three outcomes: a victory that meets the floor's condition, a victory that doesn't,
 * and a defeat. The way on depends on the condition alone, and its button hands `enterFloorAfter`
 * to `goOn`, which leads home if no floor opens.
 */
import { classByName, registered, skinned } from "#engine";
import { CfgHead } from "#protocol";
import type { FightOutcome } from "#rules";
import { Game, text } from "#runtime";
import { toggle } from "#uikit";
import { FightResults } from "./fight-results";

/** The result of a floor of the tower, which asks for more than a victory. */
@registered("game.ui.battle.ResuiTower")
export class ResuiTower extends skinned(FightResults, "ui_results_tower") {
  protected override readonly revealMs = 2000;

  protected draw({ info, settle, closing }: FightOutcome): void {
    const isWon = info.score > 0;
    const isPassed = !!closing?.satifycon;
    // The defending side's uid is the number of the floor.
    const floor = Number(info.defendTac?.uid);
    toggle(this.nextBtn, isPassed);
    this.onTap(this.nextBtn, () => this.goOn(() => enterFloorAfter(floor)));
    this.card.visible = isWon;
    this.win.visible = isWon && isPassed;
    this.winButLose.visible = isWon && !isPassed;
    if (isWon) {
      this.winCondition.text = conditionOf(floor);
      this.fitCard();
      this.showDrops([this.dropitem1, this.dropitem2, this.dropitem3, this.dropitem4, this.dropitem5], this.drops);
      this.countUp(this.silverCount, settle?.gold ?? 0);
    } else this.drawLose();
    this.celebrate(info.score);
  }
}

async function enterFloorAfter(floor: number): Promise<boolean> {
  const Model = classByName("game.ui.challengeTower.ChallengeTowerModel");
  // A missing model or a falsy answer becomes false, which `goOn` takes as a refusal.
  return !!(await Model?.EnterNextTowerBattle(floor));
}

/** What the floor asks for beside a victory. */
function conditionOf(floor: number): string {
  const { conditionsType = 0, coefficient = 0 } = Game.ConfigData.getValue(CfgHead.tower_stage_data, floor) ?? {};
  // Indexed by `conditionsType`: with type 3 a coefficient of 2500 becomes 25. Type 0 and types
  // above 3 give no text.
  const values = [0, 0, coefficient, coefficient / 100];
  return values[conditionsType] === undefined || !conditionsType
    ? ""
    : text(`challengeTower.conditionWin${conditionsType}`, values[conditionsType]);
}
