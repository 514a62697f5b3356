/*
 * Turns a collection into rows and works in one of two ways. If a scroller has told it the visible
 * area and the first row has a fixed size in the direction of the layout, places are computed as
 * cells, the layout object is detached and rows are recycled; otherwise each item has a row and
 * the layout places them. Changes of the collection, of the area and of the size end in `update`,
 * which matches rows to the range of items to be shown. The cells have to be chosen before that,
 * since they decide the range. Changing renderer, skin or layout starts afresh with new rows.
 */
import type { Node } from "../display/displayable";
import { Group } from "../display/group";
import { UIEvent } from "../events";
import type { Box, Layout } from "../layout/box";
import { HorizontalLayout, VerticalLayout } from "../layout/linear";
import { registerClass } from "../registry";
import type { SkinData } from "../skin/format";
import type { TouchEvent } from "../touch/touch-event";
import { Button } from "./button";
import { type CollectionChange, ItemCollection } from "./item-collection";
import { ItemRenderer } from "./item-renderer";
import { type Cells, cellsOf, justifiedWidth } from "./list-cells";

/** What comes with `UIEvent.ItemTap`. */
export interface ItemTapEvent<T = unknown> {
  item: T;
  itemIndex: number;
  renderer: ItemRenderer<T>;
}

/**
 * Shows a collection, one renderer for each item. As the viewport of a scroller it has only the rows that are seen
 * and gives them new data as it scrolls. Rows that grow with what they show, since neither skin nor code sets their
 * size, all exist.
 */
export class List<T = unknown> extends Group {
  private collection: ItemCollection<T>;
  private rendererClass: new () => ItemRenderer<T> = ItemRenderer<T>;
  private skinOfRows: string | SkinData | null = null;
  private arrangement: Layout = new VerticalLayout({ align: "justify" });
  /**
   * Rows by the index of their item. The order of entries is that of showing, not of the items.
   */
  private readonly shown = new Map<number, ItemRenderer<T>>();
  /**
   * Rows without an item, kept for reuse. After an update they are no children of the list.
   */
  private spare: ItemRenderer<T>[] = [];
  private selection = -1;
  /**
   * Null until a scroller reports what it shows; without it there are no cells.
   */
  private area: { x: number; y: number; width: number; height: number } | null = null;
  /**
   * Null means that the layout places the rows and each item has one.
   */
  private cells: Cells | null = null;
  /** Width of the rows before the list gives them one. */
  private rowWidth: number | undefined = undefined;
  /**
   * Items that have rows now; `end` is exclusive.
   */
  private range = { first: 0, end: 0 };

  constructor() {
    super();
    this.collection = new ItemCollection<T>();
    // Goes past the setter of this class, which would rebuild. The group's layout is the one in
    // force and may be null; `arrangement` is the one asked for.
    super.layout = this.arrangement;
    this.on(UIEvent.Resize, this.resized, this);
  }

  get items(): ItemCollection<T> {
    return this.collection;
  }

  /** A collection is watched for changes; an array is shown as it is now. */
  set items(value: ItemCollection<T> | readonly T[] | null) {
    // The old collection must be let go before the field changes, or it would go on driving this
    // list. Assigning the same collection again thus leaves one listener.
    this.collection.off(UIEvent.Change, this.itemsChanged, this);
    this.collection = value instanceof ItemCollection ? value : new ItemCollection(value ?? []);
    this.collection.on(UIEvent.Change, this.itemsChanged, this);
    this.itemsChanged({ kind: "reset" });
  }

  get renderer(): new () => ItemRenderer<T> {
    return this.rendererClass;
  }

  set renderer(value: new () => ItemRenderer<T>) {
    if (value === this.rendererClass) return;
    this.rendererClass = value;
    this.rebuild();
  }

  /** Skin for the rows, in place of the one that their class has. */
  get rendererSkin(): string | SkinData | null {
    return this.skinOfRows;
  }

  set rendererSkin(value: string | SkinData | null) {
    if (value === this.skinOfRows) return;
    this.skinOfRows = value;
    this.rebuild();
  }

  override get layout(): Layout | null {
    return this.arrangement;
  }

  override set layout(value: Layout | null) {
    // There is no check for an equal value, so assigning the same layout again also rebuilds the
    // rows.
    this.arrangement = value ?? new VerticalLayout();
    this.rebuild();
  }

  get selectedIndex(): number {
    return this.selection;
  }

