/*
 * Checks how the connection to the game server is made, watched and made again, and what the
 * player is told when that fails. A test logs in through a `Connection`, plays the server's part
 * on `TestWebSocket`, and lets time pass with `game.stage.step`. Then it looks at the sockets
 * made, the text or messages sent, and the dialog or floating text in `shown`. The first tests use
 * a `Connection` of their own that is put on the bus by hand; those of the session use the shared
 * `DEV` and go through the real login messages.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { Clock } from "#engine";
import { Config, Controller, Dates } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "../game";
import { MaximizationEvent } from "../game-message";
import { GetClass } from "../net/protobuf";
import { Socket, socket } from "../net/socket";
import { gameData } from "../store";
import { createTestGame, serverFrame, type TestGame, TestWebSocket } from "../testing";
import { shown, useTestDialogs } from "../testing/dialogs";
import { Connection, DEV } from "./connection";

/**
 * The body of a login that succeeds. Its time and zone become the game's server clock, 1000, and
 * its time zone, 8.
 */
const verdict = { pass: true, type: 0, banendtime: "", time: 1000, zone: 8, uid: "7", gmenable: false };
/**
 * The store keeps messages under their id as a string. Whether this one is there decides if a
 * dropped connection comes back.
 */
const ready = String(MsgHead.DseMainScreenReady.id);

let game: TestGame;
let connection: Connection;

beforeEach(() => {
  vi.restoreAllMocks();
  game = createTestGame();
  // Each text is different, so a test can tell by it which dialog has opened.
  Game.language = {
    common: {
      confirm_socketClose: "closed",
      confirm_socketConnectTimeOut: "no answer",
      confirm_01: "stopped",
      confirm_outage: "still trying",
      requestLost: "once more",
    },
  };
  Config.isMaxScene = true;
  // All tests share this socket, and its `Connect` does nothing while a connection is open. One
  // left over would keep the next login from making its own.
  socket.Close();
  // the last test's session has had its say
  useTestDialogs();
  TestWebSocket.made = [];
  connection = new Connection();
  for (const event of [Socket.SocketClose, Socket.SocketIO_ERROR])
    Controller.Add(event, connection.dropped, connection);
  // Vitest runs the returned function after each test. Without it the old connection would go on
  // answering drops, and its login timeout could open a dialog in a later test.
  return () => {
    for (const event of [Socket.SocketClose, Socket.SocketIO_ERROR])
      Controller.Remove(event, connection.dropped, connection);
    connection.clearEventConnectOuttime();
  };
});

/** Connections made since the login, after everything that may be under way. */
function connectionsAfter(ms: number): number {
  // The login's own socket is the one subtracted, so 0 means that nothing has been made since.
  game.stage.step(ms);
  return TestWebSocket.made.length - 1;
}

