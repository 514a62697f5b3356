/*
 * Plays the login from the loaded screen to the first line sent to the game server, and on to the
 * scene or tutorial that follows. Tests change entries of `answers`, from which a replaced fetch
 * builds the web server's replies, then work the screen by the text of its buttons and read back
 * what is visible. The game server is a TestWebSocket whose sent lines are compared. Time passes
 * only as far as the test stage is told to wait or step. The last tests call the choice of a
 * server and the server tabs directly.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { Label, type Node, registerClass, Storage, UIEvent } from "#engine";
import { Config, Controller, ModuleManager, ObjectState, Scene, Scenes, setPlatform } from "#framework";
import { MsgHead } from "#protocol";
import { DEV, Game } from "#runtime";
import { createTestGame, type TestGame, TestWebSocket } from "#runtime/testing/index";
import "#uikit/testing";
import type { PlatformBase } from "../editions/platform-base";
import { PlatformDebug } from "../editions/platform-debug";
import { PlatformWebMarlux } from "../editions/platform-web-marlux";
import "../index";
import { getServerItem } from "./choose-server";
import { serverTabs } from "./server-select-panel";

/**
 * Ids count from 1 in the order of the arguments: servers(0, 1, 2) gives the ids 1, 2 and 3, with
 * `hot` at 0, 1 and 2. A `hot` of 2 is a closed server.
 */
const servers = (...hot: number[]) => hot.map((heat, index) => ({ id: index + 1, name: `${index + 1}镇`, hot: heat }));
/**
 * The answers for a returning player, whose last server is 2. The second role belongs to region 9,
 * which is not in the list, so the role tab has something to leave out.
 */
const good = {
  "/version": { active: "http://web", pay: "", url: "http://web", cdns: "", isLimit: false, type: 0 },
  "/common/region/list": { regionList: servers(0, 1, 2), lastLoginGameRegion: 2 },
  "/common/notice": [{ title: "告示", content: "今晚点灯" }],
  "/common/rolelist": [
    { regionId: 1, account: "阿灯" },
    { regionId: 9, account: "搬走了" },
  ],
  "/marlux/h5login": { uid: 7, secret: "s3cret", server: "game.test", port: 80 },
};

/** The web server's answers by path: a content, the code of a refusal, or an error in place of an answer. */
let answers: Record<string, unknown>;
/**
 * Paths in the order of the requests, without their parameters. A test may empty it halfway to
 * count only what follows.
 */
let asked: string[];
/** The server that the last request named. */
let region: string | null;
/**
 * Everything written to the console, so that a test can prove that neither the account nor the
 * secret got into it.
 */
let logged: string;
let game: TestGame;

const login = () => ModuleManager.Ins.GetModule("game.ui.Login");
const verdict = { pass: true, type: 0, banendtime: "", time: 1, zone: 8, uid: "7", gmenable: false };

// Spies are restored and the calls of shared mocks such as `overlay` are forgotten, because the
// tests count calls from zero.
beforeEach(() => {
  vi.restoreAllMocks();
  vi.clearAllMocks();
  logged = "";
  for (const level of ["log", "warn", "error", "debug"] as const) {
    vi.spyOn(console, level).mockImplementation((...parts) => {
      logged += `${parts.join(" ")}\n`;
    });
  }
  vi.stubGlobal("location", { href: "http://web.test/?uid=account-7&appid=5", hostname: "web.test", reload: vi.fn() });
  vi.stubGlobal("fetch", async (address: string) => {
    const { pathname, searchParams } = new URL(address, "http://web");
    asked.push(pathname);
    region = searchParams.get("region");
    // An entry decides the kind of reply: none gives status 404, an Error makes the request itself
    // fail, a number becomes the code of a refusal with null as content, and anything else is
    // content under code 0. A null entry is therefore a success with nothing in it.
    const answer = answers[pathname];
    if (answer === undefined) return new Response("", { status: 404 });
    if (answer instanceof Error) throw answer;
    const code = typeof answer === "number" ? answer : 0;
    return new Response(JSON.stringify({ code, msg: "", content: code ? null : answer }));
  });
  // A copy, since tests assign to single paths and would otherwise change `good` for those after
  // them.
  answers = structuredClone(good);
  asked = [];
  DEV.isLoggedIn = false;
  game = createTestGame();
  Game.SocketC.Close();
  // Emptied after the close, so that a test that expects no connection at all can compare this
  // list with an empty one.
  TestWebSocket.made = [];
  Config.IsLocatLogin = Config.IsAudit = false;
  // Vitest runs the returned function after each test. The children are copied first because a
  // panel may leave its layer while it is released, which would make the loop skip its neighbour.
  return () => {
    for (const layer of Game.Layer.children as unknown as Node[]) {
      for (const panel of [...layer.children] as unknown as { Release?(): void }[]) panel.Release?.();
      layer.removeChildren();
    }
  };
});

