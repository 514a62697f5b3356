import { type Button, registered, UIEvent } from "#engine";
import { GRenderBase } from "./g-render-base";
import { GTabBar } from "./g-tab-bar";

/** Stands for a button of a panel's skin; the selected one is disabled, which shows it as the current tab. */
@registered("ButtonRender")
export class ButtonRender extends GRenderBase<Button> {
  button: Button | null = null;
  private buttonTap: (() => void) | null = null;

  override SetData(button: Button | null): void {
    super.SetData(button);
    this.button = button;
  }

  override SetSelected(selected: boolean): void {
    super.SetSelected(selected);
    if (this.button) this.button.enabled = !selected;
  }

  override addTouchTapListener(callback: (render: this) => void, owner?: unknown): void {
    super.addTouchTapListener(callback, owner, this);
    this.buttonTap = () => callback.call(owner, this);
    this.button?.on(UIEvent.Tap, this.buttonTap);
  }

  override removeTouchTapListener(): void {
    super.removeTouchTapListener();
    if (this.buttonTap) this.button?.off(UIEvent.Tap, this.buttonTap);
    this.buttonTap = null;
  }

  override Release(): void {
    if (this.button) this.button.enabled = true;
    super.Release();
  }
}

/** Makes tabs of buttons that stand in a skin already: `SetData([btnA, btnB])`. */
@registered("game.component.GTabBarWithButton")
export class GTabBarWithButton extends GTabBar<Button, ButtonRender> {
  constructor() {
    super(null, ButtonRender);
  }
}
