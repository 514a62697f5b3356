import { classByName, type Newable } from "#engine";
import { callShell, ExternalInterface } from "#framework";
import { settings } from "../settings";
import { setScreenOn } from "../web-api/foreground";
import type { Edition } from "./edition";

const ANDROID = "PlatformAndroidMarlux";
const IOS = "PlatformIOSMarlux";

const askShell = (action: string) =>
  new Promise<string>((resolve, reject) => callShell(resolve, reject, "AppVersion", action, []));

/** Chooses the edition inside the native shell, by the id of the app's package. */
export const PlatformRuntimeManager = {
  CHANNEL_DEBUG: "DEBUG",
  CHANNEL_CN_MARLUX_ANDROID: "500014",
  CHANNEL_CN_MARLUX_IOS: "500015",
  CHANNEL_CN_MARLUX_WEB: settings.webChannel,

  /** Package id → registered name of the edition. */
  AppPfClass: {
    "com.kestavon.games.tamsk.fenwyreview": "PlatformAndroidFenwyReView",
    "com.kestavon.games.tamsk.androidmarlux": ANDROID,
    "com.kestavon.games.tamsk.androidmarlux.debug": ANDROID,
    "com.kestavon.games.tamsk.androidmarlux.p63": ANDROID,
    "com.kestavon.tamsk": IOS,
    "com.kestavon.tamsk.debug": IOS,
    ...settings.packages,
  } as Record<string, string>,

  /** Of the app; empty in a browser. */
  AppName: "",
  AppPackageName: "",
  AppVersionCode: "",

  /** Asks the shell who it is. Nothing when there is no edition for it. */
  async construct(): Promise<Edition | null> {
    const app = PlatformRuntimeManager;
    app.AppName = await askShell("getAppName");
    app.AppPackageName = await askShell("getPackageName");
    app.AppVersionCode = await askShell("getVersionNumber");
    setScreenOn(true);
    return app.getPlatform();
  },

  getPlatform(): Edition | null {
    const { AppPfClass, AppPackageName } = PlatformRuntimeManager;
    const Type = classByName(AppPfClass[AppPackageName] ?? "") as Newable<Edition> | undefined;
    if (Type) return new Type();
    globalThis.alert?.(`error,平台配置错误，缺少:${AppPackageName}`);
    return null;
  },

  /** The major version. */
  getVersion: (): string => PlatformRuntimeManager.AppVersionCode.split(".")[0],

  /**
   * A named call of native code that is answered. Calls that may be open side by side with different arguments are
   * `keyed`, which tells their answers apart.
   */
  callNative(name: string, argument: string | number, keyed = false): Promise<string> {
    const reply = `dse_${name}${keyed ? `_${argument}` : ""}`;
    return new Promise((resolve) => {
      ExternalInterface.addCallback(reply, (payload) => {
        ExternalInterface.addCallback(reply, null);
        resolve(payload);
      });
      ExternalInterface.call(name, String(argument));
    });
  },
};
