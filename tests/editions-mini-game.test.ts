/*
 * Builds the mini-game and plays it in a worker that stands for a messaging app's runtime, while
 * the page around it plays the phone. insideRuntime dresses the worker up as a page, so that the
 * shared journey can drive it: looks go to the worker, taps to the page. Afterwards the files that
 * the phone has kept are spoilt and the game starts again, to see which of them it downloads anew.
 */
import { cpSync, renameSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Page, Worker } from "playwright-core";
import { beforeAll, expect, inject, test } from "vitest";
import { buildMiniGame } from "../tools/editions/build";
import { openFor, spoilt, travel } from "./editions/journey";
import { placeOf } from "./play";
import { client } from "./serve";

const out = join(client.build.outDir, "editions");
const account = `oldtraveller${Date.now()}`;
/** A tablet's screen, and the upright part of it in which the game stands. */
const viewport = { width: 540, height: 720 };
/**
 * 405 by 720 is 9 to 16, and (540 - 405) / 2 = 67.5 stays free on either side.
 */
const frame = { left: 67.5, width: 405 };

/** The phone around the stand-in for the runtime: tests/editions/phone.js. */
declare const phone: {
  ask(type: string, message?: object): void;
  start(): void;
  /**
   * Missing until the runtime has answered ask("calls"), which is what the tests wait for.
   */
  calls?: [name: string, ...args: { url: string }[]][];
  kept: { files: Map<string, Uint8Array> };
};

/** The built folder, with stand-ins for what runtime and publisher add to it. */
beforeAll(async () => {
  await buildMiniGame(out);
  const folder = join(out, "mini-game");
  cpSync("tests/editions", folder, { recursive: true });
  renameSync(join(folder, "mini-game.html"), join(folder, "index.html"));
  const gameSettings = { webServer: `${inject("address")}/`, account };
  const settings = { gameVersion: "10000100001", gameSettings };
  writeFileSync(join(folder, "settings.js"), `Object.assign(GameGlobal, ${JSON.stringify(settings)})`);
});

/** The mini-game's worker, looked at and tapped like a page. */
async function insideRuntime(page: Page, worker: Worker): Promise<Page> {
  const evaluate = worker.evaluate.bind(worker);
  const waitForFunction = async (look: (value: unknown) => unknown, value: unknown) => {
    let seen: unknown;
    // Keeps what it saw last, so that jsonValue gives the very value that ended the wait and not a
    // later one.
    const see = async () => {
      seen = await evaluate(look, value);
      return seen;
    };
    await expect.poll(see).toBeTruthy();
    return { jsonValue: async () => seen };
  };
  await evaluate((innerWidth) => Object.assign(globalThis, { innerWidth }), frame.width);
  // The game counts from the edge of its frame: its 100 is 167.5 on the page.
  const tap = (x: number, y: number) => page.touchscreen.tap(x + frame.left, y);
  const waitForTimeout = page.waitForTimeout.bind(page);
  return { evaluate, waitForFunction, waitForTimeout, touchscreen: { tap } } as unknown as Page;
}

test("mini-game: from a cold start into a game that is paid for, loses its connection, and rests", async () => {
  const { game: page } = await openFor(account, { viewport });
  await page.goto(`${inject("address")}/editions/mini-game/?rarely=1`);
  const hook = (name: string) => () => page.evaluate((name) => phone.ask("hook", { name, event: {} }), name);
  const game = await insideRuntime(page, page.workers()[0] ?? (await page.waitForEvent("worker")));
  await travel({
    game,
    loseConnection: () => page.evaluate(() => phone.ask("loseConnection")),
    hide: hook("Hide"),
    show: hook("Show"),
  });

  const asked = await game.evaluate(() => (globalThis as unknown as { sdkCalls: string[] }).sdkCalls);
  expect(asked).toEqual(["xcx", "server", "entergame", "pay", "pay"]);

  // the next start finds what this one has kept, as far as it does
  await page.evaluate(() => phone.ask("calls"));
  await page.waitForFunction(() => phone.calls);
  // Not awaited here, because the new worker may appear before evaluate returns. Promise.all below
  // listens for it in the same turn.
  const startAnew = page.evaluate(({ changed, missing, halfWritten }) => {
    const { files } = phone.kept;
    const take = (name: string) => {
      const [stem, ending] = name.replace(/.*\//, "").split(".");
      // For assets/db/loading_tex.png this fits a kept loading_tex_ab12.png: the version stands
      // between the last underscore and the ending.
      const isIt = new RegExp(`^${stem}_[^_]+\\.${ending}$`);
      const file = [...files.keys()].find((kept) => isIt.test(kept)) as string;
      const content = files.get(file) as Uint8Array;
      files.delete(file);
      return { file, content };
    };
    take(missing);
    // Puts an empty file back under version 0, as bigpic4_0.jpg.
    files.set(take(changed).file.replace(/_[^_]+\./, "_0."), new Uint8Array());
    for (const { file, content } of halfWritten.map(take)) files.set(file, content.slice(0, 900));
    // Otherwise the wait below would be content with the calls of the first start.
    phone.calls = undefined;
    phone.start();
  }, spoilt);
  const [worker] = await Promise.all([page.waitForEvent("worker"), startAnew]);
  await placeOf(await insideRuntime(page, worker), "btnOK");
  await page.evaluate(() => phone.ask("calls"));
  await page.waitForFunction(() => phone.calls);
  // no name is asked for that a runtime hasn't got
  expect(await page.evaluate(() => phone.calls?.filter(([name]) => name.startsWith("?")))).toEqual([]);
  const requests = await page.evaluate(() =>
    phone.calls?.flatMap(([name, options]) => (name === "request" ? options.url : [])),
  );
  // A url with /resource/language.json?v=1 gives language.json; urls of another form drop out.
  const fetched = requests?.flatMap((url) => /\/resource\/(.*)\?/.exec(url)?.[1] ?? []);
  expect(fetched?.filter((name) => !/^default\./.test(name)).sort()).toEqual(spoilt.all);
});
