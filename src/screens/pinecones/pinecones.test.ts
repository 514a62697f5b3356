/*
 * Plays the wheel and the exchange dialog by taps, fed answers and stepped time. The setup gives
 * one silver cone and twelve places whose amounts tell them apart, so an answered amount names the
 * place where the light must rest. The wheel tests follow the course from request to answer, stop
 * and reward, and the last test runs the amount buttons through prices, limits and scores.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { MsgHead } from "#protocol";
import { byId, createTestGame, type TestGame } from "#runtime/testing/index";
import { BagManager } from "#uikit";
import { openPanel, told } from "../testing";
import { SongGuoPanel } from "./song-guo-panel";
import { SongGuoQueRenUI } from "./song-guo-que-ren-ui";

const SILVER = 1039;
/**
 * Count is 100 times the place, so a drop of 700 matches place 7 alone, whose id is 8.
 */
const places = Array.from({ length: 12 }, (_, place) => {
  const row = { Pinecone_type: 2, Location: place, Type: 4, Item: 0, Count: 100 * place, Label: 0, Share: 1 };
  return { id: place + 1, ...row };
});

let game: TestGame;
beforeEach(() => {
  game = createTestGame({
    pinecone_data: byId(places),
    item: { [SILVER]: { id: SILVER, Name_l: "" }, 1014: { id: 1014, Name_l: "" } },
    err_code: { 5: { ErrorWords_l: "refused" }, 1000052: { ErrorWords_l: "no more" } },
  });
  game.receive(MsgHead.DseStorageList, { type: 1, items: [{ tid: SILVER, amount: 1 }] });
  told();
});

const used = ["DceUseItem", { tid: SILVER, amount: 1, msgType: -1 }];

test("the wheel takes one cone for a double tap, and lets go of the light after a refusal or a new login", () => {
  const panel = openPanel(game, SongGuoPanel, { panelType: [2] });
  // Both taps hit the same point, whatever lies there by then. sent hands out the requests and
  // empties them, so one entry means the second tap sent nothing.
  const play = () => {
    const { x, y } = panel.startBtn.localToGlobal(50, 50);
    game.stage.tap(x, y);
    game.stage.tap(x, y);
    return game.sent();
  };
  game.sent();
  expect(play()).toEqual([used]);
  expect(play()).toEqual([]);
  game.receive(MsgHead.DseUseItem, { code: 5 });
  expect([told(), panel.startBtn.enabled, panel.btnClose.enabled]).toEqual([[], true, true]);
  expect(play()).toEqual([used]);
  // somebody else's use of a thing
  game.receive(MsgHead.DseUseItem, { msgType: 1, tid: 1014, amount: 1 });
  // An answer with another tid and msgType must not start the run, or the stop button would show.
  expect(panel.endBtn.visible).toBe(false);
  game.receive(MsgHead.DseMainScreenReady, {});
  game.sent();
  // the first tap leaves what that use has brought
  game.stage.step(400);
  expect(play()).toEqual([used]);
});

test("the light runs until it is stopped, and rests on what came", () => {
  const panel = openPanel(game, SongGuoPanel, { panelType: [2] });
  game.stage.tap(panel.startBtn);
  const drops = [{ type: 4, index: 0, amount: 700 }];
  game.receive(MsgHead.DseUseItem, { msgType: -1, tid: SILVER, amount: 1, list: { drops } });
  // The stop button opens 2,000 ms after the answer: still shut at 1,800, open at 2,200.
  game.stage.step(1800);
  expect([panel.endBtn.visible, panel.endBtn.enabled]).toEqual([true, false]);
  game.stage.step(400);
  game.stage.tap(panel.endBtn);
  game.stage.step(2050);
  expect(panel.pinecone_item_7.getPart("light")).toMatchObject({ alpha: 1 });
});

