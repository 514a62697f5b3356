import type { Stage } from "#engine";

let root: Stage | null = null;

/** The settings of this run, also known as `Game.Config`. */
export const Config = {
  /** Stage size in design units. */
  GameWidth: 0,
  GameHeight: 0,

  /** The server's time in seconds at its last report, and both client clocks (ms) at that moment. */
  ServerTimer: 0,
  StartGameTimer: 0,
  StartGameTimerAccurate: 0,
  /** The server's offset from UTC in hours. */
  ServerZone: 0,
  /** The page clock at the engine's time zero. */
  sysStartTime: 0,

  /** Address for direct logins. */
  serverip: "",
  serverport: "",
  serverarea: "",
  serverwss: false,

  /** The app is in the foreground. */
  isMaxScene: true,
  IsDebug: true,
  IsLocatLogin: false,
  /** Review mode: no red dots, notices, sound and some offers. */
  IsAudit: false,
  IsIosRecharge: true,
  IsAndroidRecharge: true,
  IsShowDot: true,

  /** What the edition offers; an entry is cleared once its reward is taken. */
  PlatformCfg: {
    isOpenShare: false,
    isOpenSubscribe: false,
    isIdVerify: false,
    isSaveDesktop: false,
    isWdDownload: false,
    isChangeAccountSwitch: true,
  },

  /** The first stage given stays the root container; the size always follows. */
  $setGameStage(stage?: Stage | null): void {
    if (!stage) return;
    root ??= stage;
    Config.GameWidth = stage.width;
    Config.GameHeight = stage.height;
  },

  getRootContainer(): Stage {
    if (!root) throw new Error("the game has no stage yet");
    return root;
  },

  /** The build's version tag, which every resource address carries. */
  V(): string {
    const version = String(Config.GetQueryString("gameVersion") ?? "");
    return version.length > 10 ? version : `1.0.${version}`;
  },

  /** A value that the page sets for the game. */
  GetQueryString(name: string): unknown {
    return (globalThis as Record<string, unknown>)[name];
  },

  GetQueryString2(url: string, name: string): string | null {
    const pair = url
      .split("?")[1]
      ?.split("&")
      .find((text) => text.startsWith(`${name}=`));
    return pair === undefined ? null : decode(pair.slice(name.length + 1));
  },
};

function decode(value: string): string {
  try {
    return decodeURIComponent(value);
  } catch {
    return value;
  }
}
