import { Clock } from "./clock";
import { Group } from "./display/group";
import { attempt } from "./failure";
import { Touches } from "./touch/touches";
import type { View } from "./view";

export const STAGE_WIDTH = 720;

/** The root of everything displayed: always 720 wide, its height follows the window. */
export class Stage extends Group {
  readonly touches: Touches;
  /** Where it is drawn; null without a page. */
  view: View | null = null;

  constructor(height = 2 * STAGE_WIDTH) {
    super();
    this.touchEnabled = true;
    this.touchThrough = false;
    this.stage = this;
    this.width = STAGE_WIDTH;
    this.height = height;
    this.touches = new Touches(this);
  }

  /** One step of the engine without the drawing. */
  update(): void {
    // frames and "next frame" calls find everything laid out that was changed since the last picture
    attempt(() => this.validateNow());
    Clock.advance();
    attempt(() => this.validateNow());
  }
}
