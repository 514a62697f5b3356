import { type SkinAnimation, UIEvent } from "#engine";
import { UIValueType } from "#framework";
import { ModePanel } from "../mode-panel";

/** The overview and its roads take each other's place: one fades, then the other comes. */
export abstract class AwakenPanel extends ModePanel {
  declare readonly fadeIn: SkinAnimation;
  declare readonly fadeOut: SkinAnimation;
  protected readonly feature = 17;
  protected readonly help = 15;

  constructor() {
    super();
    this.SetValue(UIValueType.fadeInEffect, null);
  }

  override OnRelease(): void {
    this.fadeIn.stop();
    this.fadeOut.stop();
    this.setTouchEnabled(true);
    super.OnRelease();
  }

  /** Only who taps the way back sees it fade: home and fights don't wait. */
  override onTouchBtnClose(): void {
    this.fadeAway(() => this.Release());
  }

  protected fadeAway(gone: () => void): void {
    this.setTouchEnabled(false);
    this.listenTo(this.fadeOut, UIEvent.Complete, gone);
    this.fadeOut.play();
  }
}
