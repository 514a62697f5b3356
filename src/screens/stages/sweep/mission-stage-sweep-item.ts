/*
 * Fills one row of a sweep's result with the run's number, gold, experience and drops. The panel
 * makes a new row for each run and calls SetData once on it.
 */
import { registered } from "#engine";
import { Component, skinned } from "#framework";
import type { BattleSettle } from "#protocol";
import { Drop, DropType } from "#rules";
import { floatText, text } from "#runtime";
import { DropLayout } from "#uikit";

/** What one of several sweeps has brought. */
@registered("game.ui.missionStage.MissionStageSweepItem")
export class MissionStageSweepItem extends skinned(Component, "ui_stage_sweep_item") {
  /**
   * The index counts from 0, so the first run is shown as number 1.
   */
  SetData(index: number, { gold, exp, droplist }: BattleSettle): void {
    const drops = droplist ? Drop.getDropDataList(droplist) : [];
    this.timesTxt.text = text("missionStage.sweep_times", index + 1);
    this.goldTxt.text = String(gold);
    this.expTxt.text = String(exp);
    // Without drops the strip is hidden, and the row shrinks to match.
    this.height = drops.length ? 208 : 88;
    this.rewards.visible = drops.length > 0;
    this.rewards.refreshData(drops, DropLayout.StillRow);
    for (const { type, name } of drops) {
      if (type === DropType.DemonSetPiece) floatText(text("allDemonSet.giftGet", name));
    }
  }
}
