/*
 * Draws one guardian of the list: its head, grey while it isn't active, and a mark on the one in
 * use.
 */
import { ItemRenderer, skinned } from "#engine";
import type { Guardian } from "#rules";

/** A guardian in the row below the field. */
export class GuardianCell extends skinned(ItemRenderer<Guardian.GuardianData>, "spirits_lineup_guardian") {
  override dataChanged(): void {
    const { headUrl, isActive, isUse } = this.data;
    this.guardianhead.source = headUrl;
    this.guardianhead.grey = !isActive;
    this.already.visible = isUse;
  }
}
