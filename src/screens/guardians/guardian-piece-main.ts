/*
 * Lists the pieces of guardians that the player owns with their amounts, as they stand on opening;
 * entries with a count of 0 are dropped, and if none remain the empty text shows.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { Drop, Guardian } from "#rules";
import { Dialog, DropItemIcon } from "#uikit";

/** The pieces of guardians that the player holds. */
@registered("game.ui.guardian.GuardianPieceMain")
export class GuardianPieceMain extends skinned(Dialog, "ui_guardian_piece") {
  override OnLoad(): void {
    super.OnLoad();
    const pieces = Guardian.getUserOwnGuardianDebrisArray().filter(({ count }) => count > 0);
    this.listRows(this.itemGroup, DropItemIcon);
    this.itemGroup.items = pieces.map(({ type, id, count }) => Drop.getDropItem(type, id, count));
    this.emptyTxt.visible = !pieces.length;
  }
}
