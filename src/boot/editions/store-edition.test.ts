/*
 * Drives the Android and iOS editions from login to payment with a recorded shell and a recorded
 * web server. Both write into `sent`, so one list shows the order of plugin calls and requests.
 * Shell calls mostly stay open until a test answers them through `plugin`, and the replies of the
 * web server can be changed in `web` during a test. Time is faked, so retries and locks pass only
 * when a test advances it. `start` brings an edition to the point where a role is in the game, and
 * `logIn` plays the SDK's answer to a login.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { NativeDelegator, Path, setPlatform, setShell } from "#framework";
import { MsgHead } from "#protocol";
import { User } from "#rules";
import { LocalNotification } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { FloatUI } from "#uikit";
import "#uikit/testing";
import "../index";
import { settings } from "../settings";
import { setScreenOn } from "../web-api/foreground";
import { report } from "../web-api/marks";
import { GNativeApplepay } from "./apple-pay";
import { AndroidAdjustHelper, IOSAdjustHelper } from "./attribution";
import { PlatformAndroidMarlux } from "./platform-android-marlux";
import { PlatformIOSMarlux } from "./platform-ios-marlux";
import { PlatformRuntimeSdkSupport } from "./sdk-support";
import type { StoreEdition } from "./store-edition";

type Answer = (value?: unknown) => void;

/** What went out, in its order: calls of native plugins, and requests by their paths and values. */
let sent: unknown[];
/**
 * The callbacks of the latest call of each action, by the action's name. A repeated call replaces
 * the earlier pair, so after a retry `plugin.login` belongs to the new attempt.
 */
let plugin: Record<string, { done: Answer; fail: Answer }>;
/**
 * Replies by path. A path without one fails like a lost connection.
 */
let web: Record<string, { code: number; msg?: string; content?: unknown }>;
let game: TestGame;
let logged: string;

/**
 * 65 pieces for 6 don't divide evenly, which shows the rounding in the order: 65 / 6 is passed on
 * as 10. The second offer differs in its channelid of 0, and isn't sold.
 */
const offers = {
  1: { id: 1, name_l: "六十五玉", amount: 6, number: 65, channelid: 1, type: 1 },
  2: { id: 2, name_l: "不卖", amount: 6, number: 60, channelid: 0, type: 1 },
};
/**
 * The channel differs from the configured "500014", so a test can see whether it was taken over.
 */
const ticket = { uid: 7, secret: "s3cret", server: "game.test", port: 80, openid: "anna", channel: "77" };
const order = { billno: "B1", time: 99, sign: "S1" };

beforeEach(() => {
  // Retries after a login and the lock after an order wait for seconds; the tests step over these
  // exactly.
  vi.useFakeTimers();
  logged = "";
  for (const level of ["log", "warn"] as const) {
    vi.spyOn(console, level).mockImplementation((...parts) => {
      logged += `${parts.join(" ")}\n`;
    });
  }
  vi.stubGlobal("location", { reload: vi.fn() });
  // Has to be there before an edition is built, because its constructor and its `channel` field
  // read host and channel from here.
  vi.stubGlobal("gameWebServer", { host: "http://web/", channel: "500014" });
  game = createTestGame({ recharge_data: offers, push_message_data: { 1: { id: 1, level: 1, desc_l: "开饭了" } } });
  sent = [];
  plugin = {};
  web = {
    "/version": { code: 0, content: { url: "http://web", pay: "http://pay", active: "", cdns: "" } },
    "/marlux/login": { code: 0, content: ticket },
    "/marlux/ios/login": { code: 0, content: ticket },
    "/marlux/ios/getOpenid": { code: 0, content: "anna" },
    "/marlux/sign": { code: 0, content: order },
    "/marlux/ios/sign": { code: 0, content: order },
  };
  // Records each call as one flat list of service, action and arguments. Three questions about the
  // device and the app are answered at once; the rest waits for the test.
  setShell((done, fail, service, action, args) => {
    sent.push([service, action, ...args]);
    plugin[action] = { done, fail: fail ?? (() => {}) };
    if (action === "getPlatformData") done({ pId: 5, pkgName: "a.b" });
    if (action === "getAvailableFileSystems") done({ bundle: "file:///app/" });
    if (action === "getDeviceInfo") done({ model: "灯 9" });
  });
  vi.stubGlobal("fetch", async (address: string, { method = "GET" }: RequestInit = {}) => {
    const { pathname, search } = new URL(address);
    if (pathname !== "/version") sent.push(`${method} ${pathname}${search}`);
    const reply = web[pathname];
    // `fetch` itself rejects with a TypeError when there is no network. The editions see this as
    // code -1.
    if (!reply) throw new TypeError("no network");
    // The reply is spread last, so what it names replaces the defaults.
    return new Response(JSON.stringify({ msg: "", content: null, ...reply }));
  });
  NativeDelegator.Execute();
  Path.secKey = "";
  // Vitest runs a function returned from `beforeEach` as the cleanup after the test.
  return () => void vi.useRealTimers();
});

