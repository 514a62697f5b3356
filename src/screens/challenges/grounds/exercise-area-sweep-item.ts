/*
 * Draws one numbered row of a sweep's result, with its drops beneath, and sizes itself to fit
 * them.
 */
import { registered } from "#engine";
import { Component, skinned } from "#framework";
import type { MDropList } from "#protocol";
import { Drop } from "#rules";
import { text } from "#runtime";
import { DropItemList, DropLayout } from "#uikit";

/** What one of several sweeps has brought. */
@registered("game.ui.exerciseArea.ExerciseAreaSweepItem")
export class ExerciseAreaSweepItem extends skinned(Component, "ui_exercise_sweep_item") {
  private readonly rewards = new DropItemList();

  constructor() {
    super();
    Object.assign(this.rewards, { x: 40, y: 90 });
    this.groupItem.addChild(this.rewards);
  }

  /**
   * The index counts from 0 and is shown from 1. A null result leaves the row untouched.
   */
  SetData(index: number, result: { droplist?: MDropList | null } | null): void {
    if (!result) return;
    const drops = result.droplist ? Drop.getDropDataList(result.droplist) : [];
    this.numberTxt.text = text("exerciseArea.sweep_times", index + 1);
    // Without drops the row shrinks to 88, so no gap is left.
    this.height = drops.length ? 208 : 88;
    this.rewards.refreshData(drops, DropLayout.StillRow);
  }

  /**
   * The reward list is released before the row itself goes.
   */
  override Release(): void {
    this.rewards.Release();
    super.Release();
    this.removeFromParent();
  }
}
