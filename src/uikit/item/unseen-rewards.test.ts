/*
 * Follows the drops of an answer from the server to the pop-up: when nobody looks at them, when
 * somebody does so late, during a fight and after a lost connection. A test usually sends with
 * `claim`, replies with `answer` and reads the pop-up with `shown`. The bare import of
 * unseen-rewards adds the listeners that all this relies on.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { BaseControl, Controller, Load, Scenes } from "#framework";
import { type MDropList, MsgHead } from "#protocol";
import { Drop } from "#rules";
import { Game, send, untilShown } from "#runtime";
import { createTestGame, type TestGame, TestWebSocket } from "#runtime/testing/index";
import "../testing";
import { MultipleRewards } from "./multiple-rewards";
import "./unseen-rewards";

let game: TestGame;
/** The counts in the pop-up. */
const shown = () => {
  // A pop-up that isn't on the stage gives undefined, which tells "not shown" from an empty list.
  const popUp = Game.Module.Get(MultipleRewards);
  return popUp.onStage ? popUp.data?.map(({ id, count }) => [id, count]) : undefined;
};
const drops = [{ type: 1, index: 7, amount: 3 }];
const claim = () => send(MsgHead.DceMailOpt, { type: 2, id: "1" });
const answer = () => game.receive(MsgHead.DseMailOpt, { type: 2, drops: { drops } });

beforeEach(() => {
  vi.restoreAllMocks();
  game = createTestGame({ item: { 7: { Name_l: "charm" }, 8: { Name_l: "lamp" } } });
  game.receive(MsgHead.DseMainScreenReady);
});

test("what an answer brings is shown though everybody has left", () => {
  claim();
  answer();
  expect(shown()).toEqual([[7, 3]]);
  // only what the player has asked for
  Game.Module.Get(MultipleRewards).Release();
  answer();
  expect(shown()).toBeUndefined();
});

test("whoever is open shows it in his own way, also later", () => {
  let reveal = () => {};
  // `untilShown` is called while the answer is being handled, and the drops are read later inside
  // `show`. Until then `claim` returns false; afterwards it is true, and the pop-up stays shut
  // because the drops have been looked at.
  Controller.once(MsgHead.DseMailOpt.id, ({ Body }) => {
    const show = untilShown();
    reveal = () => show(() => Drop.getDropDataList(Body.drops));
  });
  claim();
  answer();
  expect([claim(), shown()]).toEqual([false, undefined]);
  reveal();
  expect([claim(), shown()]).toEqual([true, undefined]);
});

test("a panel whose files take their time may look at it last", () => {
  let arrive = () => {};
  // Keeps the callback instead of loading, so the test decides with `arrive` when the panel's
  // files are there and its `OnLoad` may run.
  vi.spyOn(Load.Ins(), "load").mockImplementation((_list, done) => {
    arrive = () => done(null);
    return 0;
  });
  let drops: MDropList | null = null;
  class Result extends BaseControl {
    override OnLoad(): void {
      super.OnLoad();
      Drop.getDropDataList(drops);
    }
  }
  Controller.once(MsgHead.DseMailOpt.id, ({ Body }) => {
    drops = Body.drops;
    new Result().Load();
  });
  claim();
  answer();
  expect(claim()).toBe(false);
  arrive();
  expect([shown(), claim()]).toEqual([undefined, true]);
});

test("in a fight it waits for the end", () => {
  const inFight = vi.spyOn(Scenes, "isStringScene").mockReturnValue(true);
  claim();
  answer();
  expect(shown()).toBeUndefined();
  // The fight has to be over before the event is sent: `afterFight` asks again when it hears it,
  // and would otherwise wait for the next one.
  inFight.mockReturnValue(false);
  Controller.SendName("OpenDoorEvent");
  expect(shown()).toEqual([[7, 3]]);
});

// Item 7 goes from 1 to 4, a gain of 3; item 8 falls from 5 to 2 and isn't listed. Without an act
// under way no belongings were noted at the break, so nothing is compared.
test.each([
  ["an act", claim, [[7, 3]]],
  ["nothing", () => {}, undefined],
])("when the answer to %s was lost with the connection, the next login's bag tells what came", (_, act, gained) => {
  const bag = (...amounts: number[]) =>
    game.receive(MsgHead.DseStorageList, { type: 1, items: amounts.map((amount, i) => ({ tid: 7 + i, amount })) });
  bag(1, 5);
  act();
  TestWebSocket.last.close();
  game.stage.step(3000);
  // The reconnect has made a new socket, and what `game` receives from here on has to come through
  // that one.
  Object.assign(game, { server: TestWebSocket.last.open() });
  bag(4, 2);
  game.receive(MsgHead.DseMainScreenReady);
  expect(shown()).toEqual(gained);
});
