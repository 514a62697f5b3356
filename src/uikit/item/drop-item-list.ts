import { Group, registered, Scroller, type ScrollPolicy, TileLayout, Tween } from "#engine";
import type { DropDescriptor } from "#rules/drop";
import { DropItemIcon } from "./drop-item-icon";

const CELL = 94;
/** How far the light of a cell reaches. */
const GLOW = 16;

interface ListLayout {
  /** Without it all stand in one row. */
  columns?: number;
  gapX: number;
  gapY: number;
  horizontal: ScrollPolicy;
  vertical: ScrollPolicy;
  width?: number;
  height?: number;
}

const row = { horizontal: "auto", vertical: "off" } as const;
const grid = { columns: 4, gapX: 25, horizontal: "off", vertical: "auto", width: 460 } as const;
const still = { horizontal: "off", vertical: "off" } as const;

/** How a list of rewards lies. */
export enum DropLayout {
  Row = 0,
  Grid = 1,
  /** A row that doesn't scroll. */
  StillRow = 2,
  /** A row that keeps the size that it has when it is filled. */
  FixedRow = 3,
  LowGrid = 4,
  TightRow = 5,
}

const layouts: Record<DropLayout, ListLayout> = {
  [DropLayout.Row]: { ...row, gapX: 30, gapY: 30 },
  [DropLayout.Grid]: { ...grid, gapY: 15, height: 312 },
  [DropLayout.StillRow]: { ...still, gapX: 20, gapY: 30 },
  [DropLayout.FixedRow]: { ...row, gapX: 30, gapY: 30 },
  [DropLayout.LowGrid]: { ...grid, gapY: 10, height: 204 },
  [DropLayout.TightRow]: { ...still, gapX: 10, gapY: 30 },
};

/** A row or a grid of rewards. */
@registered("game.ui.bagSystem.DropItemList")
export class DropItemList extends Scroller {
  /** Kept from one filling to the next. */
  curLayoutStatus: DropLayout | null = DropLayout.Row;
  dataList: readonly DropDescriptor[] | null = null;

  refreshData(list: readonly DropDescriptor[], layoutStatus?: DropLayout): void {
    if (layoutStatus !== undefined) this.curLayoutStatus = layoutStatus;
    this.dataList = list;
    this.viewport ??= new Group();
    const content = this.viewport;
    for (const cell of content.removeChildren()) cell.destroy();
    if (this.curLayoutStatus !== null) this.arrange(content, layouts[this.curLayoutStatus]);
    for (const drop of list) {
      const cell = new DropItemIcon();
      cell.data = drop;
      content.addChild(cell);
    }
  }

  /** The cells in the order of the list. */
  get cells(): readonly DropItemIcon[] {
    return (this.viewport?.children ?? []) as DropItemIcon[];
  }

  private arrange(content: Group, { columns, gapX, gapY, horizontal, vertical, width, height }: ListLayout): void {
    const count = this.dataList?.length ?? 0;
    content.layout = new TileLayout({
      columns: columns ?? Math.max(1, count),
      gapX,
      gapY,
      columnWidth: CELL,
      rowHeight: CELL,
    });
    this.horizontal = horizontal;
    this.vertical = vertical;
    if (horizontal !== vertical) this.bounces = true;
    if (this.curLayoutStatus === DropLayout.FixedRow && this.width)
      [this.width, this.height] = [this.width, this.height];
    if (width && height) [this.width, this.height] = [width, height];
  }

  /** Across its way it cuts nothing off: cells may glow. */
  override sizeChanged(): void {
    const { width, height } = this.box;
    const [x, y] = [this.horizontal, this.vertical].map((policy) => (policy === "off" ? GLOW : 0));
    this.clip = { x: -x, y: -y, width: width + 2 * x, height: height + 2 * y };
  }

  Release(): void {
    Tween.stopAll(this);
    this.stop();
    this.dataList = null;
    this.curLayoutStatus = null;
    const content = this.viewport;
    this.viewport = null;
    content?.destroy();
    this.removeFromParent();
  }
}