/**
 * The edition has to be set and know its user before the screen loads, because loading the screen
 * already asks for the servers.
 */
async function open(edition: PlatformBase = new PlatformWebMarlux()): Promise<void> {
  setPlatform(edition);
  await edition.initUserInfo("");
  login().Load();
  await game.stage.wait(400);
}

/** What the player can read now. */
function texts(node: Node = Game.Layer): string {
  // An invisible node hides its whole subtree, so the text of a hidden form does not count as
  // readable.
  if (!node.visible) return "";
  if (node instanceof Label) return `${node.text}\n`;
  return (node.children as unknown as Node[]).map((child) => texts(child)).join("");
}

/** Taps the button that shows this text. */
function tap(label: string, node: Node = Game.Layer): boolean {
  if (!node.visible) return false;
  if (node instanceof Label && node.text === label) {
    const { x, y } = game.stage.middleOf(node);
    game.stage.tap(x, y);
    return true;
  }
  // Goes from the last child to the first, because later children lie on top: of two buttons with
  // the same text the upper one is tapped. The search ends at the first hit, and the result is
  // false when no visible label matches.
  return [...node.children].reverse().some((child) => tap(label, child as unknown as Node));
}

test.each([[[]], [null]])("a day without notices is told as one: %o", async (none) => {
  answers["/common/notice"] = none;
  await open();
  expect(texts()).toContain("公告暂未开放");
});

test("a returning player reads the notices, picks a server and logs in on it", async () => {
  await open();
  expect(texts()).toContain("今晚点灯");
  tap("知道了");
  expect(texts()).toContain("2镇");
  tap("换镇子");
  await game.stage.wait(400);
  tap("我的角色");
  await game.stage.wait(100);
  expect(texts()).toContain("阿灯");
  expect(texts()).not.toContain("搬走了");
  tap("1镇");
  await game.stage.wait(100);
  tap("提灯入梦");
  await game.stage.wait(100);
  // Server 2 was chosen at first as the one of the last login. The region 1 in the request shows
  // that the tap in the list replaced it.
  expect([region, TestWebSocket.last.address]).toEqual(["1", "ws://game.test:80"]);
  expect(TestWebSocket.last.open().sent()).toEqual(["ul,7,s3cret"]);
  expect(logged + texts()).not.toMatch(/account-7|s3cret/);
});

test("a server that has opened since the list came can be picked and played on", async () => {
  answers["/common/notice"] = 1;
  const edition = new PlatformWebMarlux();
  const verify = vi.spyOn(edition, "verify");
  await open(edition);
  // Changed only after the screen has its first list. Server 4 can appear only if opening the
  // panel asks for the list anew.
  answers["/common/region/list"] = { regionList: servers(0, 1, 2, 1), lastLoginGameRegion: 2 };
  tap("换镇子");
  await game.stage.wait(400);
  tap("4镇");
  await game.stage.wait(100);
  tap("提灯入梦");
  await game.stage.wait(100);
  expect(verify).toHaveBeenCalledWith(4);
});

test.each(["by itself", "in the list of servers"])(
  "a new account gets in once a closed server opens, %s",
  async (how) => {
    // With no server for new accounts, the choice falls back to the last in the list, here the
    // closed server 1. As there is no last login either, the start is tried at once and ends in
    // the message that the server is closed.
    answers["/common/region/list"] = { regionList: servers(2), lastLoginGameRegion: 0 };
    answers["/common/notice"] = 1;
    await open();
    expect(texts()).toContain("稍后开门");
    tap("再想想");
    answers["/common/region/list"] = { regionList: servers(1), lastLoginGameRegion: 0 };
    // As long as the login screen's interval between two requests for the list, so one repetition
    // falls into the wait.
    if (how === "by itself") await game.stage.wait(30_000);
    else {
      tap("换镇子");
      await game.stage.wait(400);
      tap("1镇");
    }
    await game.stage.wait(100);
    tap("提灯入梦");
    await game.stage.wait(100);
    expect(TestWebSocket.made).toHaveLength(1);
  },
);

test("a ticket for a secure connection goes first", async () => {
  // The ticket still names the plain server and port. Both are passed over as soon as there is a
  // secure host.
  answers["/marlux/h5login"] = { ...good["/marlux/h5login"], serverhttps: "safe.test", porthttps: 2443 };
  answers["/common/notice"] = 1;
  await open();
  tap("提灯入梦");
  await game.stage.wait(100);
  expect(TestWebSocket.last.address).toBe("wss://safe.test:2443");
});

/**
 * The last login is on server 1, so the screen waits for the start button instead of starting by
 * itself as it does for a new account.
 */
