import { registered } from "#engine";
import { platform, skinned } from "#framework";
import { Dialog } from "#uikit";

/** Takes a gift code. The edition redeems it and tells what came of it. */
@registered("game.ui.user.UserCDKey")
export class UserCDKey extends skinned(Dialog, "ui_user_cdkey") {
  constructor() {
    super();
    this.isSubPanel = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.inputTxt.text = "";
    this.onTap(this.btnCancel, this.Release);
    this.onTap(this.btnGet, this.redeem);
  }

  private redeem(): void {
    const code = this.inputTxt.text;
    if (!code) return;
    platform.cdkey?.(code);
    this.Release();
  }
}
