import type { Page } from "playwright-core";
import { logIn, untilScreen } from "../tests/play";
import { withBuiltClient } from "./built-client";
import { cpuTimeOf } from "./cpu-time";
import type { BenchContext } from "./run";

const FRAMES = 240;

/** Runs `measure` on the home screen of the built client, on a phone-sized page. */
export const onPhone = <T>({ openPage }: BenchContext, measure: (tab: Page) => Promise<T>): Promise<T> =>
  // development builds take a typed name at the login
  withBuiltClient("development", async (address) => {
    const browser = (await openPage("about:blank")).context().browser();
    const phone = await browser?.newContext({ viewport: { width: 360, height: 720 }, hasTouch: true });
    if (!phone) throw new Error("The browser is gone.");
    // tsx marks named functions with it, also within those that run in the page
    await phone.addInitScript("globalThis.__name = (marked) => marked");
    const tab = await phone.newPage();
    tab.setDefaultTimeout(120_000);
    await tab.goto(address);
    await logIn(tab, "bench");
    await untilScreen(tab, "main");
    const result = await measure(tab);
    await phone.close();
    return result;
  });

/** What the main thread has to do for a frame. */
export async function workOfFrame(tab: Page): Promise<number> {
  const cpuTime = await cpuTimeOf(tab);
  return (await cpuTime(() => tab.evaluate(playFrames, FRAMES))) / FRAMES;
}

/** Runs in the page. Its time goes on by a sixtieth of a second with each frame, however slow the machine draws. */
function playFrames(count: number): Promise<void> {
  const request = window.requestAnimationFrame;
  const frames = new Set<number>();
  let time = performance.now();
  performance.now = () => time;
  return new Promise((resolve) => {
    window.requestAnimationFrame = (work) =>
      request((now) => {
        if (!frames.has(now)) time += 1000 / 60;
        frames.add(now);
        work(now);
        if (frames.size === count) resolve();
      });
  });
}