const heats = (...hot: number[]) => ({ regionList: servers(...hot), lastLoginGameRegion: 1 });

test.each<[what: string, path: string, answer: unknown, says: string]>([
  ["the version request fails", "/version", new Error("offline"), "暂时连不上"],
  ["there is no server list", "/common/region/list", 1, "暂时连不上"],
  ["no server is listed", "/common/region/list", { regionList: [], lastLoginGameRegion: 0 }, "暂时连不上"],
  ["the server is closed", "/common/region/list", heats(2), "稍后开门"],
  ["the account is refused", "/marlux/h5login", 5, "重新登录"],
  ["the account gets no ticket", "/marlux/h5login", null, "暂时连不上"],
  ["the version reply is empty", "/version", null, "暂时连不上"],
  ["the login gets no answer", "/marlux/h5login", new Error("offline"), "暂时连不上"],
])("when %s the player hears of it and can go on", async (_, path, answer, says) => {
  answers[path] = answer;
  answers["/common/notice"] = 1;
  await open();
  tap("提灯入梦");
  await game.stage.wait(400);
  expect(texts()).toContain(says);
  // Either the start button works again or a dialog offers a way out. The tap comes second, since
  // it may close that dialog and change the screen.
  const canTryAgain = login().startBtn.enabled;
  const canLeave = tap("好");
  expect(canTryAgain || canLeave).toBe(true);
  expect(TestWebSocket.made).toEqual([]);
  expect(logged + texts()).not.toContain("account-7");
});

test.each([
  [{}, "兑换成功"],
  [12, "兑换码已被使用"],
  [new Error("offline"), "兑换码异常"],
])("a gift code that is answered with %o: %s", async (answer, says) => {
  answers["/cdkey"] = answer;
  const edition = new PlatformWebMarlux();
  await open(edition);
  await edition.cdkey("LANTERN");
  expect(texts()).toContain(says);
});

test("a version request that failed is repeated quietly, once at a time, until it succeeds", async () => {
  answers["/version"] = new Error("offline");
  await open();
  asked = [];
  await game.stage.wait(6500);
  // The first failure came before `asked` was emptied, so these two are repetitions. The later
  // count of 3 includes them: one more request succeeds, and the remaining time brings no other.
  expect(asked.filter((path) => path === "/version")).toHaveLength(2);
  expect(texts()).not.toContain("连接web服务器异常");
  answers = structuredClone(good);
  await game.stage.wait(10_000);
  expect(asked.filter((path) => path === "/version")).toHaveLength(3);
});

test("a game server that hangs up before its verdict leaves the login as it was", async () => {
  answers["/common/notice"] = 1;
  await open();
  tap("提灯入梦");
  await game.stage.wait(100);
  expect(login().startBtn.enabled).toBe(false);
  // The connection opens and closes without a message in between, so the login is still waiting
  // for its verdict when the loss is reported.
  TestWebSocket.last.open().close();
  await game.stage.wait(100);
  expect([login().startBtn.enabled, texts().includes("暂时连不上")]).toEqual([true, true]);
  // Long enough for the time limit on the server's answer to run out. Had the loss not cancelled
  // it, the player would get a second, late message.
  game.stage.step(40_000);
  expect(texts()).not.toContain("没有回应");
});

test.each([
  ["100000001", "ul,100000001,100000000000000"],
  ["100000000", "gl,web_86_1_100000000_1,100000000000000"],
  ["阿 灯,", "gl,web_86_1_阿灯_1,100000000000000"],
])("development builds log in directly: %s", async (typed, line) => {
  await open(new PlatformDebug());
  // The first two rows stand on either side of a limit: 100000001 is sent as a "ul" line,
  // 100000000 as a "gl" line. The third loses its blank and its comma, which would split the line
  // into one field too many.
  login().logininput.text = typed;
  // by the keyboard, twice
  for (let enter = 0; enter < 2; enter++) login().logininput.emit(UIEvent.Submit);
  await game.stage.wait(100);
  expect(TestWebSocket.last.open().sent()).toEqual([line]);
  expect(Storage.get("loginTxtName")).toBe(typed.replace(/[ ,]/g, ""));
});

