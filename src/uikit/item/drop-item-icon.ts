import { type Component, ItemRenderer, registered } from "#engine";
import { type DropDescriptor, DropType } from "#rules/drop";
import * as TipManager from "../tips/tip-manager";
import type { ItemCell } from "./cell";
import { setGlow } from "./cell-effects";
import { ItemGrid } from "./item-grid";
import { registerItemTip } from "./item-tip";

/**
 * An item cell for lists and for skins: set `data`, a drop descriptor. Made with a component it draws into that one.
 * Things of a set and roles glow.
 */
@registered("game.ui.bagSystem.DropItemIcon")
export class DropItemIcon extends ItemRenderer<DropDescriptor> {
  readonly thisComponent: ItemCell;
  dropData: DropDescriptor | null = null;
  private tips = true;

  constructor(component?: Component) {
    super();
    if (!component) this.skinName = "common_item";
    this.thisComponent = (component ?? this) as ItemCell;
  }

  override dataChanged(): void {
    this.refreshData();
  }

  refreshData(): void {
    const drop = this.data ?? null;
    // a tap anywhere is a tap on the cell
    this.touchChildren = false;
    this.dropData = drop;
    ItemGrid.refreshData(this.thisComponent, drop, this.tips);
    this.setEffectItem(false);
    const isOfSet = drop?.type === DropType.Equipment && drop.param?.equipsets > 0;
    if (isOfSet || drop?.type === DropType.Role) this.setEffectItem(true);
  }

  /** Whether a tap explains the thing. */
  get isTip(): boolean {
    return this.tips;
  }

  set isTip(value: boolean) {
    this.tips = value;
    if (value && this.dropData) registerItemTip(this.thisComponent, this.dropData);
    else TipManager.UnRegisterTips(this.thisComponent);
  }

  /** The glow around the frame. Switched off, it takes every other effect of the cell along. */
  setEffectItem(on: boolean): void {
    setGlow(this.thisComponent, on);
  }
}
