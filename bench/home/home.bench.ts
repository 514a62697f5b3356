import { tap, untilScreen } from "../../tests/play";
import { withBuiltClient } from "../built-client";
import type { Bench } from "../run";

const FRAMES = 240;

/** Script time of a frame on the home screen of the built client, with the spirit awake and all the street in motion. */
const bench: Bench = ({ openPage }) =>
  // development builds take a typed name at the login
  withBuiltClient("development", async (address) => {
    const browser = (await openPage("about:blank")).context().browser();
    const phone = await browser?.newContext({ viewport: { width: 360, height: 720 }, hasTouch: true });
    if (!phone) throw new Error("The browser is gone.");
    const tab = await phone.newPage();
    await tab.goto(address);
    await untilScreen(tab, "login");
    await tap(tab, "logininput");
    await tab.keyboard.type("bench");
    await tap(tab, "loginbtn");
    await tap(tab, "wolf");
    await tab.waitForTimeout(4000);
    const frames = await tab.evaluate(measureFrames, FRAMES);
    await phone.close();
    // what the machine did meanwhile is not the game's time
    const typical = frames.sort((a, b) => a - b)[FRAMES / 2];
    return [{ name: "home screen: script of a frame", value: typical, limit: 4 }];
  });

export default bench;

/** Runs in the page: how long all the work of each frame takes. */
function measureFrames(count: number): Promise<number[]> {
  const request = window.requestAnimationFrame;
  const frames = new Map<number, number>();
  return new Promise((resolve) => {
    window.requestAnimationFrame = (work) =>
      request((now) => {
        const start = performance.now();
        work(now);
        if (frames.size === count && !frames.has(now)) resolve([...frames.values()]);
        frames.set(now, (frames.get(now) ?? 0) + performance.now() - start);
      });
  });
}
