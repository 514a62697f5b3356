/*
 * Listens to touches on one node and moves bound numbers along with the finger. Touch-down records
 * the finger's stage position and the current value of each binding; later events write that
 * recorded value plus the total offset since then, so rounding or clamping by a setter doesn't
 * build up from event to event. The end of a touch writes once more and then tells the end
 * callback.
 */
import { type Node, type TouchEvent, UIEvent } from "#engine";
import * as Console from "../util/console";
import type { Point } from "./display-util";

interface AxisBinding {
  read(): number;
  write(value: number): void;
  /** The value at touch-down. */
  begin: number;
}

/** A finger that stays this near to its start on both axes moves nothing. */
const DEAD_ZONE = 3;

/** Turns the drag of a finger over `target` into changes of numbers: a scroll position, a camera. */
export class TouchMoveCtrl {
  isTouchDown = false;
  beginPoint: Point = { x: 0, y: 0 };
  nowPoint: Point = { x: 0, y: 0 };

  private xBinding?: AxisBinding;
  private yBinding?: AxisBinding;
  private xyBinding?: { read(): Point; write(x: number, y: number): void; begin: Point };
  private onBegin?: (event: TouchEvent) => void;
  private onEnd?: (event: TouchEvent) => void;
  /** Hears the end of a touch on the target or a sibling. */
  private readonly area: Node | null;

  constructor(readonly target: Node) {
    // The parent is taken once, here: a target without a parent at this moment gets no TouchEnd
    // listener. Release uses the same stored node, even if the target has moved since.
    this.area = target.parent as Node | null;
    target.on(UIEvent.TouchBegin, this.begin, this);
    target.on(UIEvent.TouchMove, this.move, this);
    target.on(UIEvent.ReleaseOutside, this.end, this);
    target.on(UIEvent.TouchCancel, this.end, this);
    this.area?.on(UIEvent.TouchEnd, this.end, this);
  }

  BindXChange<K extends string>(obj: Record<K, any>, property: K): void {
    // A property that isn't a number is reported and leaves the earlier binding in force.
    this.xBinding = this.bind(obj, property) ?? this.xBinding;
  }

  BindYChange<K extends string>(obj: Record<K, any>, property: K): void {
    this.yBinding = this.bind(obj, property) ?? this.yBinding;
  }

  BindXYChange(obj: unknown, getter: () => Point, setter: (x: number, y: number) => void): void {
    this.xyBinding = {
      read: () => getter.call(obj),
      write: (x, y) => setter.call(obj, x, y),
      begin: { x: 0, y: 0 },
    };
  }

  BindMoveBeginFunc(obj: unknown, callback: (event: TouchEvent) => void): void {
    this.onBegin = callback.bind(obj);
  }

  BindMoveEndFunc(obj: unknown, callback: (event: TouchEvent) => void): void {
    this.onEnd = callback.bind(obj);
  }

  Release(): void {
    this.target.off(UIEvent.TouchBegin, this.begin, this);
    this.target.off(UIEvent.TouchMove, this.move, this);
    this.target.off(UIEvent.ReleaseOutside, this.end, this);
    this.target.off(UIEvent.TouchCancel, this.end, this);
    this.area?.off(UIEvent.TouchEnd, this.end, this);
    this.isTouchDown = false;
  }

  private bind<K extends string>(obj: Record<K, any>, property: K): AxisBinding | undefined {
    if (typeof obj[property] !== "number") {
      Console.error(this, "bind property is not number type!!!");
      return undefined;
    }
    return {
      read: () => obj[property],
      write: (value) => {
        obj[property] = value;
      },
      begin: 0,
    };
  }

  private begin(event: TouchEvent): void {
    this.isTouchDown = true;
    // Runs before the start values are read, so values that the callback sets are the ones the
    // drag starts from.
    this.onBegin?.(event);
    // Both fields share one object, which is sound as long as later events replace nowPoint and
    // never change it in place.
    this.beginPoint = this.nowPoint = { x: event.stageX, y: event.stageY };
    if (this.xBinding) this.xBinding.begin = this.xBinding.read();
    if (this.yBinding) this.yBinding.begin = this.yBinding.read();
    if (this.xyBinding) {
      const { x, y } = this.xyBinding.read();
      // Copied, because a getter may hand out a live point that the setter then changes.
      this.xyBinding.begin = { x, y };
    }
  }

  private move(event: TouchEvent): void {
    if (!this.isTouchDown) return;
    this.nowPoint = { x: event.stageX, y: event.stageY };
    const { dx, dy } = this.offset();
    if (Math.abs(dx) >= DEAD_ZONE || Math.abs(dy) >= DEAD_ZONE) this.apply();
  }

  private end(event: TouchEvent): void {
    // TouchEnd is heard on the parent, so touches that never began on the target arrive here too.
    if (!this.isTouchDown) return;
    this.nowPoint = { x: event.stageX, y: event.stageY };
    this.apply();
    this.isTouchDown = false;
    this.onEnd?.(event);
  }

  private offset(): { dx: number; dy: number } {
    return { dx: this.nowPoint.x - this.beginPoint.x, dy: this.nowPoint.y - this.beginPoint.y };
  }

  private apply(): void {
    const { dx, dy } = this.offset();
    // With a start value of 100, a touch-down at 50 and the finger now at 80, this writes 130.
    this.xBinding?.write(this.xBinding.begin + dx);
    this.yBinding?.write(this.yBinding.begin + dy);
    this.xyBinding?.write(this.xyBinding.begin.x + dx, this.xyBinding.begin.y + dy);
  }
}
