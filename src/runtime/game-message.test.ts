/*
 * Sends server messages through the dispatcher and notes who hears them, in which order, and what
 * the store holds at that moment. Handlers added with onMessage can't be taken out again, so each
 * test uses a message of its own; otherwise the handlers of one would run in the next.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Component } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "./game";
import { keepWhenRefused, onMessage } from "./game-message";
import { createTestGame, type TestGame } from "./testing";

let game: TestGame;

beforeEach(() => {
  vi.restoreAllMocks();
  game = createTestGame();
});

test("a message reaches the store, then its handlers, then its listeners", () => {
  const steps: unknown[] = [];
  const stored = () => Game.GameData.getValue(MsgHead.DseGuildHelpNotify)?.name;
  onMessage(MsgHead.DseGuildHelpNotify, (_id, { name }, previous) => steps.push([1, name, previous?.name, stored()]));
  onMessage(MsgHead.DseGuildHelpNotify, (id) => {
    steps.push([2, stored()]);
    // Removes the message in the middle of its dispatch. The listener still gets it, because the
    // dispatcher holds it itself, but finds nothing in the store.
    Game.GameData.remove(id);
  });
  Game.SocketC.Add(MsgHead.DseGuildHelpNotify, ({ Body }) => steps.push([3, Body.name, stored()]));

  game.receive(MsgHead.DseGuildHelpNotify, { name: "a" });
  game.receive(MsgHead.DseGuildHelpNotify, { name: "b" });
  expect(steps.slice(0, 3)).toEqual([
    [1, "a", undefined, "a"],
    [2, "a"],
    [3, "a", undefined],
  ]);
  // There is no previous message although "a" came before, since the second handler had removed it
  // from the store.
  expect(steps[3]).toEqual([1, "b", undefined, "b"]);
});

test("whoever fails on a message harms nobody else", () => {
  const complain = vi.spyOn(console, "error").mockReturnValue();
  const heard: string[] = [];
  const fail = () => {
    throw new Error("broken panel");
  };
  onMessage(MsgHead.DseGuildBeKick, fail);
  onMessage(MsgHead.DseGuildBeKick, () => heard.push("handler"));
  Game.SocketC.Add(MsgHead.DseGuildBeKick, fail);
  const panel = new Component();
  panel.listen(MsgHead.DseGuildBeKick, fail);
  Game.SocketC.Add(MsgHead.DseGuildBeKick, () => heard.push("listener"));

  game.receive(MsgHead.DseGuildBeKick);
  game.receive(MsgHead.DseGuildBeKick);
  expect(heard).toEqual(["handler", "listener", "handler", "listener"]);
  // One handler, one listener and one component fail on each of the two messages: 3 × 2 = 6.
  expect(complain).toHaveBeenCalledTimes(6);

  Game.SocketC.Remove(MsgHead.DseGuildBeKick, fail);
  game.receive(MsgHead.DseGuildBeKick);
  // The handler and the component still fail, so the third message brings 6 + 2 = 8.
  expect(complain).toHaveBeenCalledTimes(8);
});

test("a refusal with nothing but its code takes nothing away", () => {
  keepWhenRefused(MsgHead.DseShopOpt, "buylist");
  const bought = () => Game.GameData.getValue(MsgHead.DseShopOpt)?.buylist.map(({ shopid }) => shopid);
  game.receive(MsgHead.DseShopOpt, { res: 5 });
  // Nothing came before this refusal, so there is no list to keep.
  expect(bought()).toEqual([]);
  game.receive(MsgHead.DseShopOpt, { type: 1, buylist: [{ shopid: 7 }] });
  game.receive(MsgHead.DseShopOpt, { type: 2, res: 5 });
  // The refusal brings no list, so it takes over [7] from the message before it.
  expect(bought()).toEqual([7]);
  // With neither res nor code this isn't a refusal, and its empty list replaces the old one.
  game.receive(MsgHead.DseShopOpt, { type: 1 });
  expect(bought()).toEqual([]);
});
