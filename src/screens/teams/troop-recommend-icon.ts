import { registered } from "#engine";
import { User } from "#rules";
import { Entry } from "#screens/home/entry";

const LAST_LEVEL = 34;

/** The dot on the recommended teams, until the player has looked at them. */
@registered("game.ui.mainFace.TroopRecommendIcon")
export class TroopRecommendIcon extends Entry {
  static isNew = true;

  OnLoad(): void {
    this.draw();
  }

  /** The player comes back, maybe from the teams. */
  override SetEnabled(enabled: boolean): void {
    super.SetEnabled(enabled);
    this.draw();
  }

  private draw(): void {
    this.mainFace.troopRecommendDot.visible = TroopRecommendIcon.isNew && User.User().info.level <= LAST_LEVEL;
  }
}
