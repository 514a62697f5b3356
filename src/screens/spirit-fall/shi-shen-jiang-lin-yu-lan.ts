import { registered, skinned } from "#engine";
import { Drop } from "#rules";
import { Dialog } from "#uikit";

const GRID = 1;

/** What may come. Its data is the number of the pool. */
@registered("game.ui.activity.ShiShenJiangLinYuLan")
export class ShiShenJiangLinYuLan extends skinned(Dialog, "ui_spirits_fall_droppreview") {
  declare data: number;

  override OnLoad(): void {
    super.OnLoad();
    this.dropGroup.refreshData(Drop.getDropDataByDropId(this.data), GRID);
  }
}
