import { registered } from "#engine";
import { Config } from "#framework";
import { settings } from "../settings";
import { DirectLoginEdition } from "./direct-login-edition";
import { PlatformRuntimeManager } from "./runtime-manager";

/** The Android app as it is handed in for review: it plays on one server of its own. */
@registered("PlatformAndroidFenwyReView")
export class PlatformAndroidFenwyReView extends DirectLoginEdition {
  override osType = "android";
  override channel = PlatformRuntimeManager.CHANNEL_CN_MARLUX_ANDROID;
  override qqInfo = settings.communityGroup;

  override async initUserInfo(_text: string): Promise<void> {
    Config.serverip = settings.reviewServer;
    Config.serverport = "2443";
    Config.serverarea = "1";
    Config.serverwss = true;
  }
}
