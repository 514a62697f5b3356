import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";
import { chromium } from "playwright-core";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable", "chrome"];

function found(): string | undefined {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  for (const folder of (process.env.PATH ?? "").split(delimiter)) {
    for (const name of NAMES) if (existsSync(join(folder, name))) return join(folder, name);
  }
  const own = chromium.executablePath();
  return existsSync(own) ? own : undefined;
}

/** The browser that tests and screenshots use: CHROMIUM_PATH, one on PATH, or one that playwright has downloaded. */
export function chromiumPath(): string {
  const path = found();
  if (!path) throw new Error("No Chromium found. Install Chromium or Chrome, or say in CHROMIUM_PATH where one is.");
  return path;
}

/** Installs a Chromium when there is none: the system's package first, else the test library's own download. */
export function ensureChromium(): void {
  if (found()) return;
  console.log("Installing Chromium …");
  const shell = (command: string) => void spawnSync("sh", ["-c", command], { stdio: "inherit" });
  if (process.platform === "linux" && existsSync("/usr/bin/apt-get")) {
    const sudo = process.getuid?.() === 0 ? "" : "sudo -n ";
    const packages = "chromium fonts-noto-cjk";
    // an installation that was broken off is finished first, and what it left half unpacked comes anew
    shell(`${sudo}dpkg --configure -a`);
    shell(`${sudo}apt-get update && ${sudo}apt-get install -y --reinstall --no-install-recommends ${packages}`);
    if (found()) return;
  }
  spawnSync("npx", ["playwright-core", "install", "chromium"], { stdio: "inherit" });
  chromiumPath();
}