async function start(edition: StoreEdition): Promise<StoreEdition> {
  setPlatform(edition);
  await edition.initUserInfo("");
  edition.region = 3;
  edition.uid = "u7";
  User.setServer(3, "灯镇");
  game.receive(MsgHead.DseUserInfo, { info: { uid: "u7", name: "阿灯", level: 20, vipLevel: 2 } });
  // Drops what construction and setup have sent, such as the question for the device, so that a
  // test counts from its own first call.
  sent = [];
  return edition;
}

/**
 * Functions, because the editions must be built after `beforeEach` has stubbed what their
 * constructors read.
 */
const editions = {
  android: () => start(new PlatformAndroidMarlux()),
  ios: () => start(new PlatformIOSMarlux()),
};

async function logIn(edition: StoreEdition, result: string): Promise<ReturnType<typeof vi.fn>> {
  const done = vi.fn();
  edition.setLogin(done);
  // The first entry has to be the login call, so `sent` must be empty when this helper starts. The
  // name of the action is taken from it, as it depends on the plugin.
  const [[, action]] = sent as [string, string][];
  plugin[action].done(result);
  // Lets pending promises settle without moving the clock, so no retry starts here.
  await vi.advanceTimersByTimeAsync(0);
  return done;
}

test("Android: the SDK's account opens the game, and the reply names the channel", async () => {
  const edition = await editions.android();
  expect(await logIn(edition, "anna&1|to ken")).toHaveBeenCalledWith("anna&1|to ken");
  expect((await edition.verify(3))?.content).toEqual(ticket);
  // The divider between package and channel is encoded twice: "|" becomes %7C, and its percent
  // sign then %25, which gives %257C. The login call itself is sliced off.
  expect(sent.slice(1)).toEqual([
    ["Norvik", "getPlatformData"],
    "POST /marlux/login?openid=anna%261&region=3&channel=500014&token=to%20ken&package_channel=a.b%257C5",
  ]);
  expect(edition.channel).toBe("77");
});

test("Apple's phones: the login web server says whose the SDK's pass is", async () => {
  const edition = await editions.ios();
  expect(await logIn(edition, "c1|p1")).toHaveBeenCalledWith("c1|p1");
  expect((await edition.verify(3))?.content).toEqual(ticket);
  // The SDK's result is split at "|": "c1" goes out as clientid and "p1" as pst, first to learn
  // the openid and then to log in.
  expect(sent.slice(1)).toEqual([
    "GET /marlux/ios/getOpenid?clientid=c1&pst=p1",
    "POST /marlux/ios/login?clientid=c1&region=3&channel=500014&pst=p1&packagename=",
  ]);
  expect(edition.openid).toBe("anna");
});

test.each(["android", "ios"] as const)("%s: an SDK that names no account logs nobody in", async (name) => {
  const edition = await editions[name]();
  // In "|token" the part before the divider is empty, so it names nobody although a token follows.
  for (const result of ["", "0", "|token"]) {
    sent = [];
    expect(await logIn(edition, result)).toHaveBeenCalledWith(null);
    // Just the login call: the web server isn't asked, and whoever waits has to start the next
    // try.
    expect(sent).toHaveLength(1);
  }
});

