/*
 * Lists the sweep results handed over at opening, a row for each in the order given, until the
 * player confirms.
 */
import { registered, skinned } from "#engine";
import type { DseBattleSweep } from "#protocol";
import { Dialog } from "#uikit";
import { ExerciseAreaSweepItem } from "./exercise-area-sweep-item";

/**
 * Panel heights: LOW for a single result or none, HIGH from two on.
 */
const [LOW, HIGH] = [430, 670];

/** What several sweeps have brought, one after the other. */
@registered("game.ui.exerciseArea.ExerciseAreaSweep")
export class ExerciseAreaSweep extends skinned(Dialog, "ui_exercise_sweep") {
  declare data: { sweepInfos: DseBattleSweep["BattleSettle"] } | null;
  constructor() {
    super();
    this.isSubPanel = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    const { sweepInfos = [] } = this.data ?? {};
    this.panel.height = sweepInfos.length > 1 ? HIGH : LOW;
    this.sweepScroller.bounces = false;
    for (const [place, settle] of sweepInfos.entries()) {
      const row = new ExerciseAreaSweepItem();
      row.SetData(place, settle);
      this.sweepContent.addChild(row);
      // The dialog owns its rows, so they are released along with it and not by the confirm
      // button.
      this.own(() => row.Release(), row);
    }
    this.onTap(this.btnConfirm, () => this.Release());
  }
}
