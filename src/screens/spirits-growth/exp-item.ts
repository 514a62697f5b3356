import { Component, skinned } from "#framework";
import type { DropDescriptor } from "#rules";

/** Something that a spirit learns from, and how much. */
export class ExpItem extends skinned(Component, "growth_exp_item") {
  drop!: DropDescriptor;

  show(drop: DropDescriptor): void {
    this.drop = drop;
    this.touchChildren = false;
    this.cell.isTip = false;
    this.cell.data = drop;
    this.cell.grey = drop.count < 1;
    this.gain.text = `+${drop.param.RandomID}`;
  }
}
