/*
 * Gives engine components type names, a single tap callback and belongings that end on `Release`
 * or `destroy`, whichever comes first; the later call finds none left.
 */
import { classNameOf, Component as EngineComponent, registered, typeListOf } from "#engine";
import { withOneTap } from "./one-tap";
import { owning } from "./owning";

/** Base of widgets, item views and panels. */
@registered("aui.Component")
export class Component extends withOneTap(owning(EngineComponent)) {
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
    // Comes before the engine's own teardown, while the parts can still be unsubscribed.
    this.endBelongings();
    super.destroy(options);
  }
}
