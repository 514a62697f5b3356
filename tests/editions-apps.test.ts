import { cpSync, readFileSync, rmSync, truncateSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { beforeAll, expect, inject, test } from "vitest";
import { buildApps } from "../tools/editions/build";
import { openWithConnection, spoilt, travel } from "./editions/journey";
import { client } from "./serve";

const host = client.build.outDir;
const out = join(host, "editions");

/** The built folders, with a stand-in for what a phone's shell adds to them, and with files that don't do any more. */
beforeAll(async () => {
  await buildApps(out, host, "development");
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
    const file = (name: string) => join(www, "1.0.0", list[name].v);
    rmSync(file(spoilt.missing));
    for (const name of spoilt.halfWritten) truncateSync(file(name), 900);
    list[spoilt.changed].v = "0";
    writeFileSync(join(www, "1.0.0/v.json"), JSON.stringify(list));
  }
});

test.each([
  ["android", "com.kestavon.games.tamsk.androidmarlux"],
  ["ios", "com.kestavon.tamsk"],
])("%s: from a cold start into a game that is paid for, loses its connection, and rests", async (app, id) => {
  const www = `${inject("address")}/editions/${app}/www`;
  const { game, loseConnection } = await openWithConnection("about:blank");
  const fetched = new Set<string>();
  game.on("request", (request) => void fetched.add(new URL(request.url()).pathname));
  await game.goto(`${www}/index.html?package=${id}&account=traveller${Date.now()}`);
  const tell = (event: string) => () => game.evaluate((event) => void document.dispatchEvent(new Event(event)), event);
  await travel({ game, loseConnection, hide: tell("pause"), show: tell("resume") });

  const packaged = Object.keys(JSON.parse(readFileSync(join(out, app, "www/1.0.0/v.json"), "utf8")));
  const anew = packaged.filter((name) => fetched.has(`/resource/${name}`));
  expect(anew.sort()).toEqual(spoilt.all);
});
