import { type Component as EngineComponent, registered } from "#engine";
import { Component, Maths, skinned } from "#framework";
import { type DropDescriptor, DropType } from "#rules/drop";
import { Game } from "#runtime";
import { toggle } from "../pieces";
import * as TipManager from "../tips/tip-manager";
import { drawThing, type ItemCell } from "./cell";
import { playEffect } from "./cell-effects";
import { clearCommonItem } from "./clear-common-item";
import { registerItemTip } from "./item-tip";

/** The square that shows any reward or owned thing. */
@registered("aui.ItemGrid")
export class ItemGrid extends skinned(Component, "common_item") {
  private _dropData: DropDescriptor | null = null;

  SetData(drop: DropDescriptor | null | undefined): void {
    this._dropData = drop ?? null;
    ItemGrid.refreshData(this, drop);
  }

  /** Back to an empty cell; its background stays. */
  override Release(removeFromParent = false): void {
    super.Release();
    this.SetData(null);
    if (removeFromParent) this.removeFromParent();
  }

  /** Frees the pictures of what it shows. */
  DeleteRes(): void {
    const { qualityUrl, icon, iconBgUrl } = this._dropData ?? {};
    for (const picture of [qualityUrl, icon, iconBgUrl]) if (picture) Game.Loader.remove(picture);
  }

  /** Draws a thing on any component that has the parts of an item cell. */
  static refreshData(component: EngineComponent, drop: DropDescriptor | null | undefined, tips = true): void {
    const cell = component as ItemCell;
    playEffect(cell, drop);
    if (!drop) {
      clearCommonItem(cell);
      TipManager.UnRegisterTips(cell);
      return;
    }
    const { type, count } = drop;
    const isModel = type === DropType.SpiritModel;
    cell.level.text = isModel ? `Lv.${count}` : "";
    cell.itemCountTxt.text = isModel ? "" : Maths.short(count);
    cell.itemCountTxt.visible = !!count;
    cell.refininglevel.visible = false;
    drawThing(cell, drop);
    cell.itemFrameImg.touchEnabled = true;
    if (tips) registerItemTip(cell, drop);
    else TipManager.UnRegisterTips(cell);
  }

  static Release(component: EngineComponent): void {
    const cell = component as ItemCell;
    cell.itemBackgroundImg.source = cell.itemImg.source = cell.itemFrameImg.source = null;
  }
}

/** Shows things in as many cells as they take; the others are gone. */
export function fillCells(cells: readonly ItemGrid[], drops: readonly DropDescriptor[]): void {
  for (const [place, cell] of cells.entries()) {
    toggle(cell, place < drops.length);
    if (cell.visible) cell.SetData(drops[place]);
  }
}
