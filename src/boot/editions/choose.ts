import { classByName } from "#engine";
import { Config, NativeDelegator, Path, type ShellCall, setShell } from "#framework";
import { settings } from "../settings";
import type { Edition } from "./edition";
import { standInForSite } from "./page-sdk";
import { PlatformWebMarlux } from "./platform-web-marlux";
import { PlatformRuntimeManager } from "./runtime-manager";

const page = globalThis as { gameInfo?: { runtimeType: string }; wx?: unknown; swan?: unknown };

/** The edition for where the game runs; nothing when there is none. The builds for apps and mini-games bring theirs. */
export async function chooseEdition(shell?: ShellCall): Promise<Edition | null> {
  if (page.gameInfo?.runtimeType === "minQQ") {
    const MiniGame = classByName("PlatformMinQQ");
    return MiniGame ? new MiniGame() : null;
  }
  if (page.wx || page.swan) return null;
  if (shell) {
    setShell(shell);
    NativeDelegator.Execute();
    Path.resPath = String(Config.GetQueryString("gameClientHost") ?? "");
    Path.secKey = String(Config.GetQueryString("gameSecKey") ?? "");
    if (Path.resPath.includes(settings.reviewHost)) Config.IsAudit = true;
    return PlatformRuntimeManager.construct();
  }
  const { hostname } = globalThis.location;
  // names any game server and sends it a login: not for published builds
  if (import.meta.env.DEV && !settings.webHosts.includes(hostname)) {
    const { PlatformDebug } = await import("./platform-debug");
    return new PlatformDebug();
  }
  if (/(^|\.)localhost$|^127\./.test(hostname)) standInForSite();
  return new PlatformWebMarlux();
}
