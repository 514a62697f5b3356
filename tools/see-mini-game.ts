// npx tsx tools/see-mini-game.ts PACKAGE PNG SECONDS [query] — runs a package in the stand-in and shows what it drew.
import { spawn } from "node:child_process";
import { chromium } from "playwright-core";
import { chromiumPath } from "./chromium";

const [folder, png, seconds = "4", query = ""] = process.argv.slice(2);
const port = process.env.PORT ?? "5351";
const server = spawn("node", ["tests/mini-game/serve.mjs", port, folder], { stdio: "inherit" });
// The server gives no sign here that it listens, and opening the page too early would fail.
await new Promise((resolve) => setTimeout(resolve, 500));
const browser = await chromium.launch({ executablePath: chromiumPath() });
const page = await browser.newPage({
  viewport: { width: Number(process.env.WIDTH ?? 360), height: 720 },
  hasTouch: true,
});
page.on("console", (message) => console.log("  |", message.text().slice(0, 400)));
await page.goto(`http://localhost:${port}/?${query}`);
await page.waitForTimeout(Number(seconds) * 1000);
/**
 * STEPS names a module whose default export gets the page. It runs after the wait and before the
 * picture, so the picture shows what it did.
 */
const steps = process.env.STEPS ? await import(process.env.STEPS) : null;
await steps?.default(page);
await page.screenshot({ path: png });
// The answer is not taken from this call but read from window.calls after a pause.
await page.evaluate(() => (window as any).ask("calls"));
await page.waitForTimeout(300);
const { errors, calls } = await page.evaluate(() => ({ errors: (window as any).errors, calls: (window as any).calls }));
console.log("errors", errors);
const counts: Record<string, number> = {};
// The first element of a call is its name; the rest is not counted apart.
for (const [name] of calls ?? []) counts[name] = (counts[name] ?? 0) + 1;
console.log("calls", counts);
await browser.close();
server.kill();
