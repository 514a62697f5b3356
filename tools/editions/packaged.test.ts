import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { ResourceEntry } from "#engine";
import { HttpRequestItem, Path } from "#framework";
import { packagedFile, readPackagedList } from "../../src/boot/editions/packaged-files";
import { packageFiles } from "./packaged";

const files = {
  "a/bg.png": { type: "image", content: "picture" },
  "a/灯_ske.json": { type: "json", content: '{"name":"灯"}' },
  "a/rain.plist": { type: "text", content: "<plist/>" },
  "cfg/all.zip": { type: "bin", content: "PK" },
  "a/late.png": { type: "image", content: "later" },
} as const;
const entry = (name: keyof typeof files, v = "c0ffee") =>
  ({ name, url: `${name}?v=${v}${Object.keys(files).indexOf(name)}`, type: files[name].type }) as ResourceEntry;

let folder: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "app-"));
  const resources = Object.keys(files).map((name) => entry(name as keyof typeof files));
  const keys = Object.keys(files).slice(0, -1);
  for (const [name, { content }] of Object.entries(files)) {
    mkdirSync(join(folder, "resource", name, ".."), { recursive: true });
    writeFileSync(join(folder, "resource", name), content);
  }
  const index = { groups: [{ name: "start", keys }], resources };
  writeFileSync(join(folder, "resource/default.res.json"), JSON.stringify(index));
  vi.stubGlobal("fetch", async (path: string) => new Response(readFileSync(join(folder, "www", path))));
});

afterEach(() => {
  Path.secKey = "";
  rmSync(folder, { recursive: true });
});

test.each(["", "NewStrategy", "K7"])("an app with the key '%s' reads what was packaged for it", async (key) => {
  Path.secKey = key;
  packageFiles(join(folder, "resource"), join(folder, "www"), ["start"], key);
  await readPackagedList();
  const read = (file: ResourceEntry) => packagedFile(new HttpRequestItem(file));
  expect(await read(entry("a/bg.png"))).toBe(btoa("picture"));
  expect(await read(entry("a/灯_ske.json"))).toBe('{"name":"灯"}');
  expect(await read(entry("a/rain.plist"))).toBe("<plist/>");
  expect(Buffer.from((await read(entry("cfg/all.zip"))) as ArrayBuffer).toString()).toBe("PK");
  // changed since, or not brought along: these are fetched
  expect(await read(entry("a/bg.png", "beef"))).toBe(null);
  expect(await read(entry("a/late.png"))).toBe(null);
});
