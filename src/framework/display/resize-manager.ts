import { Clock, classNameOf, type Node, type Stage, UIEvent } from "#engine";
import { Dictionary } from "../data/dictionary";
import { fillCenter, fillScale, half } from "./display-util";
import { ResizeAlign } from "./resize-align";

export { ResizeAlign };

/**
 * Keeps objects aligned to the stage: at their registration and at each of its resizes. It holds one object for each
 * class, the last one registered.
 */

interface Entry {
  target: Node;
  align: ResizeAlign;
  callback?: () => void;
}

const entries = new Dictionary<Entry>();
let stage: Stage | null = null;

export function Start(onStage: Stage): void {
  Stop();
  entries.allRemove();
  stage = onStage;
  stage.on(UIEvent.Resize, Refresh);
}

export function Stop(): void {
  stage?.off(UIEvent.Resize, Refresh);
}

export function Refresh(): void {
  for (const entry of entries.toArray()) align(entry);
}

/** The callback is called on the target after each alignment. */
export function Add(target: Node, alignment: ResizeAlign, callback?: () => void): void {
  const entry = { target, align: alignment, callback };
  entries.push(classNameOf(target), entry);
  align(entry);
}

export function Remove(target: Node): void {
  entries.remove(classNameOf(target));
}

/** An object that has no size yet gets two more frames to find it, unless it takes the stage's. */
function align(entry: Entry, attempt = 1): void {
  const { target } = entry;
  if (!stage || entries.getValue(classNameOf(target)) !== entry) return;
  target.validateNow();
  const isMeasured = entry.align === ResizeAlign.FILL || (target.width > 0 && target.height > 0);
  if (!isMeasured && attempt < 3) {
    Clock.nextFrame(() => align(entry, attempt + 1));
    return;
  }
  place(target, entry.align, stage);
  entry.callback?.call(target);
}

function place(target: Node, align: ResizeAlign, { width, height }: Stage): void {
  switch (align) {
    case ResizeAlign.CENTER:
      target.x = half(width - target.width);
      target.y = half(height - target.height);
      break;
    case ResizeAlign.FILL:
      target.x = target.y = 0;
      target.width = width;
      target.height = height;
      break;
    case ResizeAlign.SCALE_INTACT:
    case ResizeAlign.SCALE_CLIP:
      fillCenter(target, width, height, align === ResizeAlign.SCALE_INTACT);
      break;
    case ResizeAlign.SCALE_FILL:
      fillScale(target, width, height);
  }
}
