import { type Component, ItemRenderer, registered } from "#engine";
import { DragonBones } from "#framework";
import { type DropDescriptor, DropType } from "#rules/drop";
import * as TipManager from "../tips/tip-manager";
import type { ItemCell } from "./cell";
import { ItemGrid } from "./item-grid";
import { registerItemTip } from "./item-tip";

declare module "#engine/registry" {
  interface ClassMap {
    "game.ui.bagSystem.DropItemIcon": DropItemIcon;
  }
}

/**
 * An item cell for lists and for panels: set `data`, a drop descriptor. Made with a component it draws into that one.
 * Things of a set and roles glow.
 */
@registered("game.ui.bagSystem.DropItemIcon")
export class DropItemIcon extends ItemRenderer<DropDescriptor> {
  readonly thisComponent: ItemCell;
  dropData: DropDescriptor | null = null;
  private tips = true;
  private glow: DragonBones | null = null;

  constructor(component?: Component) {
    super();
    if (!component) this.skinName = "common_item";
    this.thisComponent = (component ?? this) as ItemCell;
  }

  override dataChanged(): void {
    this.refreshData();
  }

  refreshData(): void {
    const drop = this.data;
    // a tap anywhere is a tap on the cell
    this.touchChildren = false;
    this.setEffectItem(false);
    this.dropData = drop ?? null;
    if (!drop) return;
    ItemGrid.refreshData(this.thisComponent, drop, this.tips);
    const isOfSet = drop.type === DropType.Equipment && drop.param?.equipsets > 0;
    this.setEffectItem(isOfSet || drop.type === DropType.Role);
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
    const { thisComponent } = this;
    if (!on) {
      this.glow?.Release();
      this.glow = null;
      thisComponent.effectDB?.Release();
      thisComponent.effectGroup.removeChildren();
      return;
    }
    if (this.glow) return;
    const glow = new DragonBones();
    this.glow = glow;
    glow.Load("ui_effect_itemframe", 1, () => {
      if (this.glow !== glow || thisComponent.destroyed) return;
      thisComponent.effectGroup.addChild(glow);
      glow.x = thisComponent.width / 2;
      glow.y = thisComponent.height / 2;
      glow.play("normal", 0);
    });
  }

  override destroy(options?: Parameters<ItemRenderer["destroy"]>[0]): void {
    this.glow?.Release();
    super.destroy(options);
  }
}
