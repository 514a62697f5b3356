/*
 * Packages a few small files into a temporary app folder and reads them back through the game's
 * own reader, so that both sides have to agree on file names and encoding. Each test starts with a
 * fresh folder: "host" holds the originals, and packageFiles fills "app". startApp has to run
 * before read, since it writes the package, connects the platform to packagedFile and loads the
 * list. The stubbed fetch notes what is asked of the host, which tells a packaged copy from a
 * fetched one.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, statSync, truncateSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { beforeEach, expect, test, vi } from "vitest";
import { Resources } from "#engine";
import { Config, HttpRequest, HttpRequestItem, Load, Path, platform, setPlatform } from "#framework";
import { packagedFile, readPackagedList } from "../../src/boot/editions/packaged-files";
import { packageFiles, type ResourceIndex } from "./packaged";

/**
 * The order counts: an entry's place becomes its version, so the second one gets c0ffee1, and the
 * last one is left out of the packaged group.
 */
const files = {
  "a/bg.png": { type: "image", content: "picture" },
  "a/灯_ske.json": { type: "json", content: '{"name":"灯"}' },
  "a/rain.plist": { type: "text", content: "<plist/>" },
  "cfg/all.zip": { type: "bin", content: "PK" },
  "icon/recharge.png": { type: "image", content: "coins" },
  "late.json": { type: "json", content: '"later"' },
};
type Name = keyof typeof files;
const names = Object.keys(files) as Name[];

const browser = platform;
let folder: string;
let index: ResourceIndex;
/** Files that came from the resource host. */
let fetched: string[];

/** An app's page, which reads the files beside it. */
class FileRequest {
  status = 0;
  responseType = "";
  response: unknown;
  private path = "";
  onload = () => {};
  onerror = () => {};
  open(_method: string, path: string): void {
    this.path = path.replace("file:///app/", "");
  }
  send() {
    try {
      const bytes = readFileSync(join(folder, "app", this.path));
      // The copy gives a buffer with just this file's bytes; a Buffer's own may be a larger one
      // that it shares.
      this.response = this.responseType === "text" ? bytes.toString() : new Uint8Array(bytes).buffer;
    } catch {
      return this.onerror();
    }
    // Outside the try, so that an error thrown by the handler does not count as a missing file.
    this.onload();
  }
}

beforeEach(() => {
  vi.spyOn(console, "log").mockReturnValue();
  folder = mkdtempSync(join(tmpdir(), "app-"));
  fetched = [];
  for (const [name, { content }] of Object.entries(files)) {
    mkdirSync(join(folder, "host", dirname(name)), { recursive: true });
    writeFileSync(join(folder, "host", name), content);
  }
  const resources = names.map((name, place) => ({ name, url: `${name}?v=c0ffee${place}`, type: files[name].type }));
  index = { groups: [{ name: "start", keys: names.slice(0, -1) }], resources };
  writeFileSync(join(folder, "host/default.res.json"), JSON.stringify(index));
  vi.stubGlobal("XMLHttpRequest", FileRequest);
  vi.stubGlobal("fetch", async (address: string) => {
    const name = address.replace(/\?.*/, "");
    fetched.push(name);
    return new Response(readFileSync(join(folder, "host", name)));
  });
  // Vitest runs this after each test. These settings outlive a test, so a key or a damaged copy
  // would otherwise carry over to the next one.
  return () => {
    Path.secKey = "";
    Config.IsAudit = false;
    setPlatform(browser);
    Resources.clear();
    HttpRequest.damagedCopies.clear();
    rmSync(folder, { recursive: true });
  };
});

/** What the app reads of its own files; nothing where it has none. */
const read = (name: Name) => {
  const entry = index.resources.find((file) => file.name === name) as ConstructorParameters<typeof HttpRequestItem>[0];
  return packagedFile(new HttpRequestItem(entry));
};

async function startApp(key = "", isForReview = false, app: object = {}): Promise<void> {
  Path.secKey = key;
  packageFiles(join(folder, "host"), join(folder, "app"), ["start"], key, isForReview);
  setPlatform({ ...browser, getFile: packagedFile, ...app });
  await readPackagedList();
}

// No key and "NewStrategy" both lead to the folder 1.0.0, while "K7" gets a folder of its own.
test.each(["", "NewStrategy", "K7"])("an app with the key '%s' reads what was packaged for it", async (key) => {
  await startApp(key);
  expect(await read("a/bg.png")).toBe(btoa("picture"));
  expect(await read("a/灯_ske.json")).toBe('{"name":"灯"}');
  expect(await read("a/rain.plist")).toBe("<plist/>");
  expect(Buffer.from((await read("cfg/all.zip")) as ArrayBuffer).toString()).toBe("PK");
  // It is in the index but in no group, so it was never packaged.
  expect(await read("late.json")).toBe(null);
});

test("a build for review has names of its own for some files, before and after the review", async () => {
  vi.stubGlobal("gameWebServer", { isUiNew: true });
  await startApp("K7", true, { osType: "ios" });
  // The package was written once with the names for both states; only the flag changes between the
  // rounds.
  for (const isAudit of [true, false]) {
    Config.IsAudit = isAudit;
    expect(await read("icon/recharge.png")).toBe(btoa("coins"));
    expect(await read("a/bg.png")).toBe(btoa("picture"));
  }
});

test.each([
  ["as it was packaged", () => {}, []],
  [
    "changed since",
    () => {
      // The packaged list was read before this and still says c0ffee1.
      index.resources[1].url = "a/灯_ske.json?v=beef";
    },
    ["a/灯_ske.json"],
  ],
  ["missing", (file: string) => rmSync(file), ["a/灯_ske.json"]],
  ["half-written", (file: string) => truncateSync(file, statSync(file).size / 2), ["a/灯_ske.json"]],
  ["empty", (file: string) => truncateSync(file), ["a/灯_ske.json"]],
])("a packaged file that is %s comes from where it is sound", async (_, spoil, expected) => {
  await startApp("", false, { appFolder: "file:///app/" });
  spoil(join(folder, "app/1.0.0/c0ffee1"));
  Resources.index.read(index as Parameters<typeof Resources.index.read>[0]);
  await new Promise((resolve) => Load.Ins().load("a/灯_ske.json", resolve));
  expect(Load.Ins().getRes("a/灯_ske.json")).toEqual({ name: "灯" });
  expect(fetched).toEqual(expected);
});
