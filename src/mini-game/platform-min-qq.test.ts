/*
 * Runs the edition and the opening picture against a fake runtime and a fake publisher's SDK, both
 * put on globalThis before the modules under test load. Runtime calls without an answer of their
 * own land in phone.calls, SDK calls in phone.sdk, and web requests other than the version's in
 * sent. Before each test a new edition goes through its whole start under fake timers, so the
 * tests begin signed in and compare those lists with what they expect.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { Resources, Storage } from "#engine";
import { Config, HttpRequestItem, SysInfo, setPlatform } from "#framework";
import { text } from "#runtime";
import { createTestGame } from "#runtime/testing/index";
import { ConfirmUI } from "#uikit";
import "#uikit/testing";

type Options = { success?(result?: unknown): void; fail?(error: object): void; filePath?: string; encoding?: string };

/** A runtime with a folder of files, whose other calls are written down. */
const phone = vi.hoisted(() => {
  // Keyed by the bare file name, without the "home/" in front.
  const files = new Map<string, unknown>();
  const calls: [name: string, options?: object][] = [];
  const sdk: unknown[] = [];
  // Holds the callbacks given to the update manager, by the name of the hook, so that a test can
  // fire them itself.
  const update: Record<string, (result?: object) => void> = {};
  const known: Record<string, unknown> = {
    env: { USER_DATA_PATH: "home" },
    getSystemInfoSync: () => ({ platform: "android", system: "Android 13" }),
    // Whatever hook is asked for, the proxy answers with a function that keeps its callback in
    // update.
    getUpdateManager: () =>
      new Proxy({}, { get: (_, name: string) => (call: () => void) => Object.assign(update, { [name]: call }) }),
    getFileSystemManager: () => ({
      readFileSync: () => '{"cfg/a.zip":1,"assets/x/bg.png":1}',
      readdirSync: () => [...files.keys()],
      // Cutting five characters takes off "home/": "home/bg_a1.png" becomes "bg_a1.png".
      unlinkSync: (path: string) => files.delete(path.slice(5)),
      writeFileSync: (path: string, data: unknown) => void files.set(path.slice(5), data),
      // The answer comes within the call and carries the encoding in front, so a test sees how a
      // file was asked for.
      readFile({ filePath = "", encoding, success, fail }: Options) {
        const data = files.get(filePath.slice(5));
        // Compared with undefined, since an empty file is still a file.
        if (data === undefined) fail?.({ errMsg: "gone" });
        else success?.({ data: `${encoding}:${data}` });
      },
    }),
  };
  // Success is reported at once and failure never, so code that waits for success goes on within
  // the same call.
  const record = (name: string) => (options?: Options) => {
    calls.push([name, options]);
    options?.success?.();
  };
  // This has to stand before runtime.ts loads, because that module reads globalThis.qq a single
  // time. Names missing from known become recording functions, so optional runtime methods exist
  // here too.
  Object.assign(globalThis, {
    qq: new Proxy(known, { get: (_, name: string) => known[name] ?? record(name) }),
    gameSettings: { webServer: "http://web/", miniGameId: "game-1" },
    PublisherPageSdk: class {
      login(done: (result: object | null) => void, kind: string): void {
        // Noted before the answer is given: the length is 1 during the first login after the list
        // was emptied, and that one gets null.
        sdk.push(["login", kind]);
        const data = { uid: "anna", guid: "", appid: "a1", app_ext: "x", game_id: 9, referer: "r" };
        // the first try never works
        done(sdk.length === 1 ? null : { code: 1, data: { data } });
      }
      pay(order: object): void {
        sdk.push(["pay", order]);
      }
    },
  });
  return { files, calls, sdk, update, known };
});

/**
 * Imported here, after the fake runtime is in place; the edition's class already asks it for the
 * system when an instance is made.
 */
const { PlatformMinQQ } = await import("./platform-min-qq");
const { showOpening } = await import("./opening");

let sent: string[];
let edition: InstanceType<typeof PlatformMinQQ>;

