// npx tsx tools/editions/build.ts OUT [HOST] — a sketch: the folders of the editions beside the web's, from one set of
// resources. HOST gets the scripts that the launcher fetches.
import { createHash } from "node:crypto";
import { cpSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { build } from "vite";
import { packageFiles } from "./packaged";

const [out, host = join(out, "host")] = process.argv.slice(2);
const resource = "build/resource";
const started = performance.now();
const say = (what: string) => console.log(what, Math.round(performance.now() - started), "ms");

/** One plain script: web views refuse modules from their own files, and mini-game runtimes know none. */
async function script(input: string): Promise<string> {
  const result = await build({
    configFile: false,
    publicDir: false,
    logLevel: "error",
    define: { "import.meta.env.VITE_SERVER": '"localhost:5350"', "import.meta.env.VITE_VERSION": '"1"' },
    build: {
      write: false,
      target: "es2020",
      modulePreload: false,
      rolldownOptions: { input, output: { format: "iife" }, logLevel: "silent" },
    },
  });
  return (result as { output: { code: string }[] }).output[0].code;
}

function write(path: string, content: string): void {
  mkdirSync(join(path, ".."), { recursive: true });
  writeFileSync(path, content);
}

const [game, launcher, miniGame] = await Promise.all(
  ["src/launcher/game.ts", "src/launcher/launcher.ts", "src/mini-game/main.ts"].map(script),
);
say("scripts");

const name = `js/game-${createHash("md5").update(game).digest("hex").slice(0, 8)}.js`;
write(join(host, name), game);
write(join(host, "manifest.json"), JSON.stringify({ gameVersion: "10000100002", initial: [], game: [name] }));
for (const app of ["android", "ios"]) {
  const www = join(out, app, "www");
  write(join(www, name), game);
  write(join(www, "launcher.js"), launcher);
  const bytes = packageFiles(resource, www, app === "ios" ? "NewStrategy" : "");
  say(`${app}: ${Math.round(bytes / 1e6)} MB of resources`);
}
cpSync("tests/app", join(out, "android/www"), { recursive: true });

const index = JSON.parse(readFileSync(join(resource, "default.res.json"), "utf8")) as { resources: { name: string }[] };
write(join(out, "mini-game/game.js"), miniGame);
write(join(out, "mini-game/game.json"), JSON.stringify({ deviceOrientation: "portrait" }));
const cacheable = Object.fromEntries(index.resources.map(({ name }) => [name, 1]));
write(join(out, "mini-game/resources/cache.json"), JSON.stringify(cacheable));
say("all");
