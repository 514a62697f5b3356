// npx tsx tools/editions/build.ts — the apps and the mini-game, beside the web edition in dist/.
import { createHash } from "node:crypto";
import { cpSync, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { pathToFileURL } from "node:url";
import { build } from "vite";
import { packageFiles, type ResourceIndex } from "./packaged";
import { drawInvitations, openingPicture } from "./pictures";
import { published, settingsScript } from "./settings";

const RESOURCE = "build/resource";
/**
 * Taken once, so that the manifest and the mini-game's settings of one build start from the same
 * version.
 */
const gameVersion = String(Date.now());

/** One plain script: web views refuse modules from their own files, and mini-game runtimes know none. */
async function script(input: string): Promise<string> {
  // With write off, the bundle stays in memory and the caller decides where it goes; the code of
  // the first output chunk is returned.
  const result = await build({
    configFile: false,
    publicDir: false,
    logLevel: "error",
    build: {
      write: false,
      target: "es2020",
      modulePreload: false,
      rolldownOptions: { input, output: { format: "iife" }, logLevel: "silent" },
    },
  });
  return (result as { output: { code: string }[] }).output[0].code;
}

/**
 * Creates missing folders on the way, so callers may write into a folder that was just removed.
 */
function write(path: string, content: string | Buffer): void {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
}

/** `host` is the web edition's folder: all others fetch scripts and resources from there. */
export async function buildApps(out: string, host: string): Promise<void> {
  const [game, launcher] = await Promise.all([script("src/launcher/game.ts"), script("src/launcher/launcher.ts")]);
  const opening = await openingPicture();

  // launchers prefer what an app has brought along: another game has another name
  const name = `js/game-${createHash("md5").update(game).digest("hex").slice(0, 8)}.js`;
  // Clears earlier game scripts, whose hashes may differ, from the host's js folder; the manifest
  // below then names the one that is there.
  rmSync(join(host, "js"), { recursive: true, force: true });
  write(join(host, name), game);
  write(join(host, "manifest.json"), JSON.stringify({ gameVersion, initial: [], game: [name] }));

  for (const app of ["android", "ios"]) {
    const { page, packaged = [] } = published(app);
    const www = join(out, app, "www");
    rmSync(www, { recursive: true, force: true });
    write(join(www, "index.html"), readFileSync("src/launcher/index.html"));
    write(join(www, "settings.js"), settingsScript(page));
    write(join(www, "launcher.js"), launcher);
    // The app carries the script under the very name that the manifest lists, so the two can be
    // matched by name.
    write(join(www, name), game);
    write(join(www, "assets/bg.jpg"), opening);
    packageFiles(RESOURCE, www, packaged, page.gameSecKey, app === "ios" && page.gameWebServer?.isUiNew);
  }
}

export async function buildMiniGame(out: string): Promise<void> {
  const game = await script("src/mini-game/main.ts");
  const folder = join(out, "mini-game");
  const { resources }: ResourceIndex = JSON.parse(readFileSync(join(RESOURCE, "default.res.json"), "utf8"));
  rmSync(folder, { recursive: true, force: true });
  // The prepared folder is copied first, so files written below replace those of the same name.
  if (existsSync("publish/mini-game")) cpSync("publish/mini-game", folder, { recursive: true });
  // The spread comes last: a gameVersion among the published page settings would win over this
  // build's.
  write(join(folder, "settings.js"), settingsScript({ gameVersion, ...published("mini-game").page }, "GameGlobal"));
  write(join(folder, "client.js"), game);
  write(join(folder, "opening.jpg"), await openingPicture());
  // The resource names become keys with the value 1, as in {"a": 1, "b": 1}; a repeated name
  // appears once.
  write(
    join(folder, "resources/cache.json"),
    JSON.stringify(Object.fromEntries(resources.map(({ name }) => [name, 1]))),
  );
}

// Importing this module builds nothing; the work starts when it is the script being run.
if (import.meta.url === pathToFileURL(process.argv[1]).href) {
  await drawInvitations("dist/web");
  await Promise.all([buildApps("dist", "dist/web"), buildMiniGame("dist")]);
}