// A success without content counts as a refusal too. In both rows `setLogin` keeps its caller
// waiting and starts anew after its pause.
test.each([
  { code: 5, msg: "过期" },
  { code: 0, content: null },
])("a pass for which the login web server says %o logs nobody in, and the SDK is asked again", async (refusal) => {
  const edition = await editions.ios();
  web["/marlux/ios/getOpenid"] = refusal;
  const done = await logIn(edition, "c1|p1");
  expect(done).not.toHaveBeenCalled();
  web["/marlux/ios/getOpenid"] = { code: 0, content: "anna" };
  await vi.advanceTimersByTimeAsync(3000);
  // Answers the second login call, whose callbacks have replaced the first ones.
  plugin.login.done("c1|p1");
  await vi.advanceTimersByTimeAsync(0);
  expect(done).toHaveBeenCalledOnce();
});

test.each([
  ["android", 2000],
  ["ios", 3000],
] as const)("%s: a login that fails is tried again after %i ms", async (name, pause) => {
  const edition = await editions[name]();
  const tell = vi.spyOn(FloatUI.Ins, "addErrorText").mockReturnValue();
  edition.setLogin(vi.fn());
  plugin.login.fail("已取消");
  expect(tell).toHaveBeenCalledWith("已取消");
  // One millisecond short of the pause there is still only the first call; the next millisecond
  // brings the second.
  await vi.advanceTimersByTimeAsync(pause - 1);
  expect(sent).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(sent).toHaveLength(2);
});

test.each(["android", "ios"] as const)(
  "%s: a refused account gets no ticket, and no log learns of it",
  async (name) => {
    const edition = await editions[name]();
    await logIn(edition, "anna|token");
    // Each edition has its own login path, so both are refused and the test serves either.
    web["/marlux/login"] = web["/marlux/ios/login"] = { code: 2, msg: "封号" };
    // Turns the error into text. It names path and code, while the server's message is kept out of
    // it.
    const failure = await edition.verify(3).catch(String);
    expect(failure).toMatch(/^Error: \/marlux\/(ios\/)?login: 2$/);
    expect(logged).not.toMatch(/anna|token|http/);
  },
);

test("without a connection Apple's edition lets the player try again, Android's asks for a new login", async () => {
  // With no reply under these paths the stubbed `fetch` throws for both editions.
  web["/marlux/login"] = web["/marlux/ios/login"] = undefined as never;
  expect(await (await editions.ios()).verify(3)).toBe(null);
  await expect((await editions.android()).verify(3)).rejects.toThrow("/marlux/login: -1");
});

/**
 * The end of both signing requests; the product name is 六十五玉, percent-encoded.
 */
const signed = "region=3&productName=%E5%85%AD%E5%8D%81%E4%BA%94%E7%8E%89&money=6";
/**
 * The values in the plugin's order: bill, offer, name, price, pieces per unit of money (65 / 6
 * rounded down to 10), server, role, time and signature. The iOS edition adds one empty value at
 * the end.
 */
const common = ["Norvik", "pay", "B1", "1", "六十五玉", 6, 10, 3, "灯镇", "u7", "阿灯", 99, "S1"];

test.each([
  ["android", `POST /marlux/sign?uid=u7&openid=&channel=500014&itemid=1&${signed}`, common],
  ["ios", `POST /marlux/ios/sign?uid=u7&openid=&channel=500014&itemid=1&${signed}`, [...common, ""]],
] as const)("%s: two taps order once, and later again", async (name, request, call) => {
  const edition = await editions[name]();
  // The first call sets `lockPay` before it waits for anything, so the second finds it set and
  // returns false without a request.
  const tapTwice = () => Promise.all([edition.pay("1"), edition.pay("1")]);
  await tapTwice();
  expect(sent).toEqual([request, call]);
  // The lock lasts 2000 ms from the signed order. At 1900 a tap is still ignored and doesn't
  // lengthen it; 200 more make 2100, and the next order goes through as another request and
  // another plugin call.
  await vi.advanceTimersByTimeAsync(1900);
  await edition.pay("1");
  expect(sent).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(200);
  await tapTwice();
  expect(sent).toHaveLength(4);
});

