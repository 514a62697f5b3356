import type { Component } from "#engine";
import type { ItemCell } from "./cell";

/** Blanks an item cell; its background, tip and effects stay. */
export function clearCommonItem(component: Component): void {
  const { itemFrameImg, itemImg, itemCountTxt, itemPiece, level, refininglevel } = component as ItemCell;
  itemFrameImg.source = itemImg.source = null;
  itemCountTxt.text = level.text = "";
  itemPiece.visible = refininglevel.visible = false;
}
