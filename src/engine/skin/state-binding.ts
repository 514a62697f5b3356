import type { Node } from "../display/displayable";
import type { SkinAttributes } from "./format";

/** What one object of a skin does when the state changes. */
export class StateBinding {
  /** Values that the current state has replaced, to be put back when it ends. */
  private replaced: Record<string, unknown> = {};

  constructor(
    readonly node: Node,
    private readonly byState: Record<string, SkinAttributes>,
    private readonly visibleIn?: readonly string[],
  ) {}

  apply(state: string): void {
    const target = this.node as unknown as Record<string, unknown>;
    const values = this.byState[state] ?? {};
    const replaced: Record<string, unknown> = {};
    for (const name in this.replaced) {
      if (name in values) replaced[name] = this.replaced[name];
      else target[name] = this.replaced[name];
    }
    for (const name in values) {
      if (!(name in replaced)) replaced[name] = target[name];
      target[name] = values[name];
    }
    this.replaced = replaced;
    if (this.visibleIn) {
      const shown = this.visibleIn.includes(state);
      this.node.visible = shown;
      this.node.includeInLayout = shown;
    }
  }

  /** Other values for one state, in place of all that the skin gives for it. */
  override(state: string, values: SkinAttributes): void {
    this.byState[state] = values;
  }
}