describe("a dropped connection", () => {
  test.each<[comes: "back" | "not back", when: string, change: () => void]>([
    ["back", "the game is running", () => {}],
    ["not back", "before the main screen", () => gameData.remove(ready)],
    ["not back", "in the background", () => (Config.isMaxScene = false)],
    ["not back", "after the server stopped", () => (connection.isRCon = false)],
  ])("comes %s when it drops %s", (comes, _, change) => {
    connection.c2Server2UID("7", "secret", "game.test", "80");
    // Puts the message straight into the store, as if the main screen had been reached, without
    // playing the whole login.
    gameData.push(ready, {});
    TestWebSocket.last.open();
    change();
    TestWebSocket.last.close();
    // The new connection comes between 1.9 s and 2.1 s after the drop. The 10 s that follow show
    // that no further one is made while the new one is still opening, and that the other cases
    // don't just come later.
    expect(connectionsAfter(1900)).toBe(0);
    expect(connectionsAfter(200)).toBe(comes === "back" ? 1 : 0);
    expect(connectionsAfter(10000)).toBe(comes === "back" ? 1 : 0);
  });

  test("comes back once for an error and a close, and again when that fails", () => {
    connection.c2Server2UID("7", "secret", "game.test", "80");
    gameData.push(ready, {});
    const drop = () => {
      TestWebSocket.last.onerror?.();
      TestWebSocket.last.close();
    };
    drop();
    expect(connectionsAfter(2100)).toBe(1);
    drop();
    // Two errors and two closes in a row still lead to a single attempt, which makes two since the
    // login.
    drop();
    expect(connectionsAfter(2100)).toBe(2);
    expect(TestWebSocket.last.open().sent()).toEqual(["ul,7,secret"]);
    expect(connectionsAfter(5000)).toBe(2);
  });

  test("comes back when the app returns to the foreground, but an open one stays", () => {
    connection.c2Server2UID("7", "secret", "game.test", "80");
    gameData.push(ready, {});
    TestWebSocket.last.open();
    // The connection is open, so asking for a new one changes nothing.
    connection.RCon();
    expect(connectionsAfter(3000)).toBe(0);
    Config.isMaxScene = false;
    Clock.pause();
    TestWebSocket.last.close();
    // The app is away for 40 s, longer than the 30 s after which a login without an answer opens
    // its dialog. Back in front, it makes one connection and shows no dialog.
    game.stage.step(40000);
    Config.isMaxScene = true;
    connection.RCon();
    Clock.resume();
    expect(connectionsAfter(2100)).toBe(1);
    expect(shown.question).toBeNull();
  });

  test.each([
    ["ticket", () => connection.c2Server2UID("7", "secret", "game.test", "80"), "ul,7,secret", "ul,7,4321"],
    [
      "direct",
      () => connection.c2Server("7", "game.test", "80", 5),
      "gl,web_86_1_7_5,100000000000000",
      "gl,web_86_1_7_1,100000000000000",
    ],
  ])("logs in again in its own way (%s)", (_, login, first, second) => {
    login();
    expect(TestWebSocket.last.open().sent()).toEqual([first]);
    gameData.push(ready, {});
    // The ticket login takes the time of the last heartbeat, 4321, when it comes back. The direct
    // one doesn't use it: there the last number of the name goes from 5 to 1.
    gameData.push(String(MsgHead.DseHeartbeat.id), { time: 4321 });
    TestWebSocket.last.close();
    game.stage.step(2100);
    expect(TestWebSocket.last.open().sent()).toEqual([second]);
  });
});

test.each([
  ["isn't made", () => {}],
  ["gets no verdict", () => TestWebSocket.last.open()],
  [
    "stays without the player's data",
    () => {
      TestWebSocket.last.open().deliver(serverFrame(MsgHead.DseAuthState, verdict));
      // Messages are handled on the next frame, not on arrival, so some time has to pass before
      // the heartbeat follows.
      game.stage.step(50);
      TestWebSocket.last.deliver(serverFrame(MsgHead.DseHeartbeat, { time: 1000 }));
    },
  ],
])("a connection that %s ends in a dialog after 30 s", (_, happen) => {
  connection.c2Server2UID("7", "secret", "game.test", "80");
  happen();
  // The two steps end at 29.8 s and 30.1 s, one on each side of the limit. The 50 ms that the
  // third case has used already move them to 29.85 s and 30.15 s, which changes nothing.
  game.stage.step(29800);
  expect(shown.question).toBeNull();
  game.stage.step(300);
  expect(shown.question).toMatchObject({ text: "no answer", isNotice: true });
});