  set selectedIndex(index: number) {
    // Anything out of range, NaN included, becomes -1. No event is emitted here: `Change` is kept
    // for taps.
    this.selection = index >= 0 && index < this.collection.length ? index : -1;
    for (const [place, row] of this.shown) row.selected = place === this.selection;
  }

  get selectedItem(): T | undefined {
    return this.collection.getAt(this.selection);
  }

  set selectedItem(item: T | undefined) {
    this.selectedIndex = this.collection.indexOf(item as T);
  }

  /** The renderers that exist now, in the order of their items. */
  get rows(): ItemRenderer<T>[] {
    // Needed because recycled rows enter the map late: after scrolling up, row 3 may have been
    // entered after row 9.
    return [...this.shown].sort(([a], [b]) => a - b).map(([, row]) => row);
  }

  /** The renderer of an item, if it is one that is shown. */
  rowAt(index: number): ItemRenderer<T> | undefined {
    return this.shown.get(index);
  }

  /** Called by the scroller whose viewport this is. */
  showArea(x: number, y: number, width: number, height: number): void {
    const isFirst = this.area === null;
    this.area = { x, y, width, height };
    // Rows made before the area was known were made for the whole collection, so the first call
    // starts again. Later ones do nothing until the range of items differs, which spares work
    // while scrolling within a line.
    if (isFirst) {
      this.rebuild();
    } else if (this.cells) {
      const { first, end } = this.cells.within(this.area, this.collection.length);
      if (first !== this.range.first || end !== this.range.end) this.update();
    }
  }

  override measure(box: Box): void {
    // Computed for the whole collection, not for the rows that exist: 20 rows of 50 px with a gap
    // of 10 are 1190 px high.
    const size = this.cells?.size(this.collection.length);
    box.naturalWidth = size?.width ?? 0;
    box.naturalHeight = size?.height ?? 0;
  }

  override destroy(options?: Parameters<Group["destroy"]>[0]): void {
    this.collection.off(UIEvent.Change, this.itemsChanged, this);
    // Spare rows have left the display list, so destroying the group wouldn't reach them.
    for (const row of this.spare) row.destroy();
    this.spare = [];
    super.destroy(options);
  }

  private itemsChanged(change: CollectionChange<T>): void {
    const { kind, index = 0 } = change;
    if (kind === "update") {
      // An item without a row needs nothing now; it is read when a row is given to it.
      const row = this.shown.get(index);
      if (row) row.data = change.item as T;
      return;
    }
    // The selection follows its item and must be right before `update`, which marks rows by it.
    // With 1 selected, adding at 0 or 1 makes it 2, removing 0 makes it 0, and removing 1 clears
    // it.
    if (kind === "reset") this.selection = -1;
    else if (kind === "add" && index <= this.selection) this.selection++;
    else if (kind === "remove" && index === this.selection) this.selection = -1;
    else if (kind === "remove" && index < this.selection) this.selection--;
    // An empty list has nothing to measure, so the first item that arrives may bring the cells.
    // Once found, they stay when items change.
    if (!this.cells) this.chooseCells();
    this.update(kind === "reset");
    // An item added outside the area touches no row, but still changes the size of the list.
    this.invalidate();
  }

  /** New renderers for everything. */
  private rebuild(): void {
    for (const row of [...this.shown.values(), ...this.spare]) row.destroy();
    this.shown.clear();
    this.spare = [];
    // Belongs to the old rows; kept, it would be used for the new ones.
    this.rowWidth = undefined;
    this.chooseCells();
    this.update();
  }

  private chooseCells(): void {
    this.cells = this.measureCells();
    // Cells and a layout would both position the rows, so only one of them is in force.
    const layout = this.cells ? null : this.arrangement;
    if (layout !== super.layout) super.layout = layout;
  }

  private resized(): void {
    if (!this.cells) return;
    this.cells = this.measureCells();
    // Rows that stay in range are skipped by `update`, so they get their new place and width here.
    for (const [index, row] of this.shown) this.place(row, index);
    this.update();
  }

  /** The size of the first row stands for all, unless they differ. */
  private measureCells(): Cells | null {
    if (!this.area || this.collection.length === 0) return null;
    // Measures a row that exists if it can. A new one goes to the spare rows, where the following
    // update takes it up.
    let row = this.shown.get(0) ?? this.spare[0];
    if (!row) {
      row = this.createRow();
      row.data = this.collection.items[0];
      this.spare.push(row);
    }
    // Only the direction in which lines follow one another matters: width for a horizontal layout,
    // height for the others.
    if (!row.isFixed(this.arrangement instanceof HorizontalLayout ? "width" : "height")) return null;
    row.validateNow();
    // Kept from the first measurement, because the next lines may overwrite the row's width with
    // the justified one.
    this.rowWidth ??= row.width;
    const given = justifiedWidth(this.arrangement, this.box.width);
    if (given) row.width = given;
    return cellsOf(this.arrangement, this.rowWidth, row.height, this.box.width);
  }

