// The first code of an app: brings the game's scripts into the shell's page. It shares nothing with the game but the
// names on the page.
import { showLoadingView, showProgress } from "./loading-view";

/** The shell's one way in, which the game takes over. */
export type Exec = <Answer>(
  done: ((value: Answer) => void) | null,
  fail: ((error: unknown) => void) | null,
  service: string,
  action: string,
  args: readonly unknown[],
) => void;

declare global {
  var cordova: { exec: Exec; file: { applicationDirectory: string } };
  /** Of the plugin for the strip above the page. */
  var StatusBar: { hide(): void } | undefined;
  var resolveLocalFileSystemURL: (url: string, found: () => void, missing: () => void) => void;
  var gameWebServer: { host: string; channel: string; IsAudit?: boolean; isUiNew?: boolean };
  var gameClientHost: string;
  /** Resource hosts with this word in their name are replaced by the one for tests. */
  var gameTestHost: { word: string; host: string } | undefined;
  /** The game's own; two of them count here, too. */
  var gameSettings: { reviewHost?: string; pluginService?: string } | undefined;
  var gameVersion: string;
  var appFolder: string;
  var startGame: (shell: Exec) => Promise<void>;
}

interface Manifest {
  gameVersion?: string;
  initial: string[];
  game: string[];
}

const RETRY_MS = 2000;
const MOST_FAILURES = 6;
const SPLASH_MS = 4000;
const { reviewHost = "iosreview", pluginService = "Norvik" } = globalThis.gameSettings ?? {};

const call = (service: string, action: string, args: readonly unknown[] = [], done = (_answer: unknown) => {}) =>
  cordova.exec(done, null, service, action, args);
const ask = (service: string, action: string): Promise<string> =>
  new Promise((resolve, reject) => cordova.exec(resolve, reject, service, action, []));
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const json = async (url: string) => (await fetch(url)).json();

/** The resource host that the login web server names. */
async function askForHost(): Promise<string> {
  for (let failures = 0; failures < MOST_FAILURES; failures++) {
    const packageName = await ask("AppVersion", "getPackageName");
    const code = await ask("AppVersion", "getVersionNumber");
    const { host, channel } = gameWebServer;
    const values = { channel, location: code.split(".")[0], packagename: packageName, versioncode: code, openid: "" };
    const query = Object.entries(values).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
    try {
      const { content } = await json(`${host}version?&${query.join("&")}`);
      if (content?.cdns || gameClientHost) return content?.cdns;
    } catch {
      console.warn("no answer from the login web server");
    }
    await wait(RETRY_MS);
  }
  throw new Error("no version");
}

async function chooseHost(): Promise<void> {
  const named = await askForHost();
  if (!gameClientHost) {
    gameClientHost = named;
    if (named.includes(reviewHost)) gameWebServer.IsAudit = true;
  }
  const { word, host } = globalThis.gameTestHost ?? {};
  if (word && host && gameClientHost.includes(word)) gameClientHost = host;
  // with one "/" at its end, whoever names it
  gameClientHost = gameClientHost.replace(/\/*$/, "/");
}

/** The packaged copy of a script, else the resource host's. */
const sourceOf = (path: string): Promise<string> =>
  new Promise((resolve) => {
    const fetched = () => resolve(gameClientHost + path);
    resolveLocalFileSystemURL(appFolder + path, () => resolve(path), fetched);
  });

async function run(path: string): Promise<void> {
  const script = document.createElement("script");
  const src = await sourceOf(path);
  await new Promise((onload, onerror) => document.head.append(Object.assign(script, { src, onload, onerror })));
  script.remove();
  console.log("loadSingleScript:", path);
}

async function launch(): Promise<void> {
  await chooseHost();
  showProgress(!!gameWebServer.IsAudit);
  const manifest: Manifest = await json(`${gameClientHost}manifest.json?v=${Date.now()}`);
  if (manifest.gameVersion) gameVersion = manifest.gameVersion;
  // the page has these already
  const game = manifest.game.filter((path) => !/js\/(PfCommon_|promise)/.test(path));
  for (const path of [...manifest.initial, ...game]) await run(path);
  call("Tarvel", "checkConnect", [""], (answer) => console.log("checkConnect:", answer));
  await startGame(cordova.exec);
}

gameWebServer.IsAudit = false;

document.addEventListener("deviceready", () => {
  globalThis.appFolder = `${cordova.file.applicationDirectory}www/`;
  globalThis.StatusBar?.hide();
  // the shell's own, or an older shell's plugin
  const { splashscreen } = navigator as { splashscreen?: { hide(): void } };
  setTimeout(() => splashscreen?.hide(), SPLASH_MS);
  document.addEventListener("backbutton", () => {
    call("Tarvel", "enabledWebDebug", [], () => console.log("open debug"));
    call(pluginService, "onBackPressed", [], () => console.log("Request Exit Succeed."));
  });
  showLoadingView();
  launch().catch(() => {
    confirm("网络异常，确认后重连！");
    location.reload();
  });
});