beforeEach(async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "log").mockReturnValue();
  createTestGame({ recharge_data: { 1: { id: 1, name_l: "玉", amount: 6, number: 60, channelid: 1 } } });
  sent = [];
  const order = { billno: "B1", time: 9, sign: "S1", ip: "1.2.3.4", uid: 7 };
  // One reply serves both the login and the order, as both just need code 0 and the order's fields
  // are read by the payment alone.
  vi.stubGlobal("fetch", async (address: string) => {
    const { pathname, search } = new URL(address);
    if (pathname !== "/version") sent.push(pathname + search);
    const content = pathname === "/version" ? { url: "http://web", pay: "http://pay", cdns: "http://cdn" } : order;
    return new Response(JSON.stringify({ code: 0, msg: "", content }));
  });
  // Emptying sdk also makes the next login the first one again, which fails.
  phone.calls.length = phone.sdk.length = 0;
  edition = new PlatformMinQQ();
  setPlatform(edition);
  const started = edition.initUserInfo("");
  // The first login fails and the second comes after LOGIN_RETRY, 5000 ms. The clock has to be
  // moved before the await below, which would otherwise wait for ever on a timer that stands
  // still.
  await vi.advanceTimersByTimeAsync(5000);
  await started;
  // Payment and sharing put these two into their queries.
  Object.assign(edition, { region: 3, uid: "u7" });
  // Vitest runs a function returned from beforeEach as the clean-up after the test.
  return () => void vi.useRealTimers();
});

test("the publisher's login is tried until it works, and then opens the game", async () => {
  expect(phone.sdk).toEqual([
    ["login", "xcx"],
    ["login", "xcx"],
  ]);
  const verified = edition.verify(3);
  // Nobody fires onCheckForUpdate here, so the check ends through its own limit of 3000 ms and the
  // login goes on.
  await vi.advanceTimersByTimeAsync(3000);
  expect((await verified)?.code).toBe(0);
  // The account's guid is empty, so the query carries the substitute 123456.
  expect(sent).toEqual(["/QQMiniApp/login?openid=anna&region=3&guid=123456&appid=a1&channel=500018"]);
});

test("a login web server that is away is asked every three seconds, until it is back", async () => {
  // Keeps the stub from beforeEach, which answers once the three failures are over.
  const answer = fetch;
  const times: number[] = [];
  vi.stubGlobal("fetch", async (address: string) => {
    times.push(Date.now());
    if (times.length < 4) throw new TypeError("no network");
    return answer(address);
  });
  const start = Date.now();
  const started = new PlatformMinQQ().initUserInfo("");
  // The fourth request gets through at 9000 ms. The SDK list already holds two logins, so this
  // login works at its first try and needs no further wait.
  await vi.advanceTimersByTimeAsync(15_000);
  await started;
  expect(times.map((time) => time - start)).toEqual([0, 3000, 6000, 9000]);
});

test("the opening picture says that the game takes its time, until it is there", async () => {
  showOpening(createTestGame().stage);
  phone.calls.length = 0;
  // With a toast every 15 seconds, 31 seconds hold two of them, at 15 and 30.
  await vi.advanceTimersByTimeAsync(31_000);
  const toast = ["showToast", expect.objectContaining({ title: "网络有些慢，请再等等。" })];
  expect(phone.calls).toEqual([toast, toast]);
  (globalThis as { closeLoadingView?(): void }).closeLoadingView?.();
  // The same span again without a new toast shows that closing has stopped the interval.
  await vi.advanceTimersByTimeAsync(31_000);
  expect(phone.calls).toHaveLength(2);
});

test("an update goes first, but one that can't be had keeps nobody out", async () => {
  const first = edition.verify(3);
  // The callback is already there: verify runs up to its first wait within the call, and that
  // includes asking the update manager.
  phone.update.onCheckForUpdate({ hasUpdate: true });
  expect(await first).toBe(null);
  // The failure is remembered by the update module, so the second verify skips the manager and no
  // clock has to be moved.
  phone.update.onUpdateFailed();
  expect((await edition.verify(3))?.code).toBe(0);
});

