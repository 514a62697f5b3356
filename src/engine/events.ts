import { reportFailure } from "./failure";

export type Listener = (...args: any[]) => void;

interface Entry {
  fn: Listener;
  owner: unknown;
  once: boolean;
}

const NONE: readonly Entry[] = [];
/** What fails at one of these would fail again with the next. */
const PULSES: ReadonlySet<string> = new Set(["tick", "frame", "enterFrame"]);

/**
 * Listeners by event type. One is held once as (type, function, owner). The lists are never changed in place,
 * so whoever dispatches walks a snapshot: additions and removals count from the next dispatch. A listener that fails
 * is reported and keeps no other from hearing; from the clock it hears nothing more.
 */
export class Listeners {
  private readonly byType = new Map<string, readonly Entry[]>();

  add(type: string, fn: Listener, owner: unknown, once: boolean): void {
    const list = this.of(type);
    if (list.some((entry) => entry.fn === fn && entry.owner === owner)) return;
    this.byType.set(type, [...list, { fn, owner, once }]);
  }

  remove(type: string, fn: Listener, owner: unknown): void {
    const rest = this.of(type).filter((entry) => entry.fn !== fn || entry.owner !== owner);
    if (rest.length) this.byType.set(type, rest);
    else this.byType.delete(type);
  }

  clear(type?: string): void {
    if (type === undefined) this.byType.clear();
    else this.byType.delete(type);
  }

  of(type: string): readonly Entry[] {
    return this.byType.get(type) ?? NONE;
  }

  count(): number {
    let count = 0;
    for (const list of this.byType.values()) count += list.length;
    return count;
  }

  dispatch(type: string, target: unknown, args: unknown[]): boolean {
    const list = this.of(type);
    this.call(type, list, target, args);
    return list.length > 0;
  }

  /** Calls a list taken earlier with `of`. */
  call(type: string, list: readonly Entry[], target: unknown, args: unknown[]): void {
    for (const entry of list) {
      // taken off first: a listener may register itself again from inside its own call
      if (entry.once) this.remove(type, entry.fn, entry.owner);
      try {
        entry.fn.apply(entry.owner ?? target, args);
      } catch (error) {
        reportFailure(error);
        if (PULSES.has(type)) this.remove(type, entry.fn, entry.owner);
      }
    }
  }
}

/** Events for objects that are not displayed; display objects have the same members. */
export class Emitter {
  private listeners?: Listeners;

  on(type: string, fn: Listener, owner?: unknown): this {
    this.listeners ??= new Listeners();
    this.listeners.add(type, fn, owner, false);
    return this;
  }

  once(type: string, fn: Listener, owner?: unknown): this {
    this.listeners ??= new Listeners();
    this.listeners.add(type, fn, owner, true);
    return this;
  }

  off(type: string, fn: Listener, owner?: unknown): this {
    this.listeners?.remove(type, fn, owner);
    return this;
  }

  has(type: string): boolean {
    return !!this.listeners?.of(type).length;
  }

  emit(type: string, ...args: unknown[]): boolean {
    return !!this.listeners?.dispatch(type, this, args);
  }
}

export const UIEvent = {
  TouchBegin: "touchBegin",
  TouchMove: "touchMove",
  TouchEnd: "touchEnd",
  /** The touch that began here ended elsewhere. */
  ReleaseOutside: "touchReleaseOutside",
  /** The touch that began here was taken away, by the system or by a scroller. No tap follows. */
  TouchCancel: "touchCancel",
  Tap: "touchTap",
  /** A mouse wheel or trackpad, with a `WheelMove`. */
  Wheel: "wheel",

  Added: "added",
  Removed: "removed",
  ChildAdded: "childAdded",
  ChildRemoved: "childRemoved",
  AddedToStage: "addedToStage",
  RemovedFromStage: "removedFromStage",
  FirstLayout: "firstLayout",
  Resize: "resize",
  EnterFrame: "enterFrame",

  Change: "change",
  Loaded: "loaded",
  Complete: "complete",
  ItemTap: "itemTap",
  Link: "link",
  ScrollStart: "scrollStart",
  Scroll: "scroll",
  ScrollEnd: "scrollEnd",
  FocusIn: "focusIn",
  FocusOut: "focusOut",
  /** The player has ended a line of text with Enter. */
  Submit: "submit",
} as const;