describe("the session", () => {
  const login = () => {
    DEV.c2Server2UID("7", "secret", "game.test", "80");
    // The login makes a new socket, so `game` has to be given its server before `receive` and
    // `sent` can reach it. The next line drops the login text.
    game = Object.assign(game, { server: TestWebSocket.last.open() });
    game.sent();
    game.receive(MsgHead.DseAuthState, verdict);
  };
  const names = () => game.sent().map(([name]) => name);

  test("beats every 30 s, once however often the login repeats", () => {
    vi.spyOn(console, "debug").mockReturnValue();
    login();
    expect([names(), Math.floor(Config.ServerTimer), Config.ServerZone]).toEqual([
      ["DceHeartbeat", "DceSystemType"],
      1000,
      8,
    ]);
    game.receive(MsgHead.DseAuthState, verdict);
    game.receive(MsgHead.DseMainScreenReady);
    expect(game.sent().pop()).toEqual(["DceChamptionShipsOpt", { type: 2 }]);
    game.receive(MsgHead.DseAuthState, verdict);
    expect(names()).toEqual(["DceHeartbeat"]);
    // Several verdicts have come by now. If each had started a beat of its own, 30 s would bring
    // more than one heartbeat.
    for (let beat = 1; beat <= 2; beat++) {
      game.receive(MsgHead.DseHeartbeat, { time: 1000 + 30 * beat });
      game.stage.step(30000);
      expect(names()).toEqual(["DceHeartbeat"]);
    }
    game.receive(MsgHead.DseAuthState, { ...verdict, gmenable: true });
    game.receive(MsgHead.DseHeartbeat, { time: 1061 });
    // With `gmenable` set, a single heartbeat is sent in all this time. After a request another
    // one follows within 30 s.
    game.stage.step(60000);
    expect(names()).toEqual(["DceHeartbeat"]);
    GetClass(MsgHead.DceRankList).send();
    game.stage.step(30000);
    expect(names()).toEqual(["DceRankList", "DceHeartbeat"]);
  });

  test.each([
    [1000, 1000.9],
    [1002, 1002],
  ])("told %i, a clock that shows 1000.9 goes on from %d", (time, expected) => {
    // The login sets the clock to 1000 when 5000 ms have passed, and at 5900 ms it shows 1000.9. A
    // heartbeat that says 1000 agrees with that in whole seconds, so the clock isn't set back. One
    // that says 1002 moves it on by 1.1.
    const passed = vi.spyOn(performance, "now").mockReturnValue(5000);
    // other tests may have left it just beside
    Config.ServerTimer = 0;
    login();
    passed.mockReturnValue(5900);
    const before = Dates.GetServerAccurateTime();
    game.receive(MsgHead.DseHeartbeat, { time });
    expect(Dates.GetServerAccurateTime() - before).toBeCloseTo(expected - 1000.9);
  });

  test("comes back when nothing follows a heartbeat, and tells that a request was lost", () => {
    login();
    game.receive(MsgHead.DseMainScreenReady);
    game.receive(MsgHead.DseHeartbeat, { time: 1000 });
    // the browser never hears of the break
    const { server } = game;
    // No close event will come from this socket, so the silence after a heartbeat is the only sign
    // of the break.
    server.close = () => {};
    game.stage.step(30000);
    GetClass(MsgHead.DceMailOpt).send();
    // A heartbeat has left at 30 s. After 14 s without an answer the socket is still kept; after
    // 18 s there is a new one.
    game.stage.step(14000);
    expect(TestWebSocket.last).toBe(server);
    game.stage.step(4000);
    expect([TestWebSocket.last === server, TestWebSocket.last.open().sent(), shown.floating]).toEqual([
      false,
      ["ul,7,1000"],
      [],
    ]);
    // These go to `TestWebSocket.last` directly, since `game` still holds the server of the dead
    // connection.
    const entrance = [serverFrame(MsgHead.DseAuthState, verdict), serverFrame(MsgHead.DseMainScreenReady)];
    TestWebSocket.last.deliver(...entrance);
    game.stage.step(100);
    // The mail request never got its answer, and the new login is when the player hears of it.
    expect(shown.floating).toEqual(["once more"]);
    // the next drop loses nothing
    TestWebSocket.last.deliver(serverFrame(MsgHead.DseHeartbeat, { time: 1020 }));
    TestWebSocket.last.close();
    game.stage.step(3000);
    TestWebSocket.last.open().deliver(...entrance);
    game.stage.step(100);
    // Still one entry: nothing was waiting when the second drop came, so nothing is added.
    expect(shown.floating).toEqual(["once more"]);
  });

  test("looks after the connection when the app is seen again", () => {
    login();
    game.receive(MsgHead.DseMainScreenReady);
    game.receive(MsgHead.DseHeartbeat, { time: 1000 });
    game.sent();
    const { server } = game;
    // The app doesn't wait for the next regular beat: it sends a heartbeat at once, and with no
    // answer to it the socket is replaced within 18 s.
    Controller.SendName(MaximizationEvent);
    expect(names()).toEqual(["DceHeartbeat"]);
    game.stage.step(18_000);
    expect(TestWebSocket.last).not.toBe(server);
  });

  test("that stays away for 10 s says so, until it is back", () => {
    login();
    game.receive(MsgHead.DseMainScreenReady);
    TestWebSocket.last.close();
    // Each round lets one new connection be made and fail. The dialog is looked for at 0, 3 and 6
    // s, and the step after the loop ends at 12 s, past the limit of 10 s.
    for (let trial = 0; trial < 3; trial++) {
      expect(shown.question).toBeNull();
      game.stage.step(3000);
      TestWebSocket.last.close();
    }
    game.stage.step(3000);
    expect(shown.question).toMatchObject({ text: "still trying", isNotice: false });
    const entrance = [serverFrame(MsgHead.DseAuthState, verdict), serverFrame(MsgHead.DseMainScreenReady)];
    TestWebSocket.last.open().deliver(...entrance);
    game.stage.step(100);
    // Coming back takes the dialog away without the player's doing.
    expect(shown.question).toBeNull();
  });

  test.each([
    ["is lost", "closed", () => {}],
    ["is stopped", "maintenance", () => game.receive(MsgHead.DseSendStopSever, { type: 2, param: ["maintenance"] })],
  ])("that %s between login and main screen says so, and nothing else later", (_, reason, happen) => {
    login();
    happen();
    TestWebSocket.last.close();
    // Goes beyond the 30 s of the login timeout, whose "no answer" must not replace the reason
    // already shown.
    game.stage.step(31_000);
    expect(shown.question?.text).toBe(reason);
  });

  test("that the server refuses or stops leaves only the way out", () => {
    DEV.c2Server2UID("7", "secret", "game.test", "80");
    game = Object.assign(game, { server: TestWebSocket.last.open() });
    game.receive(MsgHead.DseAuthState, { ...verdict, pass: false });
    const refusal = shown.question;
    expect(refusal).not.toBeNull();
    TestWebSocket.last.close();
    game.stage.step(5000);
    // Compares the object itself: a second dialog with the same text would fail here, too.
    expect(shown.question).toBe(refusal);

    // While this is false a drop isn't followed by a new connection, and the last check would pass
    // without the stop message having done anything.
    DEV.isRCon = true;
    login();
    game.receive(MsgHead.DseMainScreenReady);
    game.receive(MsgHead.DseSendStopSever, { type: 2, param: ["maintenance"] });
    expect(shown.question).toMatchObject({ text: "maintenance", isNotice: true });
    // The list also holds the sockets of the first half, so the count is compared with what it was
    // before the drop. A new connection would have come after about 2 s.
    const { length } = TestWebSocket.made;
    TestWebSocket.last.close();
    game.stage.step(5000);
    expect(TestWebSocket.made).toHaveLength(length);
  });

  test("goes on when the verdict came while the page was hidden", () => {
    DEV.c2Server2UID("7", "secret", "game.test", "80");
    // Stops the frames but not the socket: the answers arrive and wait unread until the clock
    // resumes. Meanwhile 60 s pass, twice the login timeout, and no dialog may be left from it.
    Clock.pause();
    const answers = [serverFrame(MsgHead.DseAuthState, verdict), serverFrame(MsgHead.DseMainScreenReady)];
    TestWebSocket.last.open().deliver(...answers);
    game.stage.step(60000);
    Clock.resume();
    game.stage.step(100);
    expect(shown.question).toBeNull();
  });

  test.each([
    [[false, true], true],
    [[false], false],
  ])("lets players recharge only where the server says so (%j)", (windows, isAllowed) => {
    // `Config` is shared by the tests, and the second case leaves this false. Vitest runs the
    // callback even if the test fails.
    onTestFinished(() => void Object.assign(Config, { IsIosRecharge: true }));
    login();
    game.receive(MsgHead.DseExamineState, { windows });
    expect(Config.IsIosRecharge).toBe(isAllowed);
  });
});
