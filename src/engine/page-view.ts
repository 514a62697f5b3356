import { TextField } from "./components/text-field";
import { listenToPointers } from "./touch/pointers";
import type { View } from "./view";

/** How long after the typing a phone may take to give the room of its keyboard back. */
const KEYBOARD_MS = 600;

/** An element that the game fills; its size is the window of the game. */
export function pageView(parent: HTMLElement): View {
  const canvas = document.createElement("canvas");
  Object.assign(canvas.style, { position: "absolute", touchAction: "none", userSelect: "none" });
  if (getComputedStyle(parent).position === "static") parent.style.position = "relative";
  Object.assign(parent.style, { background: "#0b0918", overflow: "hidden" });
  parent.append(canvas);
  return {
    canvas,
    watchSize: (tell) => watchSize(parent, tell),
    place(canvas, frame) {
      for (const side of ["left", "top", "width", "height"] as const) canvas.style[side] = `${frame[side]}px`;
    },
    listen: (stage, canvas) => listenToPointers(canvas, stage),
    openField: (options) => new TextField(canvas, options),
  };
}

/**
 * Tells the size of the window, now and after each change. Some phones take the room of their keyboard from it:
 * that is not told, and the text field is moved to where it can be seen.
 */
function watchSize(parent: HTMLElement, tell: (width: number, height: number) => void): void {
  let width = 0;
  let height = 0;
  let typedAt = Number.NEGATIVE_INFINITY;
  let timer: ReturnType<typeof setTimeout>;
  const look = () => {
    clearTimeout(timer);
    const seenWidth = parent.clientWidth || innerWidth;
    const seenHeight = parent.clientHeight || innerHeight;
    const field = parent.querySelector("input:focus, textarea:focus");
    if (field) typedAt = performance.now();
    if (seenWidth === width && seenHeight < height && performance.now() - typedAt < KEYBOARD_MS) {
      field?.scrollIntoView({ block: "nearest" });
      timer = setTimeout(look, KEYBOARD_MS / 2);
      return;
    }
    width = seenWidth;
    height = seenHeight;
    parent.scrollTop = 0;
    tell(width, height);
  };
  look();
  new ResizeObserver(look).observe(parent);
}
