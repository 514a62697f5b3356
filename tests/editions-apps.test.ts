/*
 * Builds the Android and iOS apps and plays each through the shared journey in a browser page.
 * Beforehand, beforeAll puts a shell and settings beside each app and spoils some of its packaged
 * files; watchDownloads then shows which of them came from the resource host instead. The calls
 * that the shell has recorded tell what the app has asked of its services. The last test opens the
 * Android app by a file address and expects the same downloads.
 */
import { cpSync, readFileSync, rmSync, truncateSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { Page } from "playwright-core";
import { beforeAll, expect, inject, test } from "vitest";
import { buildApps } from "../tools/editions/build";
import { openFor, spoilt, travel } from "./editions/journey";
import { placeOf } from "./play";
import { client } from "./serve";

const host = client.build.outDir;
const out = join(host, "editions");

/** The built folders, with a stand-in for what a phone's shell adds to them, and with files that don't do any more. */
beforeAll(async () => {
  await buildApps(out, host);
  const page = {
    gameWebServer: { host: `${inject("address")}/`, channel: "500014" },
    gameClientHost: "",
    gameResource: "resource/",
    gameVersion: "10000100001",
    gameSecKey: "",
  };
  for (const app of ["android", "ios"]) {
    const www = join(out, app, "www");
    cpSync("tests/editions/shell.js", join(www, "cordova.js"));
    writeFileSync(join(www, "settings.js"), `Object.assign(globalThis, ${JSON.stringify(page)})`);
    const list = JSON.parse(readFileSync(join(www, "1.0.0/v.json"), "utf8"));
    // The list leads from a file's name to its v, and that is its path below 1.0.0.
    const file = (name: string) => join(www, "1.0.0", list[name].v);
    rmSync(file(spoilt.missing));
    // These stay in their places under their listed names, so that they exist tells nothing about
    // the damage.
    for (const name of spoilt.halfWritten) truncateSync(file(name), 900);
    list[spoilt.changed].v = "0";
    writeFileSync(join(www, "1.0.0/v.json"), JSON.stringify(list));
  }
});

/** Which of the packaged files are fetched from the resource host after all. */
function watchDownloads(game: Page, app: string): () => string[] {
  const fetched = new Set<string>();
  // The pathname leaves out the query, so whatever follows the question mark makes no difference,
  // and a file asked for twice counts once.
  game.on("request", (request) => void fetched.add(new URL(request.url()).pathname));
  const packaged = Object.keys(JSON.parse(readFileSync(join(out, app, "www/1.0.0/v.json"), "utf8")));
  return () => packaged.filter((name) => fetched.has(`/resource/${name}`)).sort();
}

test.each([
  ["android", "com.kestavon.games.tamsk.androidmarlux"],
  ["ios", "com.kestavon.tamsk"],
])("%s: from a cold start into a game that is paid for, loses its connection, and rests", async (app, id) => {
  const account = `oldtraveller${Date.now()}`;
  const { game, loseConnection } = await openFor(account);
  // Has to listen before goto, or the first requests of the start would be missed.
  const downloads = watchDownloads(game, app);
  await game.goto(`${inject("address")}/editions/${app}/www/index.html?package=${id}&account=${account}`);
  const tell = (event: string) => () => game.evaluate((event) => void document.dispatchEvent(new Event(event)), event);
  await travel({ game, loseConnection, hide: tell("pause"), show: tell("resume") });

  expect(downloads()).toEqual(spoilt.all);
  const calls = await game.evaluate(() => (globalThis as unknown as { calls: unknown[][] }).calls);
  const told = calls.filter(([service, action]) => service === "Norvik" && action !== "getPlatformData");
  // Reports stand here by their code, other calls by their action: a report with 1001 becomes
  // 1001, a login stays "login". The two payments are those before and after the lost connection
  // in travel.
  expect(told.map(([, action, code]) => (action === "report" ? code : action))).toEqual([
    "login",
    "listenLogout",
    1001,
    1003,
    "pay",
    "pay",
  ]);
  const reminders = calls.filter(([service]) => service === "reminders").map(([, amount]) => amount);
  // Three calls are expected: zero, some other amount, and zero again.
  expect(reminders).toEqual([0, expect.not.toSatisfy((amount) => amount === 0), 0]);
});

test("an old app, whose page is a file, reads the files beside it", async () => {
  const { game } = await openFor("oldtraveller");
  // a publisher's servers answer pages of every origin, the local ones only their own
  await game.route(`${inject("address")}/**`, async (route) => {
    // A page from a file sends an origin that the local server wouldn't answer. The request goes
    // on without it, and the answer is opened to every origin so that the page may read it.
    const { origin, ...headers } = await route.request().allHeaders();
    const response = await route.fetch({ headers });
    await route.fulfill({ response, headers: { ...response.headers(), "access-control-allow-origin": "*" } });
  });
  const downloads = watchDownloads(game, "android");
  const page = pathToFileURL(join(out, "android/www/index.html"));
  await game.goto(`${page}?package=com.kestavon.games.tamsk.androidmarlux&version=4.2&account=oldtraveller`);
  await placeOf(game, "btnOK");
  expect(downloads()).toEqual(spoilt.all);
  // what is still on its way when the page closes is nobody's fault
  await game.unrouteAll({ behavior: "ignoreErrors" });
});
