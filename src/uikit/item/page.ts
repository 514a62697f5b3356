/*
 * Turns a row count, a page size and a current page into button labels and a range of rows.
 * `drawPage` numbers the buttons anew, beginning with the current page, whereas `choosePage` only
 * moves the mark among the numbers already there; both end in `announce`. A button keeps its page,
 * counted from 0, in `name` and shows one more in `label`.
 */
import { type Button, type Node, registered, type TouchEvent, UIEvent } from "#engine";
import { Component, Maths, skinned } from "#framework";

/** What a page button without a page shows. */
const NONE = "-";

/**
 * Pages a long list: a few numbered buttons, and others that move on by as many pages as there are numbers. Emits
 * `Change` with [start, end] of the rows to show, `end` exclusive.
 */
@registered("aui.Page")
export class Page extends skinned(Component, "common_page") {
  defaultColor = 0xacb0bc;
  selectColor = 0xd39a36;
  enabledColor = 0x5b5f65;
  startIndex = 0;
  endIndex = 0;
  /** Number of page buttons. */
  PageShowCount = 5;
  private pageSize = 3;
  private rowCount = 0;
  private pageNow = 0;
  /**
   * Until the children exist the setters only store their values; `createChildren` then draws
   * them.
   */
  private isReady = false;

  get PageSize(): number {
    return this.pageSize;
  }

  set PageSize(size: number) {
    this.pageSize = size;
    this.drawPage();
  }

  get PageCount(): number {
    return Math.ceil(this.rowCount / this.pageSize);
  }

  /** From 0. May be one past the last page, which then stands alone. */
  get PageNow(): number {
    return this.pageNow;
  }

  set PageNow(page: number) {
    // The upper bound depends on the rows, so `RowCount` has to be set before `PageNow`.
    this.pageNow = Maths.KeepRange(0, page, this.PageCount);
    this.drawPage();
  }

  get RowCount(): number {
    return this.rowCount;
  }

  /** The same number again announces the rows that are shown. */
  set RowCount(count: number) {
    // Found only if the current page is among the numbers on show. Then they stay as they are,
    // while `drawPage` would move the current page to the first button.
    const current = this.buttons.find(({ name }) => name === String(this.pageNow));
    if (count === this.rowCount && count > 0 && current) {
      this.choosePage(current);
      return;
    }
    this.rowCount = count;
    this.drawPage();
  }

  protected override createChildren(): void {
    super.createChildren();
    this.isReady = true;
    // A target may be negative, such as -5 when going back from the first block; the `PageNow`
    // setter brings it to 0.
    const ways: [Node, () => number][] = [
      [this.btnFirstPage, () => 0],
      [this.btnFrontPage, () => this.blockStart(-1)],
      [this.btnNextPage, () => this.nextBlock()],
      [this.btnLastPage, () => Math.floor((this.PageCount - 1) / this.PageShowCount) * this.PageShowCount],
    ];
    for (const [button, page] of ways) {
      button.on(UIEvent.Tap, () => {
        this.PageNow = page();
      });
    }
    this.drawPage();
  }

  /** First page of a block, counted from the one that the current page is in. */
  private blockStart(offset: number): number {
    // On page 7 with five buttons the blocks start at 0, 5 and 10 for offsets -1, 0 and 1.
    return (Math.floor(this.pageNow / this.PageShowCount) + offset) * this.PageShowCount;
  }

  private nextBlock(): number {
    const next = this.blockStart(1);
    // With 8 pages, 10 is too far and the step from page 7 leads back to 5. With 10 pages, 10 is
    // let through and `drawPage` shows page 9 alone.
    return next > this.PageCount ? this.blockStart(0) : next;
  }

  private get buttons(): Button[] {
    const slots = Array.from({ length: this.PageShowCount }, (_, slot) => this.getPart<Button>(`page${slot}`));
    return slots.filter((button) => !!button);
  }

  private drawPage(): void {
    if (!this.isReady) return;
    // Every button is emptied first, because the last block may fill only some of them.
    for (const button of this.buttons) {
      button.label = NONE;
      button.name = "";
      this.paint(button, this.enabledColor);
      button.enabled = true;
      button.touchEnabled = false;
      button.on(UIEvent.Tap, this.pageTapped, this);
    }
    if (this.rowCount === 0) {
      this.pageNow = 0;
      this.announce(0, 0);
      return;
    }
    // After the list has shrunk: page 3 of 7 rows would start at 9, so it becomes 3, the page
    // count, and `first` below is 2.
    if (this.pageSize * this.pageNow > this.rowCount) this.pageNow = this.PageCount;
    const last = Math.min(this.PageCount, this.pageNow + this.PageShowCount);
    const first = Math.min(this.pageNow, this.PageCount - 1);
    this.buttons.slice(0, last - first).forEach((button, slot) => {
      button.label = String(first + slot + 1);
      button.name = String(first + slot);
      this.mark(button, slot === 0);
    });
    this.showRowsOf(first);
  }

  private pageTapped(event: TouchEvent): void {
    this.choosePage(event.currentTarget as Button);
  }

  private choosePage(chosen: Button): void {
    // Buttons without a page stay untouchable, as `mark` would switch them on.
    for (const button of this.buttons) if (button.label !== NONE) this.mark(button, button === chosen);
    this.pageNow = Number(chosen.name);
    this.showRowsOf(this.pageNow);
  }

  private mark(button: Button, isCurrent: boolean): void {
    this.paint(button, isCurrent ? this.selectColor : this.defaultColor);
    button.enabled = true;
    button.touchEnabled = true;
    // The current page is disabled, so it can't be chosen again by a tap.
    button.enabled = !isCurrent;
  }

  private paint(button: Button, color: number): void {
    if (button.labelDisplay) button.labelDisplay.color = color;
  }

  private showRowsOf(page: number): void {
    const start = page * this.pageSize;
    // The last page may be short: page 7 of 23 rows gives 21 to 23.
    this.announce(start, Math.min(this.rowCount, start + this.pageSize));
  }

  private announce(start: number, end: number): void {
    // Stored before the event, so that a listener can read them from the pager as well.
    this.startIndex = start;
    this.endIndex = end;
    this.emit(UIEvent.Change, [start, end]);
  }
}
