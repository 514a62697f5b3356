/*
 * Congratulates the player on the grade held at the moment of opening, so the new grade must have
 * arrived before; a tap anywhere closes the dialog.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { Championship } from "#rules";
import { text } from "#runtime";
import { Dialog, EffectPlayer } from "#uikit";

/** The player has come into the next grade by a run of wins. */
@registered("game.ui.champtionships.ChamptionGongXiZhiShengUI")
export class ChamptionGongXiZhiShengUI extends skinned(Dialog, "ui_champtionships_helicopter_effects") {
  override OnLoad(): void {
    super.OnLoad();
    const light = new EffectPlayer(this, this.congratulationGroup, "ui_championships_helicopter");
    // The loop begins only when the opening animation has finished.
    light.playOnce("start", () => light.playLoop("loop"));
    const grade = Championship.gradeRow();
    this.grading.source = Championship.gradePicture(grade?.picture_1);
    this.level.source = Championship.gradePicture(grade?.picture_2);
    this.promotion.text = text("jinbiaosai.niyijin") + (grade?.level_name_l ?? "");
    this.leaveOnTap(this, this.Release);
  }
}