  /** Gives each item that should be seen a renderer. Rows keep their items, so that only what is new is drawn. */
  private update(redraw = false): void {
    const { length, items } = this.collection;
    this.range = this.cells && this.area ? this.cells.within(this.area, length) : { first: 0, end: length };
    const { first, end } = this.range;
    // Rows that lost their place, by item, so that an item that only moved finds its row again
    // undrawn.
    const before = new Map<T, ItemRenderer<T>>();
    for (const [index, row] of this.shown) {
      // Deleting the current entry while walking a map is allowed.
      if (!redraw && index >= first && index < end && items[index] === row.data) continue;
      this.shown.delete(index);
      // Equal items can't share a key, so a second row of the same item becomes spare. A redraw
      // makes all rows spare, and each shown item is then assigned anew.
      if (redraw || before.has(row.data)) this.spare.push(row);
      else before.set(row.data, row);
    }

    // Filled only after the loop, when it is certain which old rows no later item claims.
    const missing: number[] = [];
    for (let index = first; index < end; index++) {
      if (this.shown.has(index)) continue;
      // When b is removed from a, b, c, the row of c is found here and moves from index 2 to 1
      // with its data.
      const row = before.get(items[index]);
      if (!row) {
        missing.push(index);
        continue;
      }
      before.delete(items[index]);
      this.show(row, index);
    }
    this.spare.push(...before.values());
    for (const index of missing) {
      // With lines of 60 px and an area of 300, scrolling from 400 to 460 changes the range from
      // 5–13 to 6–14: the row of item 5 takes item 13 and none is created.
      const row = this.spare.pop() ?? this.createRow();
      this.show(row, index);
      // Comes after `show`, so that the row knows its index, selection and place when it draws.
      row.data = items[index];
    }
    // Removed only now, so that a row reused above never left its parent.
    for (const row of this.spare) this.removeChild(row);
    if (this.cells) {
      if (missing.length > 0) this.box.validate();
    } else {
      // The layout goes by the order of children, which must therefore match the items. Computed
      // places depend on the index alone.
      this.rows.forEach((row, index) => {
        if (this.children[index] !== row) this.setChildIndex(row, index);
      });
    }
  }

  private show(row: ItemRenderer<T>, index: number): void {
    this.shown.set(index, row);
    row.itemIndex = index;
    row.selected = index === this.selection;
    if (row.parent !== this) this.addChild(row);
    this.place(row, index);
  }

  private place(row: ItemRenderer<T>, index: number): void {
    if (!this.cells) return;
    const { x, y } = this.cells.placeOf(index);
    row.position.set(x, y);
    const width = justifiedWidth(this.arrangement, this.box.width);
    if (width) row.width = width;
  }

  private createRow(): ItemRenderer<T> {
    const row = new this.rendererClass();
    if (this.skinOfRows) row.skinName = this.skinOfRows;
    // Attached once for the row's life; the index is read at the tap, so a recycled row reports
    // its present item.
    row.on(UIEvent.Tap, this.rowTapped, this);
    return row;
  }

  private rowTapped(event: TouchEvent): void {
    const renderer = event.currentTarget as ItemRenderer<T>;
    const { itemIndex } = renderer;
    if (itemIndex !== this.selection && !isOnButton(event.target, renderer)) {
      // Selected before the event, so that its handlers read the new selection.
      this.selectedIndex = itemIndex;
      this.emit(UIEvent.Change, this);
    }
    // Also sent when the row was selected already or a button in it was tapped.
    this.emit(UIEvent.ItemTap, { item: renderer.data, itemIndex, renderer } satisfies ItemTapEvent<T>);
  }
}

/** A button in a row does something of its own, and doesn't choose the row. */
function isOnButton(target: Node, row: Node): boolean {
  // Climbs from the target to the row, which isn't tested itself. The row must be the target or
  // one of its ancestors, or the climb would run past the root.
  for (let node = target; node !== row; node = node.parent as Node) if (node instanceof Button) return true;
  return false;
}

registerClass("List", List);
