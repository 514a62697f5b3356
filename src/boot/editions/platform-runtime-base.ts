import { Storage } from "#engine";
import { Config, Console, callShell, extended, type HttpRequestItem, PlatformType } from "#framework";
import { confirm, LocalNotification, text } from "#runtime";
import { leaveAccount } from "../login/login-common";
import { onPause, onResume } from "../web-api/foreground";
import { openService } from "../web-api/publisher";
import { readNativeFile, writeNativeFile } from "./native-files";
import { packagedFile, readPackagedList } from "./packaged-files";
import { PlatformBase } from "./platform-base";
import { PlatformRuntimeManager } from "./runtime-manager";

const OLDEST_WITH_RELATIVE_FILES = 5;

/** What the editions inside a native shell share: files that the app brings along, and the phone's own services. */
export class PlatformRuntimeBase extends PlatformBase {
  override readonly platformType = PlatformType.App;
  override osType = "";
  override uid = Storage.get("LOCAL_UID") ?? "";
  /** Older apps open their page as a file, and only whole addresses lead to the files beside it. */
  readonly appFolder =
    globalThis.location?.protocol === "file:" &&
    Number(PlatformRuntimeManager.getVersion()) < OLDEST_WITH_RELATIVE_FILES
      ? String(Config.GetQueryString("appFolder") ?? "")
      : "";

  protected override followForeground(): void {
    globalThis.document?.addEventListener("pause", () => this.onPause());
    globalThis.document?.addEventListener("resume", () => this.onResume());
  }

  protected override onPause(): void {
    onPause();
    LocalNotification.Instance.updateStaticNotification();
  }

  protected override onResume(): void {
    onResume();
    LocalNotification.Instance.cancelAll();
  }

  override initFileCacheList(done: () => void): void {
    readPackagedList().then(done, done);
  }

  override getFile(item: HttpRequestItem): unknown {
    return packagedFile(item);
  }

  override log(text: string): void {
    console.log(text);
  }

  override openHelp(address = openService(this)): void {
    if (address) callShell(() => {}, null, "InAppBrowser", "open", [address, "_blank", "location=yes"]);
  }

  /** A film that the app brings along, on the whole screen. */
  playVideo(path: string, done: (argument: unknown) => void, argument?: unknown): void {
    this.playMedia("playVideo", path, { orientation: "portrait", controls: true }, () => done(argument));
  }

  playAudio(path: string): void {
    this.playMedia("playAudio", path, { initFullscreen: false, keepAwake: false }, () => {});
  }

  private playMedia(action: string, path: string, options: object, closed: () => void): void {
    const fail = (error: unknown) => Console.log("Error! ", error);
    const play = (folder: string) => callShell(closed, fail, "StreamingMedia", action, [folder + path, options]);
    if (this.osType === "ios") extended.getAvailableFileSystems(({ bundle }) => play(bundle));
    else play("");
  }

  /** What the app keeps for itself on the device. */
  getNativeFile(_owner: unknown, name: string, type = "arraybuffer"): Promise<string | ArrayBuffer | null> {
    return readNativeFile(name, type);
  }

  saveNativeFile(data: BlobPart | null, name: string): Promise<string | null> {
    return writeNativeFile(data, name);
  }

  override setLogOut(): void {
    leaveAccount();
  }

  /** The account doesn't count any more: only a new login helps. */
  gameExitAndLoginOut(reason: string): void {
    const leave = () => {
      this.setLogOut();
      leaveAccount();
    };
    confirm({ text: text("editions.expired", reason), yes: leave, isNotice: true });
  }
}
