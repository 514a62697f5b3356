import { registered, skinned } from "#engine";
import { Drop } from "#rules";
import { Dialog, DropLayout } from "#uikit";

/** What may come. Its data is the number of the pool. */
@registered("game.ui.activity.ShiShenJiangLinYuLan")
export class ShiShenJiangLinYuLan extends skinned(Dialog, "ui_spirits_fall_droppreview") {
  declare data: number;

  override OnLoad(): void {
    super.OnLoad();
    this.dropGroup.refreshData(Drop.getDropDataByDropId(this.data), DropLayout.LowGrid);
  }
}
