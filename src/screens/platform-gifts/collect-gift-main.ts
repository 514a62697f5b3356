/*
 * Shows the shortcut gift and claims it from the platform's callback, so the tap alone claims
 * nothing; showPlatformGift closes the panel once the award is confirmed.
 */
import { registered, skinned } from "#engine";
import { PlatActivity } from "#protocol/requests/welfare";
import { edition } from "#runtime";
import { Dialog } from "#uikit";
import { claimAtPlatform, showPlatformGift } from "./platform-gift";

/** Thanks for a shortcut on the desktop. */
@registered("game.ui.activity.CollectGiftMain")
export class CollectGiftMain extends skinned(Dialog, "ui_collectgift") {
  override OnLoad(): void {
    super.OnLoad();
    showPlatformGift(this, PlatActivity.Shortcut, [this.gift0, this.gift1, this.gift2, this.gift3]);
    // Where the edition has no addShortcut, the tap does nothing.
    this.onTap(this.collectBtn, () => edition().addShortcut?.(() => claimAtPlatform(PlatActivity.Shortcut), this));
  }
}