test("whoever leaves while the light runs sees what came", () => {
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReset().mockReturnValue();
  const panel = openPanel(game, SongGuoPanel, { panelType: [2] });
  game.stage.tap(panel.startBtn);
  const drops = [{ type: 4, index: 0, amount: 700 }];
  game.receive(MsgHead.DseUseItem, { msgType: -1, tid: SILVER, amount: 1, list: { drops } });
  // Too early to stop, and no reward shown yet; Release has to bring it.
  game.stage.step(1800);
  expect(rewards).not.toHaveBeenCalled();
  panel.Release();
  expect(rewards.mock.calls).toMatchObject([[[{ count: 700 }]]]);
  rewards.mockRestore();
});

test("nobody has to stop the light, and cones that come later can be used", () => {
  const panel = openPanel(game, SongGuoPanel, { panelType: [2] });
  game.stage.tap(panel.startBtn);
  const drops = [{ type: 4, index: 0, amount: 300 }];
  game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 1, index: SILVER, amount: -1 }] } });
  game.receive(MsgHead.DseUseItem, { msgType: -1, tid: SILVER, amount: 1, list: { drops } });
  // Nobody taps: at 30,000 ms the light stops by itself, 2,000 more bring it to rest, and 32,050
  // lies just behind that.
  game.stage.step(29_900);
  expect(panel.endBtn.enabled).toBe(true);
  game.stage.step(2150);
  expect(panel.pinecone_item_3.getPart("light")).toMatchObject({ alpha: 1 });
  // The win holds for 500 ms before the wheel is freed; the single cone is gone, so start stays
  // off.
  game.stage.step(600);
  expect(panel.startBtn.enabled).toBe(false);
  // Two cones of the next kind move the choice to it: index 2, since SILVER is index 1.
  game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 1, index: SILVER + 1, amount: 2 }] } });
  expect([panel.startBtn.enabled, panel.choose_2.visible]).toEqual([true, true]);
});

const goods = { id: 1, Type: 1, Item: 1014, Count: 1 };
const SHORT = "松果积分不够了";

// [the price, how many are left, the score], the taps, the number after each of them, and what was said
test.each([
  [[10, -1, 35], "+ + +", [2, 3, 3], [SHORT]],
  [[10, -1, 35], "+10 -10", [3, 1], [SHORT]],
  [[10, 5, 1000], "+10", [5], ["no more"]],
  [[10, 5, 1000], "+ + + +", [2, 3, 4, 5], ["no more"]],
  [[10, 1, 1000], "+ +10", [1, 1], []],
  [[10, 1, 15], "+", [1], [SHORT]],
  [[10, -1, 9], "+ +10", [1, 1], [SHORT, SHORT]],
  [
    [1, -1, 500],
    "+10 +10 +10 +10 +10 +10 +10 +10 +10 +10 + -",
    [11, 21, 31, 41, 51, 61, 71, 81, 91, 99, 99, 98],
    ["no more"],
  ],
])("with %j the taps %s lead to %j", ([price, left, score], taps, amounts, said) => {
  // A limit of -1 sets none, and the amount then ends at 99 or at what the score can pay. With
  // price 10 and score 35 that is 3, so +10 goes from 1 to 3 and -10 back to 1.
  const row = { ...goods, Score: price, Limits: left };
  const panel = openPanel(game, SongGuoQueRenUI, { data: { row, left, score, place: 2 } });
  const buttons = { "+": panel.plusBtn, "-": panel.minusBtn, "+10": panel.plus10Btn, "-10": panel.minus10Btn };
  const shown = taps.split(" ").map((tap) => {
    game.stage.tap(buttons[tap as keyof typeof buttons]);
    return Number(panel.curNumberTxt.text);
  });
  expect([shown, told()]).toEqual([amounts, said]);
  expect(panel.costNumber.text).toBe(String(price * shown[shown.length - 1]));
  game.sent();
  const { x, y } = panel.confirmBtn.localToGlobal(20, 20);
  game.stage.tap(x, y);
  game.stage.tap(x, y);
  // The double tap must send one request, and exchangeid is the place plus one: 2 gives 3.
  const request = { type: 2, exchangeid: 3, count: shown.at(-1) };
  expect(game.sent()).toEqual([["DcePineconeExchangeOpt", request]]);
});
