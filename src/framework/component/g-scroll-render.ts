import { type Label, registered } from "#engine";
import { Config } from "../util/config";
import { GRenderBase } from "./g-render-base";

/** An item of a scrolling wheel: its look follows its distance from the centre. It may have no data. */
@registered("game.component.GScrollRender")
export class GScrollRender<T = any> extends GRenderBase<T> {
  /** Shows the offset in debug mode, if the skin has it. */
  declare labelTest?: Label;
  /** From the wheel's centre, in items. */
  protected _offset = 0;
  protected _zLevel = 0;

  /** The offset selects. */
  override SetSelected(_selected: boolean): void {}

  /** 1 past the centre, 0 at it, -1 before it. */
  GetScrollSelected(): number {
    return this._selected;
  }

  updateSelected(): void {
    this._selected = this._offset >= 0.5 ? 1 : this._offset > -0.5 ? 0 : -1;
  }

  /** The nearer to the centre, the higher. */
  GetZLevel(): number {
    return this._zLevel;
  }

  GetOffset(): number {
    return this._offset;
  }

  SetOffset(offset: number): void {
    if (Config.IsDebug && this.labelTest) this.labelTest.text = String(offset);
    this._offset = offset;
    this._zLevel = -Math.abs(offset);
    this.updateSelected();
  }
}
