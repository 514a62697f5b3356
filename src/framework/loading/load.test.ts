/*
 * Runs the loader against a stubbed fetch and fake timers, so that retries and the order of
 * downloads can be followed to the millisecond. Each test fills the index and the pretend server,
 * starts loads, moves the clock on and compares the requests, the bus events and the stored
 * results. The loader, the store and the download queue are shared by the tests, so a load should
 * be finished before its test ends.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { BitmapLabel, Resources, type ResourceType, registerClass, SpriteSheet, setAssetAdapter } from "#engine";
import { Controller } from "../core/controller";
import type { Notification } from "../core/notification";
import { type Platform, platform, setPlatform } from "../util/platform";
import { AssetAdapter } from "./asset-adapter";
import { FileLostEvent, outage } from "./http-request";
import type { HttpRequestItem } from "./http-request-item";
import { getExtension, Ins, LoadManager } from "./load";

/**
 * The platform found at import: the base for a test's own edition, and put back after each test.
 */
const browser = platform;
const requests: string[] = [];
const reports: unknown[] = [];
/** What the server holds, and how often it fails before it gives a file. */
let files: Record<string, string>;
/**
 * Counts down by name: a file set to 2 answers 404 twice before it is given.
 */
let failures: Record<string, number>;
const report = (event: Notification) => reports.push(event.Body);

function index(resources: Record<string, ResourceType>, groups: Record<string, string[]> = {}) {
  Resources.index.read(
    {
      groups: Object.entries(groups).map(([name, keys]) => ({ name, keys })),
      resources: Object.entries(resources).map(([name, type]) => ({ name, type, url: `${name}?v=7` })),
    },
    "res/",
  );
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, "log").mockImplementation(() => {});
  vi.spyOn(console, "error").mockImplementation(() => {});
  requests.length = reports.length = 0;
  files = {};
  failures = {};
  vi.stubGlobal("fetch", async (address: string) => {
    // Reduces "res/a?v=7" to "a", the name that the tests use.
    const name = address.replace("res/", "").split("?")[0];
    requests.push(name);
    await new Promise((resolve) => setTimeout(resolve, 10));
    // The lookup below uses "in" because an empty text is a file too.
    if (failures[name]) failures[name]--;
    else if (name in files) return new Response(files[name]);
    return new Response("", { status: 404 });
  });
  Controller.Add(LoadManager.EventItemLoadComplete, report);
  Controller.Add(FileLostEvent, report);
});