describe("after the login", () => {
  // Registered while Vitest collects the tests, not when they run, so an overlay exists for the
  // whole of this block.
  const overlay = { Load: vi.fn(), sendMsg: vi.fn() };
  registerClass("game.ui.newPlayerGuide.NewPlayerGuideUI2", Object.assign(class {}, { Ins: overlay }));
  const curtain = { State: ObjectState.Initial, Load: vi.fn(), Release: vi.fn() };

  test.each([
    ["ready first", { finish: true, chapter: 9 }, ["scene"]],
    ["verdict first", { finish: false, chapter: 0 }, ["tutorial", "prologue"]],
    ["ready first", { finish: false, chapter: 2 }, ["tutorial"]],
    ["verdict first", { finish: false, chapter: 3 }, ["scene", "tutorial"]],
    ["verdict first", { finish: false, chapter: 3, res: 1 }, ["way out"]],
  ])("%s, the game goes on as far as the tutorial is: %o", async (order, tutorial, opens) => {
    registerClass("game.ui.loading.LoadingScene", Object.assign(class {}, { Ins: curtain }));
    const prologue = vi.spyOn(
      ModuleManager.Ins.GetModule("game.ui.login.LoginProloguePanel").constructor.prototype,
      "Load",
    );
    // The real panel must not open. The spy sits on the prototype and only records that the
    // prologue was asked for.
    prologue.mockReturnValue(undefined);
    answers["/common/notice"] = 1;
    await open();
    Game.SocketC.Connect("game.test", 80);
    game = Object.assign(game, { server: TestWebSocket.last.open() });
    const messages = [
      () => game.receive(MsgHead.DseAuthState, verdict),
      () => game.receive(MsgHead.DseMainScreenReady),
    ];
    // Verdict and readiness come in both orders, with the tutorial message between them. After two
    // of the three nothing may have opened yet.
    if (order === "ready first") messages.reverse();
    messages[0]();
    game.receive(MsgHead.DseTutorialOpt, { res: 0, ...tutorial });
    expect([curtain.Load, overlay.Load, prologue].some((call) => call.mock.calls.length)).toBe(false);
    messages[1]();
    // the tutorial's own steps are answered with the same message
    game.receive(MsgHead.DseTutorialOpt, { res: 0, ...tutorial });
    // The tutorial message has now come twice. A second start would show up as a second call.
    for (const call of [curtain.Load, overlay.Load, prologue]) expect(call.mock.calls.length).toBeLessThan(2);
    const opened = [
      curtain.Load.mock.calls.length && "scene",
      overlay.Load.mock.calls.length && "tutorial",
      prologue.mock.calls.length && "prologue",
      texts().includes("重新进入") && "way out",
    ];
    expect(opened.filter(Boolean)).toEqual(opens);
    // Holds for the row with an error in `res` too, since the account is kept at the verdict,
    // before the tutorial's state is looked at.
    expect(Storage.get("LOCAL_UID")).toBe("7");
  });
});

test("the second cut-scene stays until the curtain covers it", async () => {
  const curtain = { State: ObjectState.Initial, Load: vi.fn(), Release: vi.fn() };
  registerClass("game.ui.loading.LoadingScene", Object.assign(class {}, { Ins: curtain }));
  const panel = ModuleManager.Ins.GetModule("game.ui.login.LoginProloguePanel");
  panel.setResName("piantou_2", 1);
  panel.Load();
  await game.stage.wait(2000);
  // The panel has asked for the curtain but is still up itself. Only the event that the curtain
  // has closed releases it, so nothing bare is seen in between.
  expect([curtain.Load.mock.calls.length, panel.State]).toEqual([1, ObjectState.Ready]);
  Controller.SendName("CloseDoorEvent");
  expect(panel.State).toBe(ObjectState.Initial);
  // the other tests begin before there is a main scene
  Scenes.Open(Scene);
  Controller.SendName("CloseDoorEvent");
});

test("a new account starts on any server for new ones but the last", () => {
  const chosen = (list: ReturnType<typeof servers>, id = 0) =>
    new Set(Array.from({ length: 60 }, () => getServerItem(list, id).id));
  // Servers 1, 3 and 4 are for new accounts and 4 is the last of them, which leaves 1 and 3. Sixty
  // draws make it practically certain that both turn up.
  expect(chosen(servers(0, 1, 0, 0))).toEqual(new Set([1, 3]));
  expect(chosen(servers(1, 0))).toEqual(new Set([2]));
  // Without any server for new accounts the last one of the list is taken, even a closed one. In
  // the two lines below, a known id wins although its server is closed, and the unknown id 9
  // counts as none.
  expect(chosen(servers(1, 2))).toEqual(new Set([2]));
  expect(chosen(servers(0, 2), 2)).toEqual(new Set([2]));
  expect(chosen(servers(0, 2), 9)).toEqual(new Set([1]));
});

test.each([
  [0, []],
  [100, ["1-100"]],
  [101, ["1-100", "101-101"]],
])("%i servers stand in blocks of a hundred", (count, titles) => {
  const tabs = serverTabs(servers(...Array(count).fill(1)));
  // The first tab is not a block of servers and is left out. With 101 servers the last block holds
  // a single one and is still titled as a range.
  expect(tabs.slice(1).map(({ title }) => title)).toEqual(titles);
});
