import type { Node } from "./display/displayable";
import type { Stage } from "./stage";

/** Where the stage is shown and touched: a part of a page, or the screen of a runtime without pages. */
export interface View {
  /** Drawn on; without one the renderer makes it. */
  readonly canvas?: HTMLCanvasElement;
  /** The canvas is always the whole window: the picture stands in its frame there. */
  readonly fillsWindow?: boolean;
  /** Tells the size of the window, now and after each change. */
  watchSize(tell: (width: number, height: number) => void): void;
  /** The part of the window that the picture fills. */
  place(canvas: HTMLCanvasElement, frame: { left: number; top: number; width: number; height: number }): void;
  /** Passes on what fingers do. */
  listen(stage: Stage, canvas: HTMLCanvasElement): void;
  /** Lets the player type. */
  openField(options: FieldOptions): Field;
}

export interface FieldOptions {
  text: string;
  prompt: string;
  multiline: boolean;
  type: string;
  maxChars: number;
  onInput(text: string): void;
  onSubmit(): void;
  onEnd(): void;
}

export interface Field {
  text: string;
  /** Over an object of the stage, its text where the object's label has it. */
  cover(owner: Node, label: Node): void;
  remove(): void;
}
