// The first code of an app: brings the game's scripts into the shell's page. It shares nothing with the
// game but the names on the page.

/** The shell's one way in, which the game takes over. */
export type Exec = (
  done: ((value: any) => void) | null,
  fail: ((error: any) => void) | null,
  ...call: unknown[]
) => void;

declare global {
  var cordova: { exec: Exec; file: { applicationDirectory: string } };
  var resolveLocalFileSystemURL: (url: string, found: () => void, missing: () => void) => void;
  var gameWebServer: { host: string; channel: string; IsAudit?: boolean };
  var gameClientHost: string;
  var gameVersion: string;
  var startGame: (shell: Exec) => Promise<void>;
}

const RETRY_MS = 2000;
const MOST_FAILURES = 6;

const ask = (service: string, action: string): Promise<string> =>
  new Promise((resolve, reject) => cordova.exec(resolve, reject, service, action, []));
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const json = async (url: string) => (await fetch(url)).json();

async function version(): Promise<{ cdns: string }> {
  for (let failures = 0; failures < MOST_FAILURES; failures++) {
    if (failures) await wait(RETRY_MS);
    const packageName = await ask("AppVersion", "getPackageName");
    const code = await ask("AppVersion", "getVersionNumber");
    const { host, channel } = gameWebServer;
    const values = { channel, location: code.split(".")[0], packagename: packageName, versioncode: code, openid: "" };
    const query = Object.entries(values).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
    try {
      const { content } = await json(`${host}version?&${query.join("&")}`);
      if (content?.cdns) return content;
    } catch {}
  }
  throw new Error("no version");
}

/** The packaged copy of a script, else the resource host's. */
const sourceOf = (path: string): Promise<string> =>
  new Promise((resolve) => {
    const packaged = `${cordova.file.applicationDirectory}www/${path}`;
    resolveLocalFileSystemURL(
      packaged,
      () => resolve(path),
      () => resolve(gameClientHost + path),
    );
  });

const run = (src: string): Promise<unknown> =>
  new Promise((onload, onerror) =>
    document.head.append(Object.assign(document.createElement("script"), { src, onload, onerror })),
  );

async function launch(): Promise<void> {
  const { cdns } = await version();
  // with one "/" at its end, whoever names it
  gameClientHost = (gameClientHost || cdns).replace(/\/*$/, "/");
  if (gameClientHost.includes("iosreview")) gameWebServer.IsAudit = true;
  const manifest = await json(`${gameClientHost}manifest.json?v=${Date.now()}`);
  if (manifest.gameVersion) gameVersion = manifest.gameVersion;
  const game = manifest.game.filter((path: string) => !/js\/(PfCommon_|promise)/.test(path));
  for (const path of [...manifest.initial, ...game]) await run(await sourceOf(path));
  cordova.exec(null, null, "Tarvel", "checkConnect", [""]);
  await startGame(cordova.exec);
}

document.addEventListener("deviceready", () => {
  launch().catch(() => {
    confirm("网络异常，确认后重连！");
    location.reload();
  });
});
