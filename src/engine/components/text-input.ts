import type { Node } from "../display/displayable";
import { UIEvent } from "../events";
import { registerClass } from "../registry";
import type { Stage } from "../stage";
import type { TouchEvent } from "../touch/touch-event";
import type { Field } from "../view";
import { Component } from "./component";
import { Label } from "./label";

/**
 * A line or block of text that the player writes. While it has the focus the page's own text field lies over it.
 * The skin may give the look of the text with a label `textDisplay`; other states: "focus", "disabled".
 */
export class TextInput extends Component {
  declare textDisplay: Label;
  /** 0: no limit. */
  maxChars = 0;
  password = false;
  /** Keyboard to offer: "text", "number", "tel" … */
  inputType = "text";
  /** false: the text can be read, and set by code only. */
  editable = true;
  private content = "";
  private promptText = "";
  private isMultiline = false;
  private ownDisplay: Label | null = null;
  private field: Field | null = null;
  /** The stage on which it has the focus. */
  private focusedOn: Stage | null = null;

  constructor() {
    super();
    this.touchChildren = false;
    this.textDisplay = this.createDisplay();
    this.on(UIEvent.Tap, this.focus, this);
    this.on(UIEvent.RemovedFromStage, this.blur, this);
    this.onRender = () => this.field?.cover(this, this.textDisplay);
  }

  get text(): string {
    return this.content;
  }

  set text(value: string) {
    this.content = String(value ?? "");
    if (this.field) this.field.text = this.content;
    this.showText();
  }

  /** Shown while there is no text. */
  get prompt(): string {
    return this.promptText;
  }

  set prompt(value: string) {
    this.promptText = value;
    this.showText();
  }

  /** Several lines. */
  get multiline(): boolean {
    return this.isMultiline;
  }

  set multiline(value: boolean) {
    this.isMultiline = value;
    this.textDisplay.maxLines = value ? 0 : 1;
    this.textDisplay.verticalAlign = value ? "top" : "middle";
  }

  get color(): string | number {
    return this.textDisplay.color;
  }

  set color(value: string | number) {
    this.textDisplay.color = value;
  }

  get size(): number {
    return this.textDisplay.size;
  }

  set size(value: number) {
    this.textDisplay.size = value;
  }

  get focused(): boolean {
    return this.focusedOn !== null;
  }

  /** Phones open their keyboard only if this is called while a touch is being handled. */
  focus(): void {
    if (this.focused || !this.editable || !this.enabled || !this.stage) return;
    this.focusedOn = this.stage;
    this.stage.capture(UIEvent.TouchBegin, this.touchedElsewhere, this);
    if (this.stage.view) {
      this.field = this.stage.view.openField({
        text: this.content,
        prompt: this.promptText,
        multiline: this.multiline,
        type: this.password ? "password" : this.inputType,
        maxChars: this.maxChars,
        onInput: (text) => this.type(text),
        onSubmit: () => this.emit(UIEvent.Submit, this),
        onEnd: () => this.blur(),
      });
      this.showText();
      this.field.cover(this, this.textDisplay);
    }
    this.updateState();
    this.emit(UIEvent.FocusIn, this);
  }

  blur(): void {
    if (!this.focusedOn) return;
    this.focusedOn.uncapture(UIEvent.TouchBegin, this.touchedElsewhere, this);
    this.focusedOn = null;
    const { field } = this;
    this.field = null;
    field?.remove();
    this.showText();
    this.updateState();
    this.emit(UIEvent.FocusOut, this);
  }

  /** The player changed the text. */
  type(text: string): void {
    if (text === this.content) return;
    this.content = this.maxChars > 0 ? [...text].slice(0, this.maxChars).join("") : text;
    this.showText();
    this.emit(UIEvent.Change, this);
  }

  protected override partAdded(name: string, part: Node): void {
    super.partAdded(name, part);
    if (name !== "textDisplay") return;
    this.ownDisplay?.destroy();
    this.ownDisplay = null;
    this.showText();
  }

  protected override partRemoved(name: string, part: Node): void {
    super.partRemoved(name, part);
    if (name !== "textDisplay" || this.destroyed) return;
    this.textDisplay = this.createDisplay();
    this.showText();
  }

  protected override getState(): string {
    if (!this.enabled) return this.firstState("disabled");
    return this.focused ? this.firstState("focus") : this.firstState("up");
  }

  private createDisplay(): Label {
    const display = new Label();
    Object.assign(display, { left: 16, right: 16, top: 12, bottom: 12, verticalAlign: "middle", maxLines: 1 });
    this.addChild(display);
    this.ownDisplay = display;
    return display;
  }

  private showText(): void {
    const { textDisplay: display, content } = this;
    const shown = this.password ? "•".repeat(content.length) : content;
    display.text = shown || this.promptText;
    display.alpha = shown ? 1 : 0.5;
    display.visible = this.field === null;
  }

  private touchedElsewhere(event: TouchEvent): void {
    if (!this.contains(event.target)) this.blur();
  }
}

registerClass("TextInput", TextInput);