test.each([
  ["android", "", AndroidAdjustHelper, "callNativeAdjust"],
  ["ios", "file:///app/", IOSAdjustHelper, "callNativeSetAdjustEvent"],
] as const)("%s: films, sounds and attribution events reach their plugins", async (name, folder, helper, call) => {
  const edition = await editions[name]();
  const done = vi.fn();
  edition.playVideo("cg.mp4", done, 7);
  edition.playAudio("bell.mp3");
  plugin.playVideo.done();
  // The extra argument given to `playVideo` comes back to the callback when the film ends.
  expect(done).toHaveBeenCalledWith(7);
  // The tokens must be set before `initEventKey`. "start_4" has none, so of the two events only
  // "start_3" reaches the plugin.
  settings.attributionTokens = { start_3: "abc123" };
  helper.initEventKey();
  for (const key of ["start_3", "start_4"]) helper.eventTrack(key);
  // Leaves out the question for the file systems. Its answer supplies the folder before the file
  // names on iOS; Android passes the names as they are.
  expect(sent.filter((call) => !String(call).includes("getAvailable"))).toEqual([
    ["StreamingMedia", "playVideo", `${folder}cg.mp4`, { orientation: "portrait", controls: true }],
    ["StreamingMedia", "playAudio", `${folder}bell.mp3`, { initFullscreen: false, keepAwake: false }],
    ["Tarvel", call, '{"name":"02battle1","token":"abc123"}'],
  ]);
});

test("help pages and the lit screen are asked of their plugins", async () => {
  const edition = await editions.android();
  edition.openHelp("https://help/");
  for (const on of [true, false]) setScreenOn(on);
  expect(sent).toEqual([
    ["InAppBrowser", "open", "https://help/", "_blank", "location=yes"],
    ["Insomnia", "keepAwake"],
    ["Insomnia", "allowSleepAgain"],
  ]);
});

test("Apple's own store is asked to pay once both sides have signed the same bill", async () => {
  await editions.ios();
  const store = GNativeApplepay.Instance;
  // These two come back in the payment as "P_60" and a count of 2.
  Object.assign(store, { productId: 60, productCount: 2 });
  web["/ios/secure/billno/create"] = { code: 0, content: order };
  // Goes through the purchase twice. The bill carries "S1", so the plugin's "forged" ends the
  // first round before payment and only the second is paid.
  for (const sign of ["forged", "S1"]) {
    store.getEncodeUrl(1, 2, 3, 4, 5);
    // Already encoded by the plugin, and sent on unchanged: encoding it again would turn %2C into
    // %252C.
    plugin.applepayGetEncodeUrl.done("a%2Cb");
    await vi.advanceTimersByTimeAsync(0);
    plugin.applepayCheckBillNoMd5.done(sign);
  }
  const asked = [
    ["Tarvel", "applepayGetEncodeUrl", "1,0,2,3,4,0,5"],
    "POST /ios/secure/billno/create?paramters=a%2Cb",
    ["Tarvel", "applepayCheckBillNoMd5", "1,0,2,3,4,0,5"],
  ];
  const pay = { billno: "B1", appstoreUrl: "http://pay/ios/payCallback", productId: "P_60", count: 2 };
  const channels = { payChannel: "500014", loginChannel: "500014" };
  // Both rounds ask the same three things, and a single payment follows at the very end.
  expect(sent).toEqual([...asked, ...asked, ["Tarvel", "applepayStartPay", JSON.stringify({ ...pay, ...channels })]]);
});

