/*
 * Shows the points and the change of rank after a victory, or advice after a defeat. The ranks
 * aren't part of the outcome: `setRank` must be called before the panel opens, since `draw` reads
 * them from static fields that outlive the panel.
 */
import { registered, skinned } from "#engine";
import { CfgHead } from "#protocol";
import { type FightOutcome, Study } from "#rules";
import { Game } from "#runtime";
import { toggle } from "#uikit";
import { VersusResults } from "./versus-results";

/** This research adds to the points of a victory. */
const MORE_POINTS = 20601;
const GREEN = 0x8fed63;

/** The result of an arena fight: points, and the rank that the winner takes over. */
@registered("game.ui.battle.ResultsArena")
export class ResultsArena extends skinned(VersusResults, "ui_results_arena") {
  static targetRank = 0;
  static myRank = 0;
  protected override readonly revealMs = 2000;

  /** The ranks before the fight. */
  static setRank(targetRank: number, myRank: number): void {
    ResultsArena.targetRank = targetRank;
    ResultsArena.myRank = myRank;
  }

  protected draw({ info }: FightOutcome): void {
    const isWon = info.score > 0;
    toggle(this.shareBtn, true);
    this.showSides(isWon ? "A" : "B", info.attackTac, info.defendTac);
    this.win.visible = isWon;
    if (isWon) {
      this.drawPoints();
      this.drawRank();
    } else this.drawLose(["changeLocation", "game.ui.spiritsSystem.SpiritsLineup"]);
    this.celebrate(info.score);
  }

  private drawPoints(): void {
    const { winscore = 0 } = Game.ConfigData.getValue(CfgHead.arena_base_data, 1) ?? {};
    const study = Study.getStudyData(MORE_POINTS);
    // The addition is in ten-thousandths: 20 points with 500 give 20 * 500 / 10000 = 1. Without
    // the research, or at level 0, nothing is added.
    const added = study?.level ? (winscore * study.config.data.AdditionNumber[study.level]) / 10000 : 0;
    const more = added ? [{ text: ` + ${added}`, color: GREEN }] : [];
    this.arenaNumber.runs = [{ text: String(winscore) }, ...more];
  }

  private drawRank(): void {
    const { myRank, targetRank } = ResultsArena;
    // A smaller number is a better rank: from 120 against 45 the rise is 75; against 300 it is 0,
    // and the rank stays.
    const rise = Math.max(myRank - targetRank, 0);
    this.rankOld.text = String(myRank);
    this.rankNew.text = rise ? String(Math.min(myRank, targetRank)) : "";
    this.rankUp.text = rise ? String(rise) : "";
    for (const part of [this.up, this.rightArrow]) toggle(part, rise > 0);
    toggle(this.noChange, rise === 0);
  }
}
