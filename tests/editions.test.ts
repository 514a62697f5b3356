/*
 * Builds all editions in development mode and plays the same short story in each: start, payment,
 * lost connection, a rest in the background, and a second payment. The table editions says how
 * each one is opened, hidden and shown, and the test runs once for each of its keys. The apps are
 * driven directly as pages; the mini-game runs in a worker, which insideRuntime makes look like a
 * page to the shared helpers.
 */
import { cpSync, renameSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { beforeAll, expect, inject, test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import { buildEditions } from "../tools/editions/build";
import { openPage } from "./browser";
import { takeRewards, tap } from "./play";
import { client } from "./serve";

declare const Game: typeof GameHub;

const host = client.build.outDir;
const out = join(host, "editions");

/** The built folders, with stand-ins for what a phone's shell, runtime and publisher add to them. */
beforeAll(async () => {
  await buildEditions(out, host, "development");
  const home = `${inject("address")}/`;
  const page = {
    gameWebServer: { host: home, channel: "500014" },
    gameClientHost: "",
    gameResource: "resource/",
    gameVersion: "10000100001",
    gameSecKey: "",
  };
  for (const app of ["android", "ios"]) {
    cpSync("tests/editions/shell.js", join(out, app, "www/cordova.js"));
    // JSON is a valid expression in a script, so the file sets these names on the global object as
    // soon as it is loaded.
    writeFileSync(join(out, app, "www/settings.js"), `Object.assign(globalThis, ${JSON.stringify(page)})`);
  }
  const mini = join(out, "mini-game");
  cpSync("tests/editions", mini, { recursive: true });
  // The address used below ends in the folder, so the page has to be its index.
  renameSync(join(mini, "mini-game.html"), join(mini, "index.html"));
  const settings = { gameVersion: "10000100001", gameSettings: { webServer: home, account: `traveller${Date.now()}` } };
  writeFileSync(join(mini, "settings.js"), `Object.assign(GameGlobal, ${JSON.stringify(settings)})`);
});

/** The mini-game's worker, looked at and tapped like a page. */
async function insideRuntime(page: Page): Promise<Page> {
  // The worker may have begun before anyone listens, so those already there are asked first.
  const worker = page.workers()[0] ?? (await page.waitForEvent("worker"));
  // Workers have no such method, so this one asks again and again until the answer is truthy, and
  // hands out that last answer as jsonValue.
  const waitForFunction = async (look: any, argument?: unknown) => {
    let seen: unknown;
    const see = async () => {
      seen = await worker.evaluate(look, argument);
      return seen;
    };
    await expect.poll(see, { timeout: 30_000 }).toBeTruthy();
    return { jsonValue: async () => seen };
  };
  // how wide its screen is on the page
  await worker.evaluate((width) => Object.assign(globalThis, { innerWidth: width }), page.viewportSize()?.width);
  const evaluate = worker.evaluate.bind(worker);
  const waitForTimeout = page.waitForTimeout.bind(page);
  return { touchscreen: page.touchscreen, evaluate, waitForFunction, waitForTimeout } as unknown as Page;
}

/**
 * The address is put together only when start is called, so the account carries the time of that
 * moment.
 */
const app = (name: string, id: string) => ({
  start: () => openPage(`/editions/${name}/www/index.html?package=${id}&account=traveller${Date.now()}`),
  hide: (page: Page) => page.evaluate(() => void document.dispatchEvent(new Event("pause"))),
  show: (page: Page) => page.evaluate(() => void document.dispatchEvent(new Event("resume"))),
});

/**
 * The inner name is an argument that evaluate carries into the page; the outer one can't be
 * reached from there.
 */
const hook = (name: string) => (page: Page) =>
  page.evaluate((name) => void (window as any).ask("hook", { name, event: {} }), name);

const editions = {
  android: app("android", "com.kestavon.games.tamsk.androidmarlux"),
  ios: app("ios", "com.kestavon.tamsk"),
  "mini-game": { start: () => openPage("/editions/mini-game/?rarely=1"), hide: hook("Hide"), show: hook("Show") },
};

test.each(Object.keys(editions) as (keyof typeof editions)[])(
  "%s: from a cold start into a game that is paid for, loses its connection, and rests in the background",
  async (name) => {
    const { start, hide, show } = editions[name];
    const page = await start();
    // For the mini-game these are two: taps and looks go to game, while the phone's doings, such
    // as hiding or cutting the connection, go to page. For the apps both are the same.
    const game = name === "mini-game" ? await insideRuntime(page) : page;
    await tap(game, "btnOK");
    await tap(game, "startBtn");
    await tap(game, "充值");
    await tap(game, "money");
    await takeRewards(game);

    await page.evaluate(() => (window as any).loseConnection());
    await game.waitForFunction(() => Game.SocketC.Connected);
    await hide(page);
    await game.waitForFunction(() => !Game.Config.isMaxScene);
    await show(page);
    // Both are needed: the game stands in its main scene again, and its socket is connected.
    await game.waitForFunction(() => Game.Config.isMaxScene && Game.SocketC.Connected);
    await tap(game, "money");
    await takeRewards(game);
  },
);
