/*
 * Draws one incanter cell in a list: picture, name, a mark when it is worn, a frame when it is
 * selected and, if asked for, a tip on tap. incanterCells wraps plain incanters into cells that
 * start unselected, and the renderer redraws itself when its data changes.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { Incanter, type IncanterData } from "#rules";
import { TipManager } from "#uikit";
import { refreshIncanterComp } from "./incanter-utils";

export interface IncanterCell {
  itemData: IncanterData;
  selected: boolean;
  /** A tap explains it. */
  isTip: boolean;
}

export const incanterCells = (incanters: readonly IncanterData[], isTip: boolean): IncanterCell[] =>
  incanters.map((itemData) => ({ itemData, selected: false, isTip }));

/** An incanter in a list. */
@registered("game.ui.incanter.IncanterItem")
export class IncanterItem extends skinned(ItemRenderer<IncanterCell>, "ui_incanter_change_item") {
  override dataChanged(): void {
    const { itemData, selected, isTip } = this.data;
    const { tid, oid, pos } = itemData.data;
    // Taps land on the cell itself and not on its parts, and the tip is registered on the cell.
    this.touchChildren = false;
    refreshIncanterComp(itemData, this.incanterItem);
    this.incanterName.text = Incanter.getIncanterConfig(tid).config?.name_l ?? "";
    this.onLabel.visible = this.onImg.visible = pos > 0;
    this.chooseImg.visible = selected;
    // A renderer can be given new data, so the tip of an earlier cell has to be removed when the
    // new one wants none.
    if (isTip) TipManager.RegisterTips(this, [tid, oid], TipManager.Type.INCANTER_DATA);
    else TipManager.UnRegisterTips(this);
  }
}
