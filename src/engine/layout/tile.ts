import { type Box, type Boxed, isSet, type Layout } from "./box";
import { type Align, arranged, type Padding, shareOf, sidesOf } from "./linear";

export interface TileOptions extends Padding {
  /** Children in a row; without it as many as the group's width holds. */
  columns?: number;
  gap?: number;
  gapX?: number;
  gapY?: number;
  /** Size of a cell; by default that of the largest child. */
  columnWidth?: number;
  rowHeight?: number;
  /** Where a child stands in its cell, on both axes. */
  align?: Align;
  /** Where the cells stand in a group that is wider than they need. */
  justify?: Align;
}

/** Rows of equal cells. */
export class TileLayout implements Layout {
  constructor(readonly options: TileOptions = {}) {}

  private cell(group: Box): { width: number; height: number; gapX: number; gapY: number; count: number } {
    const { gap = 0, gapX = gap, gapY = gap, columnWidth, rowHeight } = this.options;
    let width = 0;
    let height = 0;
    let count = 0;
    for (const { box } of group.node.children as Boxed[]) {
      if (!box?.included) continue;
      width = Math.max(width, box.wantedWidth * box.scaleX);
      height = Math.max(height, box.wantedHeight * box.scaleY);
      count++;
    }
    return { width: columnWidth ?? width, height: rowHeight ?? height, gapX, gapY, count };
  }

  private columnsIn(width: number, cell: { width: number; gapX: number }): number {
    if (this.options.columns) return this.options.columns;
    const [left, , right] = sidesOf(this.options);
    return Math.max(1, Math.floor((width - left - right + cell.gapX + 0.001) / Math.max(1, cell.width + cell.gapX)));
  }

  measure(group: Box): void {
    const [left, top, right, bottom] = sidesOf(this.options);
    const cell = this.cell(group);
    // a width given from outside decides how many columns there are, and so the height
    const given = isSet(group.explicitWidth) ? group.explicitWidth : group.width;
    const known = this.options.columns || group.widthIsGiven || isSet(group.explicitWidth);
    const columns = known ? this.columnsIn(given, cell) : Math.max(1, cell.count);
    const rows = Math.ceil(cell.count / columns);
    const across = Math.min(columns, cell.count);
    group.naturalWidth = left + right + Math.max(0, across * (cell.width + cell.gapX) - cell.gapX);
    group.naturalHeight = top + bottom + Math.max(0, rows * (cell.height + cell.gapY) - cell.gapY);
  }

  arrange(group: Box): void {
    const [left, top, right] = sidesOf(this.options);
    const { align = "start", justify = "start" } = this.options;
    const cell = this.cell(group);
    const columns = this.columnsIn(group.width, cell);
    const children = arranged(group);
    const used = Math.min(columns, children.length) * (cell.width + cell.gapX) - cell.gapX;
    const start = left + Math.max(0, group.width - left - right - used) * shareOf(justify);
    children.forEach((child, index) => {
      if (align === "justify") child.setSize(cell.width, cell.height);
      else child.setSize(Number.NaN, Number.NaN);
      const x = start + (index % columns) * (cell.width + cell.gapX);
      const y = top + Math.floor(index / columns) * (cell.height + cell.gapY);
      const share = shareOf(align);
      child.setPlace(
        x + (cell.width - child.width * child.scaleX) * share,
        y + (cell.height - child.height * child.scaleY) * share,
      );
    });
  }
}
