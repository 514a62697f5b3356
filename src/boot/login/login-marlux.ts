/*
 * Asks the platform for an account again and again until it yields one, then takes the panel away
 * and announces the finished login on the bus, where the login screen picks it up.
 */
import { registered } from "#engine";
import { BaseControl, busySpinner, Controller, platform, ResizeAlign, skinned } from "#framework";
import { Game } from "#runtime";
import { LoginCompleteEvent } from "./login-common";

const RETRY_TIME = 2000;

/** Stands on the screen of the app editions while the publisher's own login runs, until that yields an account. */
@registered("game.ui.LoginMarlux")
export class LoginMarlux extends skinned(BaseControl, "ui_login_channel") {
  constructor() {
    super();
    this.resGroupArr = ["ui_login_channel"];
    this.isDestroyedOnRelease = true;
    this.SetValues({ alignType: ResizeAlign.CENTER });
  }

  override OnLoad(): void {
    super.OnLoad();
    Game.Layer.Uilayout.addChild(this);
    this.login();
  }

  login(): void {
    platform.setLogin?.(this.onLoginResult, this);
  }

  onLoginResult(result: string | null): void {
    // Null, an empty string and "0" all mean that there is no account yet. The panel and the
    // spinner stay as they are meanwhile.
    if (!result || result === "0") {
      this.after(RETRY_TIME, this.login);
      return;
    }
    busySpinner()?.stopLoading();
    this.Release();
    Controller.SendName(LoginCompleteEvent, true);
    platform.addLogoutListener?.();
  }
}
