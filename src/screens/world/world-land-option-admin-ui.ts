/*
 * Shows the coordinates of a free cell with two buttons: one opens the preview of the hall's move
 * with this cell as its first, the other only floats a notice.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { Notice } from "#protocol/requests/common";
import { floatError, openPanel } from "#runtime";
import { CellPopUp } from "./cell-pop-up";

/** What those who decide about the guild's hall can do with free land. */
@registered("game.scene.world.component.WorldLandOptionAdminUI")
export class WorldLandOptionAdminUI extends skinned(CellPopUp, "ui_world_land_option_admin") {
  override OnLoad(): void {
    super.OnLoad();
    const { x, y } = this.place;
    this.labelPosX.text = `X ${x}`;
    this.labelPosY.text = `Y ${y}`;
    // No release is needed: the move panel's own `OnLoad` calls `closePopUp`.
    this.onTap(this.btnMove, () => openPanel("game.scene.world.component.WorldBuildingMove", { data: this.data }));
    this.onTap(this.btnAtk, () => floatError(Notice.CannotAttack));
  }
}
