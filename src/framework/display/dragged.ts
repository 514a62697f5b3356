/*
 * Lets a finger drag nodes about and remembers where each came from. `addDragged` registers a
 * node; touching its handle lifts it onto the stage, moves follow the finger, and the end of the
 * touch reports to the caller but leaves the node on the stage. Putting it back is left to `rest`
 * or `removeDragged`.
 */
import { type Node, type TouchEvent, UIEvent } from "#engine";
import { Config } from "../util/config";

type DragCall = (dragged: DraggedObject) => void;

const DRAG_ENDS = [UIEvent.TouchEnd, UIEvent.ReleaseOutside, UIEvent.TouchCancel];

/** An object that a finger moves by its handle. During the drag it lies on the stage, above everything. */
export class DraggedObject {
  readonly parent: Node;
  readonly parentIndex: number;
  readonly parentX: number;
  readonly parentY: number;
  touch: TouchEvent | null = null;
  /** From the object's place to the finger that holds it. */
  startX = 0;
  startY = 0;
  /** The object's place after the latest move. */
  endX: number | null = null;
  endY: number | null = null;

  constructor(
    readonly id: number,
    readonly disp: Node,
    readonly draggedObject: Node,
    private readonly touchThisObj: unknown,
    private readonly touchEndCall?: DragCall,
    private readonly touchMoveCall?: DragCall,
  ) {
    // The home place is taken at registration, not at the start of a drag, and the node needs a
    // parent by then.
    this.parent = disp.parent as Node;
    this.parentIndex = this.parent.getChildIndex(disp);
    this.parentX = disp.x;
    this.parentY = disp.y;
    draggedObject.on(UIEvent.TouchBegin, this.begin, this);
    for (const end of DRAG_ENDS) draggedObject.on(end, this.end, this);
  }

  /** Puts the object back to where it was registered. */
  rest(): void {
    // A node still inside its parent keeps the place it has now.
    if (!this.parent.contains(this.disp)) {
      this.disp.removeFromParent();
      this.disp.x = this.parentX;
      this.disp.y = this.parentY;
      // Siblings may have left meanwhile: index 5 among 3 children becomes 3.
      this.parent.addChildAt(this.disp, Math.min(this.parentIndex, this.parent.children.length));
    }
    this.startX = this.startY = 0;
    // Null means that no move has come since registration or `rest`.
    this.endX = this.endY = null;
  }

  Release(): void {
    this.draggedObject.off(UIEvent.TouchBegin, this.begin, this);
    for (const end of DRAG_ENDS) this.draggedObject.off(end, this.end, this);
    this.followFinger(false);
  }

  private begin(event: TouchEvent): void {
    const stage = Config.getRootContainer();
    // Must be read before the node leaves its parent, whose own place is part of the result.
    const { x, y } = this.disp.localToGlobal(0, 0);
    this.disp.removeFromParent();
    this.disp.x = x;
    this.disp.y = y;
    stage.addChild(this.disp);
    this.touch = event;
    // With the node at 100 and the finger at 130 this is 30; a finger at 150 then puts the node at
    // 120, so it doesn't jump to the finger.
    this.startX = event.stageX - x;
    this.startY = event.stageY - y;
    this.followFinger(true);
  }

  private move(event: TouchEvent): void {
    this.disp.x = this.endX = event.stageX - this.startX;
    this.disp.y = this.endY = event.stageY - this.startY;
    this.touch = event;
    this.touchMoveCall?.call(this.touchThisObj, this);
  }

  private end(): void {
    // both "touch end" and "release outside" may follow one drag
    if (!this.touch) return;
    this.followFinger(false);
    this.touchEndCall?.call(this.touchThisObj, this);
    // Cleared after the callback, which can still read the last touch.
    this.touch = null;
  }

  private followFinger(follow: boolean): void {
    // Moves are heard on the stage, since the finger can leave the handle.
    const stage = Config.getRootContainer();
    if (follow) stage.on(UIEvent.TouchMove, this.move, this);
    else stage.off(UIEvent.TouchMove, this.move, this);
  }
}

const _objList = new Map<Node, DraggedObject>();

/** Makes `displayObject` follow a finger that holds `handle`. */
export function addDragged(
  id: number,
  displayObject: Node,
  handle: Node,
  thisObj: unknown,
  onEnd?: DragCall,
  onMove?: DragCall,
): void {
  // A node that is already registered keeps its first handle and callbacks.
  if (_objList.has(displayObject)) return;
  _objList.set(displayObject, new DraggedObject(id, displayObject, handle, thisObj, onEnd, onMove));
}

/**
 * In mid-drag the node goes home and the end callback isn't called, because `Release` drops the
 * listeners first.
 */
export function removeDragged(displayObject: Node): void {
  const dragged = _objList.get(displayObject);
  if (!dragged) return;
  _objList.delete(displayObject);
  dragged.rest();
  dragged.Release();
}
