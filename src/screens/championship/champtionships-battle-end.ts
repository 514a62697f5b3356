/*
 * Draws the outcome of a championship fight from its attackinfo. A win shows prizes, or the
 * promotion when the run is long enough; a defeat offers the recording instead. draw stores the
 * promotion in isPromoted, and onBtnCity reads it on leaving to decide whether the congratulation
 * follows.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { type DseChamptionShipsOpt, MsgHead } from "#protocol";
import { Championship, Drop } from "#rules";
import { openPanel, send, text } from "#runtime";
import { playMusic, showPrizes, toggle } from "#uikit";
import { ResultsBase } from "../results-base";

const CLEAR_VICTORY = 3;

/** The result of a fight in the championship: the run of wins, and whether it leads into the next grade. */
@registered("game.ui.champtionships.ChamptionshipsBattleEnd")
export class ChamptionshipsBattleEnd extends skinned(ResultsBase, "ui_results_championship") {
  declare data: [DseChamptionShipsOpt] | null;
  private isPromoted = false;

  protected draw({ attackinfo }: DseChamptionShipsOpt): void {
    this.isPromoted = false;
    // Everything is hidden first, because each outcome below turns on only its own parts.
    for (const part of [this.middle, this.helicopter, this.victory, this.increaseTips1]) toggle(part, false);
    if (!attackinfo) {
      // An answer without a fight has no result to show, so the dialog closes by itself.
      this.after(0, this.Release);
      this.setTouchEnabled(true);
      return;
    }
    const { iswin, continuewin, battleid, reward } = attackinfo;
    this.row.text = text("jinbiaosai.liansheng") + continuewin;
    if (iswin) {
      toggle(this.middle, true);
      // With directGradeUp at 3, a run of 2 is an ordinary victory and a run of 3 a promotion.
      // Infinity rules a promotion out when the grade has no row.
      this.isPromoted = continuewin >= (Championship.gradeRow()?.directGradeUp ?? Infinity);
      const drops = Drop.getDropDataList(reward);
      if (this.isPromoted) this.drawPromotion(drops);
      else
        showPrizes(
          [
            [this.prize1, this.reward1],
            [this.prize0, this.reward0],
          ],
          drops,
        );
      toggle(this.victory, !this.isPromoted);
    } else {
      this.drawLose();
      toggle(this.increaseTips1, continuewin > 0);
      this.increaseTips1.text = text("jinbiaosai.loseLianSheng", continuewin);
      toggle(this.repeatBtn, true);
      this.onTap(this.repeatBtn, () => {
        // Closes the result before the recording is requested; isPromoted is false after a defeat,
        // so no congratulation opens.
        this.onBtnCity();
        send(MsgHead.DceBattleReview, { battleid });
      });
    }
    this.celebrate(iswin ? CLEAR_VICTORY : 0);
  }

  private drawPromotion(drops: Drop.DropDescriptor[]): void {
    toggle(this.helicopter, true);
    // the new grade may come later than the result
    this.drawOn(this.drawGrades, MsgHead.DseChamptionShipsOpt);
    showPrizes(
      [
        [this.icon1, this.reward01],
        [this.icon2, this.reward02],
        [this.icon3, this.reward03],
      ],
      drops,
    );
  }

  private drawGrades(): void {
    const now = Championship.gradeRow();
    // The grade before is taken as the one below the current: 3 gives 2. The lower bound keeps
    // grade 1 from asking for a row 0.
    const before = Championship.gradeRow(Math.max(1, (now?.id ?? 1) - 1));
    this.row2.text = text("jinbiaosai.duanwei") + (before?.level_name_l ?? "");
    this.row3.text = text("jinbiaosai.duanwei") + (now?.level_name_l ?? "");
  }

  /** No scene opens after it that would bring its music along. */
  override OnRelease(): void {
    super.OnRelease();
    playMusic("main.mp3");
  }

  /** There is no battle to leave. */
  override onBtnCity(): void {
    this.Release();
    if (this.isPromoted) openPanel("game.ui.champtionships.ChamptionGongXiZhiShengUI");
    // Reset after use, so a second call cannot open the congratulation again.
    this.isPromoted = false;
  }
}