test("an order goes to the publisher's till", async () => {
  await edition.pay("1", 1, 6);
  expect(sent).toEqual([
    "/QQMiniApp/preorder?appid=a1&openid=anna&uid=u7&channel=500018&itemid=1&region=3&productName=%E7%8E%89&money=6&ext=x",
  ]);
  // The first two entries are the logins made in beforeEach.
  expect(phone.sdk.slice(2)).toEqual([
    [
      "pay",
      {
        ...{ appid: "a1", game_id: 9, uid: "anna", sid: 3, actor_id: "u7", order_no: "B1", money: 6, game_coin: 60 },
        ...{ product_id: "1", subject: "玉", time: 9, ext: "x", sign: "S1", order_ip: "1.2.3.4", referer: "r" },
      },
    ],
  ]);
});

test("sharing answers first, and names who invites", () => {
  // The check runs inside the callback, since afterwards the order of the two could no longer be
  // seen.
  const done = vi.fn(() => expect(phone.calls.map(([name]) => name)).not.toContain("shareAppMessage"));
  edition.shareMessage(done, null, 2);
  expect(done).toHaveBeenCalledWith(false);
  expect(phone.calls.at(-1)).toEqual([
    "shareAppMessage",
    expect.objectContaining({ query: "qarn_share=2&qarn_uid=u7&qarn_frominherit=" }),
  ]);
});

test("kept files serve their own version only; one that was cut off, or is gone, is fetched anew", async () => {
  const entry = (name: string, v: string, type: "image" | "bin") => ({ name, url: `${name}?v=${v}`, type });
  const picture = entry("assets/x/bg.png", "a1", "image");
  const archive = entry("cfg/a.zip", "b2", "bin");
  vi.spyOn(Resources.index, "entry").mockImplementation((name) =>
    [picture, archive].find((file) => file.name === name),
  );
  const read = (file: object) => edition.getFile(new HttpRequestItem(file as typeof picture));
  const look = () => edition.initFileCacheList(() => {});
  // A picture of the wanted version, one of another version, an archive noted as unfinished, and
  // the runtime's own log, which has to stay.
  for (const name of ["bg_a1.png", "bg_a0.png", "a_b2.zip", "miniprogramLog"]) phone.files.set(name, name);
  Storage.set("fileCache.unfinished", "a_b2.zip");
  look();
  expect([...phone.files.keys()]).toEqual(["bg_a1.png", "miniprogramLog"]);
  expect(await read(picture)).toBe("base64:bg_a1.png");
  // The same name with version a2 finds nothing, although a1 is kept.
  expect(await read({ ...picture, url: "assets/x/bg.png?v=a2" })).toBe(null);
  expect(await read(archive)).toBe(null);

  const item = Object.assign(new HttpRequestItem(archive), { data: "bytes" });
  expect(edition.saveFile(item)).toBe(true);
  // "undefined" stands for the missing encoding: archives are read as bytes, pictures as base64.
  expect(await read(archive)).toBe("undefined:bytes");
  expect(edition.saveFile(new HttpRequestItem(entry("other.png", "c", "image")))).toBe(null);
  phone.files.set("miniprogramLog", "");
  expect(edition.clearAllFile()).toBe(null);
  // Clearing spares the log, as the look at the start did.
  expect([...phone.files.keys()]).toEqual(["miniprogramLog"]);
  expect(await read(archive)).toBe(null);
  expect(ConfirmUI.Ins.asks(text("editions.cleared"))).toBe(true);
});

test("Apple's phones pay in a program of its own, where that is allowed", async () => {
  const { client } = SysInfo.getUaInfo();
  SysInfo.getUaInfo().client = { iPhone: "iPhone" };
  // The client is put back even when an expectation fails, so that other tests don't pay as
  // iPhones.
  onTestFinished(() => void Object.assign(SysInfo.getUaInfo(), { client }));
  await edition.pay("1", 1, 6);
  // amt is the offer's number, 60, and not the price of 6. The loading sign is recorded as well,
  // hence the search for one call among several.
  expect(phone.calls).toContainEqual([
    "navigateToMiniProgram",
    expect.objectContaining({
      appId: "game-1",
      path: "pages/pay/index?gamename=Quillora&openid=anna&amt=60&region=3&uid=u7&itemid=1&itemname=%E7%8E%89&channel=500018",
    }),
  ]);
  Config.IsIosRecharge = false;
  phone.calls.length = 0;
  await edition.pay("1", 1, 6);
  // With payment switched off not even the loading sign shows, and no order is registered.
  expect(phone.calls).toEqual([]);
  expect(sent).toEqual([]);
});
