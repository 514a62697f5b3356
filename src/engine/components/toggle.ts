import { UIEvent } from "../events";
import { registerClass } from "../registry";
import { Button } from "./button";

/**
 * A check box or switch. A tap flips `selected` before any listener of the tap runs, then emits `UIEvent.Change`;
 * setting it from code emits nothing. Selected states: "upSelected", "downSelected", "disabledSelected".
 */
export class Toggle extends Button {
  private isSelected = false;

  constructor() {
    super();
    this.capture(UIEvent.Tap, this.flip, this);
  }

  get selected(): boolean {
    return this.isSelected;
  }

  set selected(value: boolean) {
    this.isSelected = Boolean(value);
    this.updateState();
  }

  /** What a tap makes of `selected`. */
  protected nextValue(): boolean {
    return !this.isSelected;
  }

  protected override getState(): string {
    if (!this.isSelected) return super.getState();
    if (!this.enabled) return this.firstState("disabledSelected", "upSelected", "disabled");
    return this.pressed ? this.firstState("downSelected", "upSelected", "down") : this.firstState("upSelected", "down");
  }

  private flip(): void {
    const value = this.nextValue();
    if (value === this.isSelected) return;
    this.selected = value;
    this.emit(UIEvent.Change, this);
  }
}

registerClass("Toggle", Toggle);
