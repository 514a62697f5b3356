import { type Component as EngineComponent, registered } from "#engine";
import { Component, DragonBones, Maths, skinned } from "#framework";
import { type DropDescriptor, DropType } from "#rules/drop";
import { Game } from "#runtime";
import * as TipManager from "../tips/tip-manager";
import { drawThing, type ItemCell } from "./cell";
import { registerItemTip } from "./item-tip";

declare module "#engine/registry" {
  interface ClassMap {
    "aui.ItemGrid": ItemGrid;
  }
}

/** The square that shows any reward or owned thing. */
@registered("aui.ItemGrid")
export class ItemGrid extends skinned(Component, "common_item") {
  private _dropData: DropDescriptor | null = null;

  SetData(drop: DropDescriptor | null | undefined): void {
    if (!drop) {
      this.Release();
      return;
    }
    this._dropData = drop;
    ItemGrid.refreshData(this, drop);
  }

  /** Back to an empty cell; its background and its animation stay. */
  override Release(removeFromParent = false): void {
    super.Release();
    TipManager.UnRegisterTips(this);
    this.itemImg.source = this.itemFrameImg.source = null;
    this.itemPiece.visible = false;
    this.itemCountTxt.text = "";
    this._dropData = null;
    if (removeFromParent) this.removeFromParent();
  }

  /** Frees the pictures of what it shows. */
  DeleteRes(): void {
    const { qualityUrl, icon, iconBgUrl } = this._dropData ?? {};
    for (const picture of [qualityUrl, icon, iconBgUrl]) if (picture) Game.Loader.remove(picture);
  }

  /** Draws a thing on any component that has the parts of an item cell. */
  static refreshData(component: EngineComponent, drop: DropDescriptor, tips = true): void {
    const cell = component as ItemCell;
    const { type, count } = drop;
    if (type === DropType.SpiritModel) cell.level.text = `Lv.${count}`;
    else {
      cell.itemCountTxt.text = Maths.short(count);
      cell.itemCountTxt.visible = !!count;
    }
    drawThing(cell, drop);
    cell.itemFrameImg.touchEnabled = true;
    playEffect(cell, drop);
    if (tips) registerItemTip(cell, drop);
    else TipManager.UnRegisterTips(cell);
  }

  static Release(component: EngineComponent): void {
    const cell = component as ItemCell;
    cell.itemBackgroundImg.source = cell.itemImg.source = cell.itemFrameImg.source = null;
  }
}

function playEffect(cell: ItemCell, { type, effect }: DropDescriptor): void {
  cell.effectDB?.Release();
  cell.effectDB?.removeFromParent();
  cell.effectDB = null;
  if (!effect) return;
  const { effectGroup } = cell;
  const player = new DragonBones();
  if (type === DropType.HeadFrame || type === DropType.Role) {
    player.x = effectGroup.width / 2;
    player.y = effectGroup.height / 2;
  }
  if (type === DropType.HeadFrame) player.scaleX = player.scaleY = 0.7;
  cell.effectDB = player;
  effectGroup.addChild(player);
  player.Load(effect, 1, () => player.play("normal", 0));
}
