/*
 * Plays requests and server answers through a whole test game and checks which requests may leave,
 * and when. A test sends something, lets the server answer with `game.receive`, and sends the same
 * again: the result, true or false, tells whether the act is free. `game.sent()` hands out what
 * has reached the server since it was last called, so a bare call throws away what came before.
 * Waiting times pass through `game.stage.step`.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { BaseControl, Controller, Load } from "#framework";
import { type MessageHead, MsgHead } from "#protocol";
import { readRequest } from "#protocol/requests/kinds";
import { createTestGame, type TestGame, TestWebSocket } from "../testing/index";
import { GetClass, send, sendTogether } from "./protobuf";

let game: TestGame;
const names = () => game.sent().map(([name]) => name);

beforeEach(() => {
  vi.restoreAllMocks();
  game = createTestGame();
  // A login is over before each test begins. What the game sends because of it is thrown away on
  // the next line, else the lists compared below would start with it.
  game.receive(MsgHead.DseMainScreenReady);
  game.sent();
});

/**
 * Type 2 makes this an act, while type 1 of the same message is a question: the operation decides,
 * not the name alone.
 */
const buy = () => send(MsgHead.DceShopOpt, { type: 2, shopid: 1, count: 1 });

test("of every request it is known whether it asks or acts, and what acts leaves once", () => {
  const heads = Object.values(MsgHead as unknown as Record<string, MessageHead | string>);
  const requests = heads.filter((head): head is MessageHead => typeof head !== "string" && /^Dce/.test(head.name));
  // An empty list would let the loop pass without having checked anything.
  expect(requests.length).toBeGreaterThan(100);
  for (const head of requests) {
    const { kind } = readRequest(head.name, {});
    // The name is part of the key, so no request here blocks another one. A second question, or a
    // message that only tells, leaves as well; an act is held by its unanswered twin.
    expect([head.name, send(head), send(head)]).toEqual([head.name, true, kind !== "acts"]);
  }
});

