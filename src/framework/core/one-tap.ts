import { type AnyClass, type Listener, type Node, UIEvent } from "#engine";

/** One tap callback at a time, for what others hand out to be tapped. */
export function withOneTap<B extends AnyClass<Node>>(Base: B) {
  abstract class Tappable extends Base {
    declare private tapCall: (() => void) | undefined;

    /** Sets the callback; it gets the bound arguments only. */
    addTouchTapListener(callback: Listener, owner?: unknown, ...args: unknown[]): void {
      this.removeTouchTapListener();
      this.tapCall = () => callback.apply(owner, args);
      this.on(UIEvent.Tap, this.tapCall);
    }

    /** Arguments are accepted for symmetry with adding, and ignored. */
    removeTouchTapListener(..._same: unknown[]): void {
      if (this.tapCall) this.off(UIEvent.Tap, this.tapCall);
      this.tapCall = undefined;
    }
  }
  return Tappable;
}
