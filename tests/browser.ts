import { mkdirSync } from "node:fs";
import { type Browser, type BrowserContextOptions, chromium, type Page } from "playwright-core";
import { afterAll, inject, onTestFinished, vi } from "vitest";
import { chromiumPath } from "../tools/chromium";
import { logIn, refuseOffers, untilScreen } from "./play";

/** The longest wait for one thing: a busy machine takes its time, and patience costs nothing while all goes well. */
const STEP = 90_000;
vi.setConfig({ testTimeout: 600_000, hookTimeout: 600_000, expect: { poll: { timeout: STEP } } });

let browser: Promise<Browser> | undefined;
// else the run waits at its end until it has gone by itself
afterAll(async () => (await browser)?.close());

/** A phone-sized page on the test server. It closes with its test, and leaves a screenshot when the test fails. */
export async function openPage(path = "/", options: BrowserContextOptions = {}): Promise<Page> {
  // the second as in a phone's shell
  const args = ["--autoplay-policy=no-user-gesture-required", "--allow-file-access-from-files"];
  browser ??= chromium.launch({ executablePath: chromiumPath(), args });
  const context = await (await browser).newContext({
    viewport: { width: 360, height: 720 },
    // few pixels: the software GPU is slow
    deviceScaleFactor: 1,
    hasTouch: true,
    isMobile: true,
    ...options,
  });
  if (!path.endsWith("drawing.html")) await context.addInitScript(drawRarely);
  context.setDefaultTimeout(STEP);
  const page = await context.newPage();
  onTestFinished(async ({ task }) => {
    if (task.result?.state === "fail") {
      mkdirSync("test-results", { recursive: true });
      // a still screen draws twice a second
      await page.evaluate("globalThis.drawsAll = true").catch(() => {});
      await page.waitForTimeout(1000);
      await page.screenshot({ path: `test-results/${task.name.replace(/\W+/g, "-")}.png` }).catch(() => {});
    }
    await context.close();
  });
  await page.goto(new URL(path, inject("address")).href);
  return page;
}

/** Drawing costs a machine without a graphics card most of its time, and a journey only looks at the display tree. */
function drawRarely(): void {
  let pictures = 0;
  const count = () => {
    pictures++;
    requestAnimationFrame(count);
  };
  requestAnimationFrame(count);
  for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext]) {
    for (const name of ["drawElements", "drawElementsInstanced", "drawArrays"] as const) {
      const draw = (prototype as WebGL2RenderingContext)[name] as (...args: unknown[]) => void;
      Object.assign(prototype, {
        [name](this: unknown, ...args: unknown[]) {
          if (pictures % 30 === 0 || "drawsAll" in globalThis) draw.apply(this, args);
        },
      });
    }
  }
}

/** A new player whose name begins like this, at home. */
export async function enter(name: string): Promise<Page> {
  const page = await openPage();
  await logIn(page, `${name}${Date.now()}`);
  await untilScreen(page, "main");
  await refuseOffers(page);
  return page;
}
