/*
 * Shows the sharing gift and claims it from the platform's callback, so the tap alone claims
 * nothing; showPlatformGift closes the panel once the award is confirmed.
 */
import { registered, skinned } from "#engine";
import { PlatActivity } from "#protocol/requests/welfare";
import { edition } from "#runtime";
import { TopDialog } from "#uikit";
import { claimAtPlatform, showPlatformGift } from "./platform-gift";

/** Thanks for telling friends of the game. */
@registered("game.ui.activity.DailyShareUI")
export class DailyShareUI extends skinned(TopDialog, "ui_dayshare") {
  override OnLoad(): void {
    super.OnLoad();
    showPlatformGift(this, PlatActivity.Share, [this.gift0, this.gift1, this.gift2, this.gift3]);
    // Where the edition has no shareMessage, the tap does nothing.
    this.onTap(this.btnShare, () => edition().shareMessage?.(() => claimAtPlatform(PlatActivity.Share), this, 0));
  }
}
