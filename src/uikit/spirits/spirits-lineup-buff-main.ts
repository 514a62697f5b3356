import { registered, skinned } from "#engine";
import { Dialog } from "../panels";

/** Explains what makes a line-up strong. */
@registered("game.ui.spiritsSystem.SpiritsLineupBuffMain")
export class SpiritsLineupBuffMain extends skinned(Dialog, "ui_spirits_lineup_buff") {
  override isSinglePanel = true;
}
