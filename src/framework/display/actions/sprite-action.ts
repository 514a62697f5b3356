import { registered } from "#engine";
import type { Sprite } from "../sprite";
import { Action } from "./action";

/** An action of a fighter's own queue. */
@registered("fw.display.SpriteAction")
export class SpriteAction extends Action {
  Owner: Sprite | null = null;
  Text: string | null = null;
  /** The owner returns to "standby" at the end. */
  ToWaitingShow = true;
}
