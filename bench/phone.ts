import type { Page } from "playwright-core";
import { logIn, untilScreen } from "../tests/play";
import { withBuiltClient } from "./built-client";
import type { BenchContext } from "./run";

const FRAMES = 240;

/** Runs `measure` on the home screen of the built client, on a phone-sized page. */
export const onPhone = <T>({ openPage }: BenchContext, measure: (tab: Page) => Promise<T>): Promise<T> =>
  // development builds take a typed name at the login
  withBuiltClient("development", async (address) => {
    const browser = (await openPage("about:blank")).context().browser();
    const phone = await browser?.newContext({ viewport: { width: 360, height: 720 }, hasTouch: true });
    if (!phone) throw new Error("The browser is gone.");
    const tab = await phone.newPage();
    await tab.goto(address);
    await logIn(tab, "bench");
    await untilScreen(tab, "main");
    const result = await measure(tab);
    await phone.close();
    return result;
  });

/** How long all the work of a typical frame takes: what the machine did meanwhile is not the game's time. */
export async function scriptOfFrame(tab: Page): Promise<number> {
  const frames = await tab.evaluate(measureFrames, FRAMES);
  return frames.sort((a, b) => a - b)[FRAMES / 2];
}

/** Runs in the page. Its time goes on by a sixtieth of a second with each frame, however slow the machine draws. */
function measureFrames(count: number): Promise<number[]> {
  const request = window.requestAnimationFrame;
  const clock = performance.now.bind(performance);
  const frames = new Map<number, number>();
  let time = clock();
  performance.now = () => time;
  return new Promise((resolve) => {
    window.requestAnimationFrame = (work) =>
      request((now) => {
        if (!frames.has(now)) time += 1000 / 60;
        const start = clock();
        work(now);
        if (frames.size === count && !frames.has(now)) resolve([...frames.values()]);
        frames.set(now, (frames.get(now) ?? 0) + clock() - start);
      });
  });
}
