import type { Node } from "../display/displayable";
import { type Listeners, UIEvent } from "../events";
import { duringTouch } from "./after-touch";
import { findTarget } from "./hit-test";
import { type Press, TouchEvent, WheelMove } from "./touch-event";

type Recorded = ReturnType<Listeners["of"]>;

/** From an object up to its root. */
function pathOf(target: Node): Node[] {
  const path: Node[] = [];
  for (let node: Node | null = target; node; node = node.parent as Node | null) path.push(node);
  return path;
}

/** Down from the root to the capturing listeners, then up from the target. */
function dispatch(event: TouchEvent, path: Node[], recorded?: (Recorded | undefined)[]): void {
  const capture = `capture:${event.type}`;
  for (let i = path.length - 1; i >= 0 && !event.stopped; i--) {
    event.currentTarget = path[i];
    path[i].ownListeners?.dispatch(capture, path[i], [event]);
  }
  for (let i = 0; i < path.length && !event.stopped; i++) {
    const node = path[i];
    event.currentTarget = node;
    const before = recorded?.[i];
    if (before && !node.stage) node.ownListeners?.call(event.type, before, node, [event]);
    else node.ownListeners?.dispatch(event.type, node, [event]);
  }
}

/** The fingers on the stage: finds what they touch and sends the events. Coordinates are those of the stage. */
export class Touches {
  private readonly presses = new Map<number, Press>();

  constructor(private readonly root: Node) {}

  down(id: number, x: number, y: number): void {
    if (this.presses.has(id)) this.cancel(id, x, y);
    const path = this.under(x, y);
    const press: Press = {
      path,
      owner: null,
      takeOver(by, x, y) {
        const index = press.path.indexOf(by);
        const inside = index < 0 ? press.path : press.path.slice(0, index);
        press.path = index < 0 ? [] : press.path.slice(index);
        press.owner = by;
        if (inside.length) dispatch(new TouchEvent(UIEvent.TouchCancel, inside[0], x, y, id), inside);
      },
    };
    this.presses.set(id, press);
    duringTouch(() => dispatch(new TouchEvent(UIEvent.TouchBegin, path[0], x, y, id, press), path));
  }

  move(id: number, x: number, y: number): void {
    const press = this.presses.get(id);
    if (!press) return;
    const path = this.under(x, y);
    duringTouch(() => dispatch(new TouchEvent(UIEvent.TouchMove, path[0], x, y, id, press), path));
  }

  up(id: number, x: number, y: number): void {
    const press = this.presses.get(id);
    if (!press) return;
    this.presses.delete(id);
    const end = this.under(x, y);
    const { path } = press;
    // A touch-end handler may release the panel. Its button still gets the tap, by the listeners it had.
    const taps = path.map((node) => node.ownListeners?.of(UIEvent.Tap));
    duringTouch(() => {
      dispatch(new TouchEvent(UIEvent.TouchEnd, end[0], x, y, id, press), end);
      if (press.owner) return;
      if (end.includes(path[0])) dispatch(new TouchEvent(UIEvent.Tap, path[0], x, y, id), path, taps);
      else dispatch(new TouchEvent(UIEvent.ReleaseOutside, path[0], x, y, id), path);
    });
  }

  /** The system took the finger away: neither an end nor a tap follows. */
  cancel(id: number, x = 0, y = 0): void {
    const press = this.presses.get(id);
    if (!press) return;
    this.presses.delete(id);
    const path = press.path.length ? press.path : [this.root];
    duringTouch(() => dispatch(new TouchEvent(UIEvent.TouchCancel, path[0], x, y, id, press), path));
  }

  /** Content under the pointer is to scroll by a distance. */
  wheel(x: number, y: number, distanceX: number, distanceY: number): void {
    const path = this.under(x, y);
    dispatch(new WheelMove(path[0], x, y, distanceX, distanceY), path);
  }

  /** From the innermost touchable object at a point up to the stage. */
  under(x: number, y: number): Node[] {
    return pathOf(findTarget(this.root, x, y) ?? this.root);
  }
}

/** A tap by code: the listeners hear it as if a finger had tapped, whether or not the object takes touches now. */
export function raiseTap(target: Node): void {
  const { x, y } = target.localToGlobal(target.width / 2, target.height / 2);
  duringTouch(() => dispatch(new TouchEvent(UIEvent.Tap, target, x, y, 0), pathOf(target)));
}
