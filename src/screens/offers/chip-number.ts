/*
 * Shows one digit in a clipped frame and rolls to the next when it changes. During a roll two
 * labels exist; the old one is destroyed when its own movement ends.
 */
import { Ease, Label, registered, Tween } from "#engine";
import { Component } from "#framework";

const HEIGHT = 80;
const MS = 200;

/** A digit that rolls: the next one comes from above. */
@registered("game.ui.activity.ChipNumber")
export class ChipNumber extends Component {
  /**
   * No digit equals -1, so the constructor's setNum(0) is not taken for a repetition.
   */
  private shown = -1;
  private digit: Label | undefined;

  constructor() {
    super();
    this.touchEnabled = this.touchChildren = false;
    this.clip = { x: 0, y: 0, width: 52, height: HEIGHT };
    this.setNum(0);
  }

  setNum(digit: number): void {
    if (digit === this.shown) return;
    const old = this.digit;
    const next = new Label();
    Object.assign(next, {
      text: String(digit),
      size: 60,
      bold: true,
      color: 0xffe2a0,
      width: 52,
      align: "center",
      y: 8,
    });
    this.shown = digit;
    this.digit = this.addChild(next);
    // The first digit stands in place at once, with nothing to roll away.
    if (!old) return;
    // Starts at 8 - 80 = -72, outside the clip, and moves down to 8 while the old digit goes from
    // 8 to 88.
    next.y = 8 - HEIGHT;
    Tween.of(next).to({ y: 8 }, MS, Ease.quadOut);
    Tween.of(old)
      .to({ y: 8 + HEIGHT }, MS, Ease.quadOut)
      .call(() => old.destroy());
  }
}
