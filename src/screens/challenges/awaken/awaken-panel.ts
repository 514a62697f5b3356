import { type Image, type SkinAnimation, UIEvent } from "#engine";
import { UIValueType } from "#framework";
import { Gate } from "#protocol/requests/options";
import { ModePanel } from "../mode-panel";

/** The overview and its roads take each other's place: one fades, then the other comes. */
export abstract class AwakenPanel extends ModePanel {
  declare readonly fadeIn: SkinAnimation;
  declare readonly fadeOut: SkinAnimation;
  /** What they fade into. While it is shut it takes the taps, also those for the hub below. */
  declare readonly veil: Image;
  protected readonly feature = Gate.AwakenRoad;
  protected readonly help = 15;

  constructor() {
    super();
    this.SetValue(UIValueType.fadeInEffect, null);
  }

  override OnRelease(): void {
    this.fadeIn.stop();
    this.fadeOut.stop();
    this.veil.touchEnabled = false;
    super.OnRelease();
  }

  /** Only who taps the way back sees it fade: home and fights don't wait. */
  override onTouchBtnClose(): void {
    this.fadeAway(() => this.Release());
  }

  protected fadeAway(gone: () => void): void {
    this.veil.touchEnabled = true;
    this.listenTo(this.fadeOut, UIEvent.Complete, gone);
    this.fadeOut.play();
  }
}
