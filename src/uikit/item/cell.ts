import type { Component } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import type { DragonBones } from "#framework";
import { type DropDescriptor, DropType } from "#rules/drop";

/** Whatever wears `common_item` or has its parts. */
export interface ItemCell extends Component, ItemParts {
  /** The animation around the thing that is shown. */
  effectDB?: DragonBones | null;
}
type ItemParts = SkinParts["common_item"];

/** The thing itself, between its background and its frame. A thing without a background leaves the cell's own. */
export function drawThing(cell: ItemParts, drop: DropDescriptor): void {
  const { icon, iconBgUrl, qualityUrl } = drop;
  if (iconBgUrl) cell.itemBackgroundImg.source = iconBgUrl;
  cell.itemImg.source = icon ?? null;
  cell.itemFrameImg.source = qualityUrl ?? null;
  drawBadge(cell, drop);
}

/** The mark in the corner: a piece of something, or the kind of an incanter. */
function drawBadge({ itemPiece }: ItemParts, { type, param }: DropDescriptor): void {
  switch (type) {
    case DropType.SpiritPiece:
    case DropType.EquipmentPiece:
    case DropType.GuardianPiece:
      itemPiece.source = "assets/common/iconPiece.png";
      Object.assign(itemPiece, { visible: true, x: 5, top: 2.5, bottom: Number.NaN });
      break;
    case DropType.Incanter:
      itemPiece.source = `assets/icon/incanter/incanter_type${param?.config?.incanterType}.png`;
      Object.assign(itemPiece, { visible: true, x: -3, top: Number.NaN, bottom: 5 });
      break;
    case DropType.SpiritModel:
      break;
    default:
      itemPiece.visible = false;
  }
}
