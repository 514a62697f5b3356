import type { Page } from "playwright-core";
import type { Game as GameHub } from "../src/runtime";
import { logIn, untilScreen } from "../tests/play";
import { withBuiltClient } from "./built-client";
import { cpuTimeOf } from "./cpu-time";
import type { BenchContext } from "./run";

declare const Game: typeof GameHub;

const ROUNDS = 9;
const FRAMES = 30;
/** How much slower a phone is than this machine. */
const PHONE = 4;

/** Runs `measure` on the home screen of the built client, on a phone-sized page. */
export const onPhone = <T>({ openPage }: BenchContext, measure: (tab: Page) => Promise<T>): Promise<T> =>
  // development builds take a typed name at the login
  withBuiltClient("development", async (address) => {
    const browser = (await openPage("about:blank")).context().browser();
    const phone = await browser?.newContext({ viewport: { width: 360, height: 720 }, hasTouch: true });
    if (!phone) throw new Error("The browser is gone.");
    // tsx marks named functions with it, also within those that run in the page
    await phone.addInitScript("globalThis.__name = (marked) => marked");
    await phone.addInitScript(drawNothing);
    const tab = await phone.newPage();
    tab.setDefaultTimeout(120_000);
    await tab.goto(address);
    await logIn(tab, "oldbench");
    await untilScreen(tab, "main");
    // players don't pay for what developers see
    await tab.evaluate(() => Object.assign(Game.Config, { IsDebug: false }));
    const result = await measure(tab);
    await phone.close();
    return result;
  });

/**
 * The script of a frame on a phone whose processor is four times slower than this one, in ms. Frames follow each other at
 * once: between slow ones others on the machine would empty the caches.
 */
export async function scriptOfFrame(tab: Page): Promise<number> {
  const cpuTime = await cpuTimeOf(tab);
  const rounds: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    rounds.push((await cpuTime(() => tab.evaluate(playFrames, FRAMES))) / FRAMES);
  }
  return PHONE * rounds.sort((a, b) => a - b)[Math.floor(ROUNDS / 2)];
}

/** Runs in the page. A sixtieth of a second passes from frame to frame, and afterwards its clock goes on from there. */
async function playFrames(count: number): Promise<void> {
  const request = window.requestAnimationFrame;
  const clock = performance.now.bind(performance);
  let works: FrameRequestCallback[] = [];
  let time = clock();
  performance.now = () => time;
  window.requestAnimationFrame = (work) => works.push(work);
  // the frame that was asked for before
  await new Promise((resolve) => request(resolve));
  for (let frame = 0; frame < count; frame++) {
    time += 1000 / 60;
    const now = works;
    works = [];
    for (const work of now) work(time);
  }
  const ahead = time - clock();
  performance.now = () => clock() + ahead;
  window.requestAnimationFrame = request;
  for (const work of works) request(work);
}

/** Runs in the page: without a graphics card, drawing takes the processor from everybody. */
export function drawNothing(): void {
  for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext]) {
    for (const name of ["drawElements", "drawElementsInstanced", "drawArrays"])
      Object.assign(prototype, { [name]() {} });
  }
}
