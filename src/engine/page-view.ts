import { TextField } from "./components/text-field";
import { listenToPointers } from "./touch/pointers";
import type { View } from "./view";

/** How long after the typing a phone may take to give the room of its keyboard back. */
const KEYBOARD_MS = 600;

/** Windows of phones are narrower than this, in pixels of the page. */
const PHONE = 600;

/** An element that the game fills; its size is the window of the game. */
export function pageView(parent: HTMLElement): View {
  const frame = document.createElement("div");
  const canvas = document.createElement("canvas");
  frame.style.position = "absolute";
  Object.assign(canvas.style, {
    display: "block",
    width: "100%",
    height: "100%",
    touchAction: "none",
    userSelect: "none",
  });
  if (getComputedStyle(parent).position === "static") parent.style.position = "relative";
  Object.assign(parent.style, { background: "#0b0918", overflow: "hidden" });
  frame.append(canvas);
  parent.append(frame);
  return {
    canvas,
    watchSize: (tell) => watchSize(parent, tell),
    place(_canvas, place) {
      for (const side of ["left", "top", "width", "height"] as const) frame.style[side] = `${place[side]}px`;
      const turns = quarterTurns();
      // around the corner of the window
      frame.style.transformOrigin = `${-place.left}px ${-place.top}px`;
      const back = turns < 0 ? `0, ${parent.clientHeight}px` : `${parent.clientWidth}px, 0`;
      frame.style.transform = turns ? `translate(${back}) rotate(${turns * 90}deg)` : "";
    },
    listen: (stage, canvas) => listenToPointers(canvas, stage, quarterTurns),
    openField: (options) => new TextField(canvas, options),
  };
}

/**
 * A phone that is laid on its side keeps the game as it lies in the hand: upright in so low a window it would be too
 * small for fingers.
 */
function quarterTurns(): -1 | 0 | 1 {
  const angle = screen.orientation?.angle ?? 0;
  if (angle % 180 === 0 || Math.min(screen.width, screen.height) >= PHONE) return 0;
  return angle === 90 ? -1 : 1;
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
    if (quarterTurns()) tell(height, width);
    else tell(width, height);
  };
  look();
  new ResizeObserver(look).observe(parent);
  // from one side to the other the size stays
  screen.orientation?.addEventListener("change", look);
}
