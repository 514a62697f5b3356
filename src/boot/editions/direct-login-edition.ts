import { Config } from "#framework";
import { Game } from "#runtime";
import { clearLoginInfo } from "../login/login-common";
import { logInDirectly } from "./direct-login";
import { PlatformBase } from "./platform-base";

/** Editions without a publisher's account: what is typed goes to the game server, and nobody else hears of it. */
export abstract class DirectLoginEdition extends PlatformBase {
  constructor() {
    super();
    Config.IsLocatLogin = true;
  }

  override async verify(typed: string): Promise<null> {
    logInDirectly(typed);
    return null;
  }

  override setLogOut(): void {
    clearLoginInfo();
    Game.Release();
  }

  override log(): void {}
}
