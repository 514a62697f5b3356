import { registered } from "#engine";
import { Config } from "#framework";
import { settings } from "../settings";
import { communityLine } from "./community";
import { logInDirectly } from "./direct-login";
import { PlatformRuntimeBase } from "./platform-runtime-base";
import { PlatformRuntimeManager } from "./runtime-manager";

/** The Android app as it is handed in for review: it plays on one server of its own, without the publisher. */
@registered("PlatformAndroidFenwyReView")
export class PlatformAndroidFenwyReView extends PlatformRuntimeBase {
  override osType = "android";
  override channel = PlatformRuntimeManager.CHANNEL_CN_MARLUX_ANDROID;
  override qqInfo = communityLine();

  constructor() {
    super();
    Config.IsLocatLogin = true;
  }

  override async initUserInfo(_text: string): Promise<void> {
    Config.serverip = settings.reviewServer;
    Config.serverport = "2443";
    Config.serverarea = "1";
    Config.serverwss = true;
  }

  override async verify(typed: string): Promise<null> {
    logInDirectly(typed);
    return null;
  }

  override log(): void {}
}
