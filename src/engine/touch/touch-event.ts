import type { Node } from "../display/displayable";
import { UIEvent } from "../events";

/** A finger that is down. */
export interface Press {
  /** From the object where it went down up to the stage. */
  path: Node[];
  /** Who took the touch over, such as a scroller that began to move. */
  owner: Node | null;
  takeOver(by: Node, x: number, y: number): void;
}

/** A touch on its way from the innermost touchable object up to the stage. */
export class TouchEvent {
  /** The object whose listeners are being called. */
  currentTarget: Node;
  stopped = false;

  constructor(
    readonly type: string,
    /** The innermost touchable object under the finger. */
    readonly target: Node,
    readonly stageX: number,
    readonly stageY: number,
    readonly touchId: number,
    private readonly press?: Press,
  ) {
    this.currentTarget = target;
  }

  /** Within `currentTarget`. */
  get localX(): number {
    return this.currentTarget.globalToLocal(this.stageX, this.stageY).x;
  }

  get localY(): number {
    return this.currentTarget.globalToLocal(this.stageX, this.stageY).y;
  }

  /** The objects further on don't hear of it. */
  stopPropagation(): void {
    this.stopped = true;
  }

  /** Who took this touch over; others that follow fingers leave it alone. */
  get owner(): Node | null {
    return this.press?.owner ?? null;
  }

  /** What lies inside `by` and is pressed hears `TouchCancel` and gets no tap. Moves and the end still come. */
  takeOver(by: Node): void {
    this.press?.takeOver(by, this.stageX, this.stageY);
  }
}

/** The turn of a mouse wheel, or two fingers on a trackpad, over an object. */
export class WheelMove extends TouchEvent {
  constructor(
    target: Node,
    stageX: number,
    stageY: number,
    /** How far the content is to scroll. */
    readonly distanceX: number,
    readonly distanceY: number,
  ) {
    super(UIEvent.Wheel, target, stageX, stageY, 0);
  }
}
