import { UIEvent } from "../events";
import { registerClass } from "../registry";
import { RadioGroup, radioGroupNamed } from "./radio-group";
import { Toggle } from "./toggle";

/** One choice of a group; selecting it takes the selection from the others. */
export class RadioButton extends Toggle {
  private ownValue = "";
  private ownGroup: RadioGroup | null = null;

  constructor() {
    super();
    this.on(UIEvent.Change, () => this.group.emit(UIEvent.Change, this.group));
  }

  get value(): string {
    return this.ownValue;
  }

  set value(value: string | number | boolean) {
    this.ownValue = String(value);
  }

  /** In a skin a name, which the buttons of that skin share; in code the group itself. */
  get group(): RadioGroup {
    if (!this.ownGroup) this.group = new RadioGroup();
    return this.ownGroup as RadioGroup;
  }

  set group(value: RadioGroup | string) {
    this.ownGroup?.buttons.delete(this);
    this.ownGroup = typeof value === "string" ? radioGroupNamed(value) : value;
    this.ownGroup.buttons.add(this);
  }

  override get selected(): boolean {
    return super.selected;
  }

  override set selected(value: boolean) {
    super.selected = value;
    if (value) for (const other of this.group.buttons) if (other !== this) other.selected = false;
  }

  override destroy(options?: Parameters<Toggle["destroy"]>[0]): void {
    this.ownGroup?.buttons.delete(this);
    super.destroy(options);
  }

  protected override nextValue(): boolean {
    return true;
  }
}

registerClass("RadioButton", RadioButton);
