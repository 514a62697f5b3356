/*
 * Runs the launcher against a page, a shell and a network made of plain objects, with fake timers.
 * A test first changes replies or packaged, then calls launch, which imports the launcher afresh
 * and fires deviceready. What happened is read from asked, scripts and the elements in page.
 */
import { beforeEach, expect, test, vi } from "vitest";

/**
 * An address with this reply gets a promise that never settles, while one without a reply fails at
 * once.
 */
const SILENCE = "";

/** The app's page and shell, as far as the launcher asks for them. */
let page: Record<string, { hidden?: boolean; textContent?: string; remove?(): void; onclick?(): void }>;
let events: Record<string, () => void>;
let replies: Record<string, unknown>;
let packaged: string[];
let asked: string[];
let scripts: string[];
const hidden = vi.fn();
const reload = vi.fn();
const startGame = vi.fn(async () => {});

beforeEach(() => {
  vi.useFakeTimers();
  // The launcher does its work on import and keeps its settings in the module, so each test needs
  // a new copy.
  vi.resetModules();
  vi.clearAllMocks();
  for (const level of ["log", "warn"] as const) vi.spyOn(console, level).mockReturnValue();
  events = {};
  asked = [];
  scripts = [];
  packaged = [];
  page = {};
  for (const id of ["bgimg", "logoDiv", "progressbarGifDiv", "status", "again"]) {
    // Removing an element deletes it from page, so that a later getElementById no longer finds it.
    page[id] = { hidden: true, remove: () => delete page[id] };
  }
  replies = {
    "http://web/version": { code: 0, content: { cdns: "http://cdn" } },
    "http://cdn/manifest.json": {
      gameVersion: "",
      initial: ["js/promise.js"],
      game: ["js/PfCommon_1.js", "js/game.js"],
    },
  };
  const answers: Record<string, string> = {
    "AppVersion.getPackageName": "a.b&c",
    "AppVersion.getVersionNumber": "5.2.1",
  };
  const run = (script: { src: string; onload(): void }) => {
    // Stands in for document.head.append: notes the address and reports the script as loaded at
    // once.
    scripts.push(script.src);
    script.onload();
  };
  const stubs = {
    gameWebServer: { host: "http://web/", channel: "7" },
    gameClientHost: "",
    gameTestHost: undefined,
    gameVersion: "10000100001",
    document: {
      addEventListener: (name: string, call: () => void) => Object.assign(events, { [name]: call }),
      getElementById: (id: string) => page[id],
      createElement: () => ({ remove() {} }),
      head: { append: run },
    },
    cordova: {
      file: { applicationDirectory: "file:///app/" },
      // Answers immediately, with undefined for any call that isn't listed in answers.
      exec(done: ((answer?: string) => void) | null, _: null, service: string, action: string) {
        done?.(answers[`${service}.${action}`]);
      },
    },
    StatusBar: { hide: () => hidden("strip") },
    navigator: { splashscreen: { hide: () => hidden("splash") } },
    resolveLocalFileSystemURL: (url: string, found: () => void, missing: () => void) =>
      packaged.includes(url) ? found() : missing(),
    fetch: async (address: string) => {
      asked.push(address);
      const reply = replies[address.split("?")[0]];
      if (reply === SILENCE) return new Promise(() => {});
      if (!reply) throw new TypeError("no network");
      return new Response(typeof reply === "string" ? reply : JSON.stringify(reply));
    },
    confirm: vi.fn(),
    location: { reload },
    startGame,
  };
  for (const [name, value] of Object.entries(stubs)) vi.stubGlobal(name, value);
  // The function returned here runs after each test and brings the real timers back.
  return () => void vi.useRealTimers();
});

async function launch(): Promise<void> {
  await import("./launcher");
  events.deviceready();
  // Lets the chain of promises run through without moving the clock.
  await vi.advanceTimersByTimeAsync(0);
}

test("the scripts of the host that the web server names are run, the app's own copies first", async () => {
  packaged = ["file:///app/www/js/game.js"];
  await launch();
  // The location is the first part of "5.2.1", and the "&" in the package name has to arrive
  // encoded.
  expect(asked[0]).toBe("http://web/version?&channel=7&location=5&packagename=a.b%26c&versioncode=5.2.1&openid=");
  // PfCommon_1 is left out because the page has it already. The packaged game.js is run by its
  // relative path, the other from the host.
  expect(scripts).toEqual(["http://cdn/js/promise.js", "js/game.js"]);
  expect(startGame).toHaveBeenCalledOnce();
  expect(gameVersion).toBe("10000100001");
  expect([page.logoDiv.hidden, page.progressbarGifDiv.hidden]).toEqual([false, true]);
  expect(hidden.mock.calls).toEqual([["strip"]]);
  await vi.advanceTimersByTimeAsync(4000);
  expect(hidden.mock.calls).toEqual([["strip"], ["splash"]]);
});

test.each([
  ["no answer", undefined],
  ["an answer that isn't JSON", "<html>"],
  ["an answer without a host", { code: 0, content: null }],
])("%s is asked for six times, and then the player starts anew", async (_, reply) => {
  replies["http://web/version"] = reply;
  await launch();
  // The requests go out at 0, 2, 4, 6, 8 and 10 seconds. A wait follows the last one too, so the
  // failure is told only at 12 seconds.
  await vi.advanceTimersByTimeAsync(11_900);
  expect(asked).toHaveLength(6);
  expect(reload).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(200);
  expect(confirm).toHaveBeenCalledWith("网络异常，确认后重连！");
  expect(reload).toHaveBeenCalledOnce();
  expect(startGame).not.toHaveBeenCalled();
});

test("a start that stands still offers another one after a while", async () => {
  replies["http://web/version"] = SILENCE;
  await launch();
  // The loading view's patience ends at 15 seconds; these two steps stop just before and just
  // after it.
  await vi.advanceTimersByTimeAsync(14_900);
  expect(page.again.hidden).toBe(true);
  await vi.advanceTimersByTimeAsync(200);
  expect([page.logoDiv.hidden, page.again.hidden]).toEqual([false, false]);
  page.again.onclick?.();
  expect(reload).toHaveBeenCalledOnce();
});

test("a host under review shows a strip only, and a host for tests can take another's place", async () => {
  // This host contains both the audit word and the word for tests. The flag is set from the named
  // host before the other takes its place, so both take effect.
  replies["http://web/version"] = { code: 0, content: { cdns: "http://iosreview.a/" } };
  replies["http://test/manifest.json"] = replies["http://cdn/manifest.json"];
  vi.stubGlobal("gameTestHost", { word: "review.a", host: "http://test" });
  await launch();
  expect(gameWebServer.IsAudit).toBe(true);
  expect([page.logoDiv.hidden, page.progressbarGifDiv.hidden]).toEqual([true, false]);
  expect(scripts).toContain("http://test/js/game.js");
});

test("the game tells in the loading view why it doesn't come, and takes it away when it does", async () => {
  await launch();
  tellInLoadingView?.("正在重试…");
  expect([page.status.textContent, page.again.hidden]).toEqual(["正在重试…", false]);
  closeLoadingView?.();
  expect(page.logoDiv).toBeUndefined();
  // Closing takes away both functions, which is why they are called with "?." above.
  expect([closeLoadingView, tellInLoadingView]).toEqual([undefined, undefined]);
});
