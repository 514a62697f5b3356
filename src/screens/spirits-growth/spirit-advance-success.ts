/*
 * Shows the result of an advance, with the talents in place of the bonus when the first advance
 * has raised the spirit.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import type { SpiritData } from "#rules";
import { SpiritsUtils } from "#uikit";
import { raisesSpirit } from "./spirit-advance-part";
import { StepSuccess } from "./step-success";

@registered("game.ui.spiritsSystem.SpiritAdvanceSuccess")
export class SpiritAdvanceSuccess extends skinned(StepSuccess, "ui_spirits_advance_success") {
  protected override readonly clips: [string, string] = ["jin_start", "jin_loop"];

  protected override refreshData(spirit: SpiritData): void {
    super.refreshData(spirit);
    const { breakthrough, upgraded } = spirit.data;
    // The spirit arrives already advanced: `upgraded` 1 without a breakthrough since then is the
    // state right after the first advance. Later steps keep what the base class drew.
    const raises = upgraded === 1 && breakthrough === 0 && raisesSpirit(spirit);
    this.contrastGroup.visible = raises;
    if (raises) {
      // the talents are the news of the first advance
      this.buffGroup.visible = this.isNewSkin = false;
      SpiritsUtils.refreshAdvanceTalent(spirit, this);
    }
  }
}
