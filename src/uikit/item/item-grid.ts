import { type Component as EngineComponent, type Group, HorizontalLayout, registered } from "#engine";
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

/** Cells that a row has got besides its own, and how large its own are. */
const added = new WeakMap<ItemGrid, { more: ItemGrid[]; size: number }>();

/** Shows things in as many cells as they take; the others are gone. More things than cells share the room of their row. */
export function fillCells(cells: readonly ItemGrid[], drops: readonly DropDescriptor[]): void {
  const [first] = cells;
  const row = first.parent as Group;
  const { more, size } = added.get(first) ?? { more: [], size: first.scaleX };
  added.set(first, { more, size });
  const layout = row.layout instanceof HorizontalLayout ? row.layout : undefined;
  while (layout && cells.length + more.length < drops.length) {
    const cell = new ItemGrid();
    row.addChildAt(cell, row.getChildIndex(more.at(-1) ?? cells[cells.length - 1]) + 1);
    more.push(cell);
  }
  const { gap = 0 } = layout?.options ?? {};
  const share = layout ? cells.length / Math.max(cells.length, drops.length) : 1;
  const scale = ((first.width * size + gap) * share - gap) / first.width;
  for (const [place, cell] of [...cells, ...more].entries()) {
    toggle(cell, place < drops.length);
    cell.scaleX = cell.scaleY = scale;
    if (cell.visible) cell.SetData(drops[place]);
  }
  // scales don't arrange a row anew
  row.box.invalidate();
}