afterEach(() => {
  Controller.Remove(LoadManager.EventItemLoadComplete, report);
  Controller.Remove(FileLostEvent, report);
  setPlatform(browser);
  Resources.clear();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test("groups are fetched from the last-named on; what isn't known is left out", () => {
  index({ a: "text", b: "text", c: "text" }, { first: ["a", "b"], second: ["c"] });
  // Names are walked backwards, so the second group leads, while the members within a group keep
  // their order.
  expect(Ins().getLoadList(["first", "", "skin.exml", "nowhere", "second"])).toEqual(["c?v=7", "a?v=7", "b?v=7"]);
  Resources.store("a", "loaded");
  // The loaded file is dropped where it is named itself, yet comes back as a member of the group,
  // which still lacks b.
  expect(Ins().getLoadList(["a", "first"])).toEqual(["a?v=7", "b?v=7"]);
});

test("a group with a member missing counts whole, but a picture that is there isn't fetched again", async () => {
  index({ "a.png": "image", b: "text" }, { panel: ["a.png", "b"] });
  files = { "a.png": "pixels", b: "text" };
  Ins().load("a.png", () => {});
  await vi.advanceTimersByTimeAsync(50);
  const picture = Ins().getRes("a.png");
  // Both members count as files on their way, though the picture is then answered from the store
  // without a request.
  expect(Ins().load("panel", () => {})).toBe(2);
  await vi.advanceTimersByTimeAsync(50);
  expect(requests).toEqual(["a.png", "b"]);
  expect(reports.at(-1)).toEqual([2, 2]);
  expect(Ins().getRes("a.png")).toBe(picture);
});

test("at most four downloads run, and a file asked for twice comes once, last asker first", async () => {
  const names = ["1", "2", "3", "4", "5"];
  index(Object.fromEntries(names.map((name) => [name, "text"])));
  files = Object.fromEntries(names.map((name) => [name, `text ${name}`]));
  const calls: string[] = [];
  expect(Ins().load(names, () => calls.push("list"))).toBe(5);
  Ins().load<string>("5", (data) => calls.push(data));
  await vi.advanceTimersByTimeAsync(5);
  // After 5 ms no answer is in, as each takes 10, so just the first four of the reversed list have
  // been asked for: 5, 4, 3, 2.
  expect(requests).toEqual(names.slice(1).reverse());
  await vi.advanceTimersByTimeAsync(50);
  expect(requests).toEqual(names.toReversed());
  // The single asker joined the download of "5" second and is told first; the list is done only
  // when "1" has come.
  expect(calls).toEqual(["text 5", "list"]);
  expect(Ins().getRes("1")).toBe("text 1");
});

test("a picture that can't be had lowers the total; the rest goes on", async () => {
  index({ "a.txt": "text", "b.txt": "text", "gone.png": "image" });
  files = { "a.txt": "a", "b.txt": "b" };
  failures = { "a.txt": 1, "b.txt": 2 };
  const done = vi.fn();
  Ins().load(["a.txt", "b.txt", "gone.png"], done);
  // Four tries of 10 ms with pauses of 300, 1000 and 2000 ms end at 3340 ms: not yet over here,
  // over after the next step.
  await vi.advanceTimersByTimeAsync(3000);
  expect(done).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(500);
  expect(requests.filter((name) => name === "gone.png")).toHaveLength(4);
  // The first number leaves out the failed file and the second drops by one, so the last report
  // still reads as complete.
  expect(reports).toEqual([
    [1, 3],
    [2, 3],
    [2, 2],
  ]);
  expect(done).toHaveBeenCalledWith(null);
});

test("nothing is lost while the server is out of reach", async () => {
  index({ "a.json": "json" });
  files["a.json"] = "{}";
  // More failures than the four tries that a load normally gets. During an outage the count stays
  // at 0 and each pause is 2000 ms, so the file arrives after 6 × 2010 + 10 = 12070 ms.
  failures["a.json"] = 6;
  vi.spyOn(outage, "isOn").mockReturnValue(true);
  const done = vi.fn();
  Ins().load("a.json", done);
  await vi.advanceTimersByTimeAsync(13_000);
  expect(reports).toEqual([[1, 1]]);
  expect(done).toHaveBeenCalledOnce();
});

test.each([
  ["is missing", undefined],
  ["can't be read", "{ broken"],
])("a table that %s is reported as lost, and nobody is told that it is there", async (_, content) => {
  index({ "a.json": "json" });
  if (content) files["a.json"] = content;
  const done = vi.fn();
  Ins().load("a.json", done);
  await vi.advanceTimersByTimeAsync(4000);
  // The lone name is the body of FileLostEvent. Unreadable JSON is retried like a failed download,
  // and a lost table skips the waiting callbacks, so no progress report is sent either.
  expect(reports).toEqual(["a.json"]);
  expect(done).not.toHaveBeenCalled();
});

test("a sheet waits for its picture and cuts it into frames", async () => {
  index({ "ui/a_sheet.json": "sheet", "ui/a_sheet.png": "image" });
  const frames = { star: { x: 1, y: 2, w: 30, h: 40, scale9grid: "5,6,7,8" }, plain: { x: 0, y: 0, w: 1, h: 1 } };
  files = { "ui/a_sheet.json": JSON.stringify({ frames }), "ui/a_sheet.png": "pixels" };
  await new Promise((resolve) => {
    Ins().load("ui/a_sheet.json", resolve);
    // Not awaited: the promise around it settles through the load's own callback, which comes
    // after both the sheet and its picture.
    vi.advanceTimersByTimeAsync(50);
  });
  expect(Ins().getRes("ui/a_sheet.json")).toBeInstanceOf(SpriteSheet);
  expect(Ins().getRes("ui/a_sheet.json#star")).toMatchObject({ width: 30, height: 40, defaultBorders: { left: 5 } });
  expect(Ins().getRes("ui/a_sheet.json#plain").defaultBorders).toBeUndefined();
});

test("an edition's copy saves the download, and a broken one is fetched anew", async () => {
  index({ "dir/a_b.json": "json", "c.json": "json" });
  files = { "c.json": '"from the network"' };
  const saved: string[] = [];
  // Keyed by file name without the folder, as fileName holds it.
  const copies: Record<string, string> = { "a_b.json": '"a copy"', "c.json": "{ broken" };
  setPlatform({
    ...browser,
    getFile: async (item: HttpRequestItem) => copies[item.fileName],
    saveFile: (item: HttpRequestItem) => saved.push(item.cacheFileName),
  } satisfies Platform);
  Ins().load(["dir/a_b.json", "c.json"], () => {});
  await vi.advanceTimersByTimeAsync(1000);
  expect([Ins().getRes("dir/a_b.json"), Ins().getRes("c.json")]).toEqual(["a copy", "from the network"]);
  // The damaged copy fails at parsing, its name is noted, and the retry after 300 ms goes to the
  // network. That note lasts beyond this test, so copies of "c.json" are ignored from here on.
  expect(requests).toEqual(["c.json"]);
  expect(saved).toEqual(["c_7.json"]);
});

test("a short text stands in the index and needs no download", async () => {
  Resources.index.add({ name: "a.json", url: "a.json", type: "json", content: '"here"' });
  Ins().load("a.json", () => {});
  await vi.advanceTimersByTimeAsync(50);
  expect([Ins().getRes("a.json"), requests]).toEqual(["here", []]);
});

test("the spinner stays until the last load has ended, even if a callback fails", async () => {
  const spinner = { playLoading: vi.fn(), stopLoading: vi.fn() };
  registerClass(
    "game.ui.loading.Loading",
    class {
      playLoading = spinner.playLoading;
      stopLoading = spinner.stopLoading;
    },
  );
  // A manager of its own, because the shared one keeps its spinner and its count of open loads
  // between tests.
  const loader = new LoadManager();
  index({ quick: "text", slow: "text" });
  files = { quick: "", slow: "" };
  failures = { slow: 1 };
  loader.load("quick", () => {
    throw new Error("a panel's own fault");
  });
  loader.load("slow", () => {}, null, false);
  await vi.advanceTimersByTimeAsync(100);
  // The quick load has ended in an error, but the slow one still counts as open, although it
  // didn't ask for the spinner itself.
  expect([spinner.playLoading.mock.calls.length, spinner.stopLoading.mock.calls.length]).toEqual([1, 0]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(spinner.stopLoading).toHaveBeenCalledOnce();
});

test("pictures for the display: loaded, to be loaded, unknown, and part of a missing sheet", async () => {
  index({ "a.png": "image" });
  Resources.index.add({ name: "s.json", url: "s.json", type: "sheet", subkeys: ["star"] });
  files = { "a.png": "pixels" };
  const answers: [string, unknown][] = [];
  const ask = (source: string) => new AssetAdapter().getAsset(source, (data, name) => answers.push([name, data]));
  for (const source of ["a.png", "unknown.png", "s.json#star"]) ask(source);
  // An unknown name gives an empty load list, which is answered at once. The sheet's frame is
  // known to the index but can't be fetched by itself, so it is logged and never answered.
  expect(answers).toEqual([["unknown.png", []]]);
  await vi.advanceTimersByTimeAsync(50);
  ask("a.png");
  const texture = Ins().getRes("a.png");
  expect(texture.width).toBeGreaterThan(0);
  // One answer comes from the download, the other directly from the store.
  expect(answers.slice(1)).toEqual([
    ["a.png", texture],
    ["a.png", texture],
  ]);
});

test("the first label that asks for a font gets it", async () => {
  index({ "digits.fnt": "font", "digits.png": "image" });
  files = { "digits.fnt": '{"frames":{"1":{"x":0,"y":0,"w":8,"h":9}}}', "digits.png": "pixels" };
  setAssetAdapter(new AssetAdapter());
  // The load's callback carries the raw text of the font; the adapter answers with the finished
  // font from the store instead.
  const label = Object.assign(new BitmapLabel(), { font: "digits.fnt", text: "11" });
  await vi.advanceTimersByTimeAsync(50);
  setAssetAdapter(null);
  // Two digits, each 8 wide.
  expect(label.textWidth).toBe(16);
});

test.each([
  ["assets/frames/itemFrame_sheet.png?v=a.json", "image", "png"],
  ["a.json.png", "image", "png"],
  ["audio/main.mp3", "bin", "mp3"],
  ["what.ever", "bin", "ever"],
])("%s is of type %s", (url, type, extension) => {
  // The query is cut off first, then the earliest table entry found in the path wins: ".png"
  // stands before ".json", so "a.json.png" is an image. An unlisted ending falls back to "bin".
  expect(getExtension(url)).toEqual({ type, extension });
});