test("the exception log hears on which phone it happened", async () => {
  const edition = await editions.android();
  edition.activeUrl = "http://log";
  vi.stubGlobal("navigator", { userAgent: "web view " });
  await report(edition, "broken");
  // The model comes from the shell's answer to the constructor's question and is appended to the
  // browser's own text.
  expect(new URLSearchParams(String(sent[0]).split("?")[1]).get("userAgent")).toBe("web view 灯 9");
});

test("an app that is left reminds of what is to come, until its player is back", async () => {
  // Cordova announces pause and resume as events on the document, so a bare event target is
  // enough.
  const page = new EventTarget();
  vi.stubGlobal("document", page);
  const local = { requestPermission: (answered: Answer) => answered(true), schedule: vi.fn(), cancelAll: vi.fn() };
  vi.stubGlobal("cordova", { plugins: { notification: { local } } });
  await editions.android();
  LocalNotification.Instance.initialize();
  game.receive(MsgHead.DseMainScreenReady);
  // Forgets cancellations made during the start; from here on only the return to the app may
  // cancel.
  local.cancelAll.mockClear();
  page.dispatchEvent(new Event("pause"));
  expect(local.schedule.mock.lastCall?.[0]).toEqual([expect.objectContaining({ title: "开饭了" })]);
  expect(local.cancelAll).not.toHaveBeenCalled();
  page.dispatchEvent(new Event("resume"));
  expect(local.cancelAll).toHaveBeenCalledOnce();
});

test("the publisher hears once of each new role", async () => {
  const edition = await editions.ios();
  // The mark in storage is kept for each uid, so the second "u7" is silent and three calls give
  // two reports.
  for (const uid of ["u7", "u7", "u8"]) {
    edition.uid = uid;
    PlatformRuntimeSdkSupport.createJob();
  }
  const told = ["Norvik", "report", 1002, 3, "灯镇"];
  expect(sent).toEqual([told, told]);
});

// Offer 2 is not sold and offer 3 doesn't exist, so neither gets as far as a request. Offer 1 is
// requested, but the refusal with code 4 leaves that request alone in the list, without a call of
// the plugin.
test("what isn't for sale, or isn't signed, never reaches the SDK", async () => {
  const edition = await editions.android();
  await edition.pay("2");
  await edition.pay("3");
  expect(sent).toEqual([]);
  web["/marlux/sign"] = { code: 4 };
  await edition.pay("1");
  expect(sent).toHaveLength(1);
});

// `levelUp` sends its number only on Android, where values of the role follow the server's name.
// The start of the game is reported on both.
test.each([
  ["android", [1004, 3, "灯镇", "u7", "阿灯", "", 2, "", 20]],
  ["ios", undefined],
] as const)("%s: the publisher hears how far the player is", async (name, levelUp) => {
  await editions[name]();
  PlatformRuntimeSdkSupport.levelUp(20);
  expect(sent).toEqual(levelUp ? [["Norvik", "report", ...levelUp]] : []);
  PlatformRuntimeSdkSupport.startGame();
  // Compares only the values that both editions share, since Android's report is longer.
  expect(sent.at(-1)).toEqual(expect.arrayContaining(["Norvik", "report", 1003, 3, "灯镇"]));
});

// The same three steps, login, logout and listening for a logout, under the names that each plugin
// gives them.
test.each([
  ["", "Norvik", ["login", "logout", "listenLogout"]],
  ["NewStrategy", "NewStrategy", ["onEnter", "onExit", "exitHook"]],
  ["K7", "K7", ["K7_onEnter", "K7_onExit", "K7_exitHook"]],
])("the resource key '%s' names the plugin", async (key, service, actions) => {
  // Set before the edition is built, because the plugin's description is a field of the edition.
  Path.secKey = key;
  const edition = await editions.ios();
  edition.setLogin(vi.fn());
  edition.setLogOut();
  edition.addLogoutListener();
  expect(sent.map((call) => (call as string[]).slice(0, 2))).toEqual(actions.map((action) => [service, action]));
  // Plays a logout that began inside the SDK: answering the listener leaves the account, which
  // reloads the page.
  plugin[actions[2]].done();
  expect(location.reload).toHaveBeenCalledOnce();
});
