import type { Component, Node } from "#engine";
import { RESOLVE_LIMIT } from "#protocol/requests/recycling";
import type { TabPage } from "#uikit";

export type Slot = Component & { addImg: Node; closeBtn: Node };

interface SlotUse<T, S extends Slot> {
  /** Without an item the slot is empty. */
  draw(slot: S, item: T | undefined): void;
  /** A tap on an empty slot. */
  choose(): void;
  changed(): void;
}

/** The five places for what is to go. Taking one out leaves a gap. */
export class Slots<T, S extends Slot> {
  private items: (T | undefined)[] = [];

  constructor(
    page: TabPage,
    private readonly slots: readonly S[],
    private readonly use: SlotUse<T, S>,
  ) {
    for (const [place, slot] of slots.entries()) {
      page.onTap(slot, ({ target }) => {
        if (slot.closeBtn.contains(target)) {
          this.items[place] = undefined;
          this.draw();
        } else if (!this.items[place]) use.choose();
      });
    }
  }

  get filled(): T[] {
    return this.items.filter((item) => item !== undefined);
  }

  fill(items: readonly T[]): void {
    this.items = items.slice(0, RESOLVE_LIMIT);
    this.draw();
  }

  private draw(): void {
    for (const [place, slot] of this.slots.entries()) {
      const item = this.items[place];
      slot.addImg.visible = !item;
      slot.closeBtn.visible = !!item;
      this.use.draw(slot, item);
    }
    this.use.changed();
  }
}
