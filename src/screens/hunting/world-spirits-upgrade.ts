/*
 * Shows a list of spirits with their old and new levels under a congratulation. The message passed
 * as the dialog's data supplies the rows, and the spirit's name and pictures are looked up by its
 * id. A tap releases the dialog.
 */
import { ItemRenderer, registered } from "#engine";
import { ResizeAlign, skinned } from "#framework";
import type { DseSpiritsLevelUp, SpiritsLevelUp } from "#protocol";
import { Spirits } from "#rules";
import { congratulate, Dialog } from "#uikit";

class RiseRow extends skinned(ItemRenderer<SpiritsLevelUp>, "ui_spirits_all_upgrade_item") {
  override dataChanged(): void {
    const { spiritsid, oldlevel, newlevel } = this.data;
    const spirit = Spirits.getSpiritDataByTid(spiritsid);
    // For an id without a known spirit the pictures and the name stay empty, while both levels are
    // still shown.
    this.itemImg.source = spirit?.config.headIcon ?? null;
    this.itemFrameImg.source = spirit?.config.itemFrameImgUrl ?? null;
    this.nameTxt.text = spirit?.config.data?.Name_l ?? "";
    this.level1.text = `Lv.${oldlevel}`;
    this.level2.text = `Lv.${newlevel}`;
  }
}

/** The spirits that have risen on the way. */
@registered("game.scene.world.WorldSpiritsUpgrade")
export class WorldSpiritsUpgrade extends skinned(Dialog, "ui_spirits_all_upgrade") {
  declare data: DseSpiritsLevelUp | null;

  constructor() {
    super();
    this.SetValues({ alignType: ResizeAlign.FILL, closeType: 0 });
  }

  override OnLoad(): void {
    super.OnLoad();
    congratulate(this, this.congratulationGroup, "07", "08");
    this.listRows(this.hellspawn, RiseRow);
    // Without data the list is simply empty.
    this.hellspawn.items = this.data?.leveluplist ?? [];
    this.leaveOnTap(this, this.Release);
  }
}
