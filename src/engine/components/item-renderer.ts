import { attempt } from "../failure";
import { registerClass } from "../registry";
import { Component } from "./component";

/**
 * One row of a list, or made by hand. A list gives its rows other data as it scrolls, so a row draws everything
 * from `data` in `dataChanged`. States: "up", "down", and "upSelected" for the list's selected item.
 */
export class ItemRenderer<T = unknown> extends Component {
  declare data: T;
  /** Place in the list's data. */
  itemIndex = -1;
  private isSelected = false;

  constructor() {
    super();
    let data: T;
    // `data` is a plain field of every display object; here setting it redraws the row
    Object.defineProperty(this, "data", {
      get: () => data,
      set: (value: T) => {
        data = value;
        attempt(() => this.dataChanged());
      },
    });
    this.followFinger();
  }

  get selected(): boolean {
    return this.isSelected;
  }

  set selected(value: boolean) {
    if (value === this.isSelected) return;
    this.isSelected = value;
    this.updateState();
  }

  /** New data, or the same data changed inside. */
  dataChanged(): void {}

  protected override getState(): string {
    if (this.isSelected) return this.firstState("upSelected", "selected", "down");
    return this.pressed ? this.firstState("down", "up") : this.firstState("up");
  }
}

registerClass("ItemRenderer", ItemRenderer);
