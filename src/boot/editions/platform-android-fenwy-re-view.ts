import { registered } from "#engine";
import { Config, type HttpRequestItem } from "#framework";
import { settings } from "../settings";
import { DirectLoginEdition } from "./direct-login-edition";
import { packagedFile, readPackagedList } from "./packaged-files";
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
  override initFileCacheList(done: () => void): void {
    readPackagedList().then(done, done);
  }

  override getFile(item: HttpRequestItem): unknown {
    return packagedFile(item);
  }
}
