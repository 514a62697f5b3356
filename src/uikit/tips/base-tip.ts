import { registered, Tween } from "#engine";
import { Component } from "#framework";
import { Game } from "#runtime";

/** A pop-up that explains something at a place of the screen. */
@registered("game.ui.tips.BaseTip", "fw.core.IBaseTip")
// biome-ignore lint/suspicious/noExplicitAny: each kind of tip has data of its own
export class BaseTip<T = any> extends Component {
  declare data: T;

  SetData(data: T): void {
    this.data = data;
  }

  /** Builds the view from `data`, before the tip is shown. */
  init(): void {}

  showTip(point: { x: number; y: number }): void {
    const layer = Game.Layer.TipLayout;
    if (this.parent !== layer) {
      layer.addChild(this);
      this.alpha = 0;
      Tween.of<BaseTip>(this, { override: true }).to({ alpha: 1 }, 120);
    }
    this.x = point.x;
    this.y = point.y;
  }

  hideTip(): void {
    if (this.parent === Game.Layer.TipLayout) this.removeFromParent();
  }
}
