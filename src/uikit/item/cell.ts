import type { Component, Image } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { type DropDescriptor, DropType } from "#rules/drop";

type ItemParts = SkinParts["common_item"];
/** Whatever wears `common_item` or has its parts. */
export type ItemCell = Component & ItemParts;

/** The thing itself, between its background and its frame. */
export function drawThing(cell: ItemParts, drop: DropDescriptor): void {
  const { icon, iconBgUrl, qualityUrl } = drop;
  cell.itemBackgroundImg.source = iconBgUrl ?? "assets/frames/item_0.png";
  showOnly(cell.itemImg, icon ?? null);
  cell.itemFrameImg.source = qualityUrl ?? null;
  drawBadge(cell, drop);
}

/** Shows a picture or nothing: until it has come, a reused cell would go on showing the thing before. */
export function showOnly(image: Image, source: string | null): void {
  if (image.source !== source) image.source = null;
  image.source = source;
}

/** The mark in the corner: a piece of something, or the kind of an incanter. */
function drawBadge({ itemPiece }: ItemParts, { type, param }: DropDescriptor): void {
  itemPiece.visible = true;
  switch (type) {
    case DropType.SpiritPiece:
    case DropType.EquipmentPiece:
    case DropType.GuardianPiece:
      itemPiece.source = "assets/common/iconPiece.png";
      Object.assign(itemPiece, { x: 5, top: 2.5, bottom: Number.NaN });
      break;
    case DropType.Incanter:
      itemPiece.source = `assets/icon/incanter/incanter_type${param?.config?.incanterType}.png`;
      Object.assign(itemPiece, { x: -3, top: Number.NaN, bottom: 5 });
      break;
    default:
      itemPiece.visible = false;
  }
}
