import { classNameOf, Component as EngineComponent, type Listener, registered, typeListOf, UIEvent } from "#engine";
import { owning } from "./owning";

/** Base of widgets, item views and panels. */
@registered("aui.Component")
export class Component extends owning(EngineComponent) {
  private tapCall: (() => void) | null = null;

  /** Sets the one tap callback; it gets the bound arguments only. */
  addTouchTapListener(callback: Listener, owner?: unknown, ...args: unknown[]): void {
    this.removeTouchTapListener();
    this.tapCall = () => callback.apply(owner, args);
    this.on(UIEvent.Tap, this.tapCall);
  }

  /** Arguments are accepted for symmetry with adding, and ignored. */
  removeTouchTapListener(..._same: unknown[]): void {
    if (this.tapCall) this.off(UIEvent.Tap, this.tapCall);
    this.tapCall = null;
  }

  GetType(): string {
    return classNameOf(this);
  }

  GetTypes(): string[] {
    return typeListOf(this);
  }

  Release(): void {
    this.endBelongings();
  }

  override destroy(options?: Parameters<EngineComponent["destroy"]>[0]): void {
    this.endBelongings();
    super.destroy(options);
  }
}
