/*
 * Hosts the three pages of the bag behind their tabs and leads to the piece panel. The pages list
 * and use the things themselves; this panel only builds the tabs, starting from the wanted one.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { openPanel } from "#runtime";
import { CommonTop, FullPanel, guideClosed, TopCommonId } from "#uikit";
import { EquipItemPart } from "./equip-item-part";
import { MaterialItemPart, PropItemPart } from "./item-parts";

/** What the player has: things to use, equipment, materials. */
@registered("game.ui.bagSystem.BagMain")
export class BagMain extends skinned(FullPanel, "ui_bag_main") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.BAG_SYSTEM);
    this.onTap(this.syntheticBtn, this.goToPieces);
    // The order must match the tabs: the first page belongs to `tab_0`, the last to `tab_2`.
    const pages = [PropItemPart, EquipItemPart, MaterialItemPart];
    this.tabPages([this.tab_0, this.tab_1, this.tab_2], this.partGroup, pages, this.wantedTab);
  }

  private goToPieces(): void {
    // The bag closes first, so the piece panel takes its place instead of lying above it.
    this.Release();
    openPanel("game.ui.piece.PieceUI");
  }

  override OnRelease(): void {
    guideClosed(this);
    super.OnRelease();
  }
}
