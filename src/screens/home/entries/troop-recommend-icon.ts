import { registered } from "#engine";
import { State } from "#framework";
import { User } from "#rules";
import { Entry } from "../entry";

const LAST_LEVEL = 34;

/** The dot on the recommended teams, until the player has looked at them. */
@registered("game.ui.mainFace.TroopRecommendIcon")
export class TroopRecommendIcon extends Entry {
  OnLoad(): void {
    this.mainFace.troopRecommendDot.visible = State.MainFace.troopRecommendDot && User.User().info.level <= LAST_LEVEL;
  }
}
