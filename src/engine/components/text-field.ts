import type { Node } from "../display/displayable";
import { cssColor, fontOf } from "../text/text-run";
import type { Field, FieldOptions } from "../view";
import type { Label } from "./label";

type FieldElement = HTMLInputElement | HTMLTextAreaElement;

/** The page's own text field, laid over the canvas while the player types: keyboard, selection and clipboard work. */
export class TextField implements Field {
  private readonly element: FieldElement;

  constructor(
    private readonly canvas: HTMLCanvasElement,
    { text, prompt, multiline, type, maxChars, onInput, onSubmit, onEnd }: FieldOptions,
  ) {
    const element: FieldElement = document.createElement(multiline ? "textarea" : "input");
    this.element = element;
    if (element instanceof HTMLInputElement) element.type = type;
    element.value = text;
    element.placeholder = prompt;
    element.autocomplete = "off";
    if (maxChars > 0) element.maxLength = maxChars;
    Object.assign(element.style, {
      position: "absolute",
      margin: "0",
      border: "0",
      outline: "0",
      background: "transparent",
      resize: "none",
      boxSizing: "border-box",
      transformOrigin: "0 0",
    });
    // while a Chinese word is being composed the text is not final
    element.addEventListener("input", (event) => {
      if (!(event as InputEvent).isComposing) onInput(element.value);
    });
    element.addEventListener("compositionend", () => onInput(element.value));
    element.addEventListener("keydown", (event) => {
      const { key, isComposing } = event as KeyboardEvent;
      if (key !== "Enter" || multiline || isComposing) return;
      element.blur();
      onSubmit();
    });
    element.addEventListener("blur", onEnd);
    canvas.parentElement?.append(element);
    element.focus();
  }

  set text(text: string) {
    if (this.element.value !== text) this.element.value = text;
  }

  /** Over an object of the stage, its text where the object's label has it. */
  cover(owner: Node, label: Label): void {
    const { canvas, element } = this;
    if (!owner.stage) return;
    const toPage = canvas.clientWidth / owner.stage.width;
    const corner = owner.localToGlobal(0, 0);
    const scale = (owner.localToGlobal(owner.width, 0).x - corner.x) / owner.width;
    const isBlock = element instanceof HTMLTextAreaElement;
    Object.assign(element.style, {
      left: `${corner.x * toPage}px`,
      top: `${corner.y * toPage}px`,
      width: `${owner.width}px`,
      height: `${owner.height}px`,
      transform: `scale(${scale * toPage})`,
      padding: `${isBlock ? label.y : 0}px ${owner.width - label.x - label.width}px 0 ${label.x}px`,
      font: fontOf(label, label),
      lineHeight: isBlock ? `${Math.ceil(label.size * 1.25) + label.lineSpacing}px` : "normal",
      color: cssColor(label.color),
      textAlign: label.align,
    });
  }

  remove(): void {
    this.element.remove();
    scrollTo(0, 0); // some phones leave the page where the keyboard has pushed it
  }
}