describe("an act", () => {
  // The refusal and the empty answer name no operation, so they count for the purchase that waits.
  // Type 1 names an operation that nobody waits for, and the purchase stays held.
  test.each([
    ["its answer", { type: 2 }, true],
    ["its refusal, which may hold nothing but its code", { res: 7 }, true],
    ["an answer that doesn't say to what", {}, true],
    ["news that nobody asked for", { type: 1 }, false],
  ])("leaves once; after %s the next one does: %j, %s", (_, answer, isFree) => {
    expect([buy(), buy()]).toEqual([true, false]);
    game.receive(MsgHead.DseShopOpt, answer);
    expect(buy()).toBe(isFree);
    expect(names()).toEqual(Array(isFree ? 2 : 1).fill("DceShopOpt"));
  });

  test("waits for its own answer, and no other operation for it", () => {
    const develop = (action: number) => send(MsgHead.DceSpiritDevelop, { id: 1, action });
    // The action is part of the key, so 1 and 7 wait side by side. Once 7 is answered it leaves
    // anew and now stands behind 1, which is why the refusal without an action frees 1.
    expect([develop(1), develop(7), develop(1)]).toEqual([true, true, false]);
    game.receive(MsgHead.DseSpiritDevelop, { action: 7 });
    expect([develop(7), develop(1)]).toEqual([true, false]);
    // in the order in which they left
    game.receive(MsgHead.DseSpiritDevelop, { code: 5 });
    expect([develop(7), develop(1)]).toEqual([false, true]);
  });

  test("is free after an answer that has another number for it", () => {
    const claim = () => send(MsgHead.DceNewplayerSevendayOpt, { optype: 2, param: 1 });
    claim();
    // Matching by the bare numbers, 3 against 2, would find no request, and the claim would stay
    // held.
    game.receive(MsgHead.DseNewplayerSevendayOpt, { optype: 3 });
    expect(claim()).toBe(true);
  });

  test("hears its answer once, whoever else does", () => {
    const told = vi.fn();
    send(MsgHead.DceSetRole, { type: 4 }, told);
    game.receive(MsgHead.DseSetRole, { type: 4, res: 3 });
    game.receive(MsgHead.DseSetRole, { type: 4 });
    // The first answer takes the request off the waiting list. The second finds none there and
    // goes to the other listeners alone.
    expect(told.mock.calls).toEqual([[expect.objectContaining({ res: 3 })]]);
  });

  test("waits until the last one's result stands on the screen, but not for ever", () => {
    let arrive = () => {};
    // Files arrive when the test calls `arrive`. Until then the Result panel is loading, and the
    // answer doesn't count as shown.
    vi.spyOn(Load.Ins(), "load").mockImplementation((_list, done) => {
      arrive = () => done(null);
      return 0;
    });
    class Result extends BaseControl {}
    Controller.once(MsgHead.DseSummon.id, () => new Result().Load());
    const draw = () => send(MsgHead.DceSummon, { id: 1, mode: 2 });
    draw();
    game.receive(MsgHead.DseSummon, { mode: 2 });
    expect(draw()).toBe(false);
    arrive();
    expect(draw()).toBe(true);
    Controller.once(MsgHead.DseSummon.id, () => new Result().Load());
    game.receive(MsgHead.DseSummon, { mode: 2 });
    expect(draw()).toBe(false);
    // The second panel's files never come. Telling gives up on them after 30 s, so the act is free
    // at 31 s.
    game.stage.step(31_000);
    expect(draw()).toBe(true);
  });

  test("that is never answered is free after half a minute, when its state has been told", () => {
    const draw = () => {};
    // An answered question is asked again only if somebody listens for its answer. Without this
    // listener the shop's state wouldn't be asked for below.
    Controller.Add(MsgHead.DseShopOpt.id, draw);
    send(MsgHead.DceShopOpt, { type: 1 });
    game.receive(MsgHead.DseShopOpt, { type: 1 });
    buy();
    game.sent();
    game.stage.step(25_000);
    expect([buy(), names().filter((name) => name !== "DceHeartbeat")]).toEqual([false, []]);
    game.stage.step(6000);
    // 25 s and 6 s make 31, just past the patience of 30 s. The question goes before the
    // heartbeat, so by the time the heartbeat is answered the state has been told, and only then
    // is the act given up.
    expect(game.sent()).toEqual([
      ["DceShopOpt", { type: 1 }],
      ["DceHeartbeat", {}],
    ]);
    expect(buy()).toBe(false);
    game.receive(MsgHead.DseShopOpt, { type: 1 });
    game.receive(MsgHead.DseHeartbeat, { time: 1 });
    expect(buy()).toBe(true);
    Controller.Remove(MsgHead.DseShopOpt.id, draw);
  });

  test.each([
    ["after a new login", () => game.receive(MsgHead.DseMainScreenReady), 1],
    [
      "when others are answered after half a minute",
      () => {
        game.stage.step(31_000);
        game.receive(MsgHead.DseHeartbeat, { time: 1 });
      },
      1,
    ],
    ["once it is answered, never", () => game.receive(MsgHead.DseShopOpt, { type: 2 }), 0],
  ])("says that its answer won't come: %s", (_, happen, times) => {
    const [told, lost] = [vi.fn(), vi.fn()];
    send(MsgHead.DceShopOpt, { type: 2 }, told, lost);
    happen();
    // One more login shows that neither callback is called a second time.
    game.receive(MsgHead.DseMainScreenReady);
    expect([told, lost].map(({ mock }) => mock.calls.length)).toEqual([1 - times, times]);
  });

  test("that is answered at the last moment isn't lost", () => {
    const lost = vi.fn();
    send(MsgHead.DceSetRole, { type: 4 }, undefined, lost);
    // By now the heartbeat is out and its answer would end the act. The act's own answer comes
    // first and takes it off the list, so nothing is left to lose.
    game.stage.step(31_000);
    game.receive(MsgHead.DseSetRole, { type: 4 });
    game.receive(MsgHead.DseHeartbeat, { time: 1 });
    expect(lost).not.toHaveBeenCalled();
  });

  test("keeps those together that belong together", () => {
    const both = () =>
      sendTogether([
        GetClass(MsgHead.DceShopOpt, { type: 2, shopid: 1, count: 1 }),
        GetClass(MsgHead.DceGuildBigEarthOpt, { type: 2 }) as never,
      ]);
    expect([both(), both(), buy()]).toEqual([true, false, false]);
    game.receive(MsgHead.DseShopOpt, { type: 2 });
    // The pair is refused as a whole while its guild half waits. Had the shop half left alone, the
    // purchase right after it would be held.
    expect([both(), buy()]).toEqual([false, true]);
  });
});

describe("after a new login", () => {
  const comeBack = () => {
    TestWebSocket.last.close();
    // The new connection is made about 2 s after the drop, so `last` is another socket after 3 s.
    // `game` stays the same object and only gets the new server, which `receive` and `sent` then
    // use.
    game.stage.step(3000);
    game = Object.assign(game, { server: TestWebSocket.last.open() });
    game.receive(MsgHead.DseMainScreenReady);
    return game.sent().filter(([name]) => name !== "DceChamptionShipsOpt");
  };

  test("acts are free again, and questions are asked once more while somebody shows the answers", () => {
    class Board extends BaseControl {
      override OnLoad(): void {
        super.OnLoad();
        this.listen(MsgHead.DseRankList, () => {});
        send(MsgHead.DceRankList, { type: 1 });
      }
    }
    const board = new Board();
    board.Load();
    buy();
    game.sent();
    // The question is still unanswered, so it is asked again in any case. The purchase isn't
    // repeated: the server may have carried it out already.
    expect(comeBack()).toEqual([["DceRankList", { type: 1 }]]);
    expect(buy()).toBe(true);
    game.sent();
    game.receive(MsgHead.DseRankList, { type: 1 });
    expect(comeBack()).toEqual([["DceRankList", { type: 1 }]]);
    // An unanswered question would be asked again even with nobody listening, so it needs its
    // answer before the panel goes.
    game.receive(MsgHead.DseRankList, { type: 1 });
    board.Release();
    expect(comeBack()).toEqual([]);
  });

  test("panels draw what it told", () => {
    const draw = vi.fn();
    class Board extends BaseControl {
      override OnLoad(): void {
        super.OnLoad();
        this.drawOn(draw);
      }
    }
    new Board().Load();
    comeBack();
    expect(draw).toHaveBeenCalledTimes(2);
  });
});
