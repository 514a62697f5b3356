// Makes a fresh clone ready: installs the packages when they are missing or older than the lock file.
import { spawnSync } from "node:child_process";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { availableParallelism } from "node:os";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

export const root = join(dirname(fileURLToPath(import.meta.url)), "..");

/** Pictures are drawn on Node's pool of threads, which has four of them unless it is told otherwise at the start. */
const env = { UV_THREADPOOL_SIZE: String(Math.max(4, availableParallelism())), ...process.env };
// a file is read without its colours
if (!process.stdout.isTTY) Object.assign(env, { NO_COLOR: "1", FORCE_COLOR: undefined });

export function run(command, args, options = {}) {
  const windows = process.platform === "win32";
  const { status } = spawnSync(command, args, { cwd: root, stdio: "inherit", shell: windows, env, ...options });
  if (status !== 0) process.exit(status ?? 1);
}

export function ensurePackages() {
  if (Number(process.versions.node.split(".")[0]) < 20) {
    console.error(`Node.js 20 or newer is needed, this is ${process.version}.`);
    process.exit(1);
  }
  const stamp = join(root, "node_modules", ".installed-lock");
  const lock = readFileSync(join(root, "package-lock.json"), "utf8");
  if (existsSync(stamp) && readFileSync(stamp, "utf8") === lock) return;
  console.log("Installing packages …");
  run("npm", ["ci", "--no-audit", "--no-fund"]);
  writeFileSync(stamp, lock);
}
