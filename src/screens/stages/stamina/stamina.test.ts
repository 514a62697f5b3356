/*
 * Drives the vitality and action power panels in a test game: messages are fed in as from the
 * server, taps go through the stage, and the texts, requests and floated messages are checked. The
 * tables and balances set up in beforeEach are the source of the numbers expected in the tests.
 * Reading game.sent() or told() also empties it, so each check sees only what came since the last
 * one.
 */
import { beforeEach, expect, test } from "vitest";
import { ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { BuyAndUseUI } from "#uikit";
import { openPanel, told } from "../../testing";
import type { LinePowerBuyItem } from "./line-power-buy-item";
import { LinePowerBuyUi } from "./line-power-buy-ui";
import { PowerBuyAlertUI } from "./power-buy-alert-ui";
import type { PowerBuyItem } from "./power-buy-item";
import { PowerBuyUi } from "./power-buy-ui";

let game: TestGame;

const [Bun, Tea, Biscuit, Flask] = [1010, 1011, 1156, 1157];

beforeEach(() => {
  game = createTestGame({
    item: {
      [Bun]: { id: Bun, Type: 10, Name_l: "bun", Quality: 1 },
      [Tea]: { id: Tea, Type: 10, Name_l: "tea", Quality: 1 },
      [Biscuit]: { id: Biscuit, Type: 13, Name_l: "biscuit", Quality: 1, shop_id: 14, RandomID: 70 },
      [Flask]: { id: Flask, Type: 13, Name_l: "flask", Quality: 1, shop_id: 15, RandomID: 71 },
    },
    shop_data: { 15: { id: 15, itemId: Flask, costType: 2, costID: 0, costValue: 80 } },
    gift_data: { 1: { id: 1, GiftID: 71, Type: 9, Item: 8, Count: 50 } },
    global_options: { 65: { Num: 60 } },
    global_options_array: { 3: { Num: [50, 100] } },
    vip_privilege: { 4: { id: 4, number: [2, 2, 3] } },
    level_data: { 1: { id: 1, vitalityLimit: 100 } },
    err_code: {
      7: { ErrorWords_l: "no cash" },
      23: { ErrorWords_l: "none left" },
      1000023: { ErrorWords_l: "bought" },
    },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 1 }, currency: { cash: 500, vitality: 40, action_power: 3 } });
  // Tea and Flask are left out, so the tea row is expected to be disabled and the flask has to be
  // bought before it is used.
  game.receive(MsgHead.DseStorageList, { type: 1, items: [Bun, Biscuit].map((tid) => ({ tid, amount: 2 })) });
  purchases(0);
});

/**
 * Plays the server's answer to a purchase: vitalitycount is how many were bought, and a res other
 * than 0 is a refusal. The hook above may call it because hooks run after the whole module has
 * been evaluated.
 */
const purchases = (vitalitycount: number, res = 0) =>
  game.receive(MsgHead.DseSupplyData, { res, type: 1, data: { vitalitycount, updatevitalitytime: "3723" } });

test("the panel tells what there is, and what more would take", () => {
  const panel = openPanel(game, PowerBuyUi);
  expect([panel.power.text, panel.powerFull.text, panel.costMoney.text]).toEqual(["40/100", "01:02:02", "50"]);
  const rows = panel.list.rows as PowerBuyItem[];
  expect(rows.map(({ itemNameTxt, useBtn }) => [itemNameTxt.text, useBtn.enabled])).toEqual([
    ["bun", true],
    ["tea", false],
  ]);
  expect([panel.mealNow.visible, panel.mealLater.visible]).toEqual([false, true]);
  game.receive(MsgHead.DseRedDotInfo, { reddotfunclist: [{ index: 25, state: true }] });
  // The hint follows the panel's 500 ms timer and not the message, so the clock has to move first.
  game.stage.step(500);
  expect([panel.mealNow.visible, panel.mealLater.visible]).toEqual([true, false]);
  // Two purchases reach the limit of 2. In number [2, 2, 3] the first value above 2 is at index 2,
  // so the text names level 2.
  purchases(2);
  expect([panel.haveTimes.visible, panel.b.text]).toEqual([false, "特权2级后，每日可以购买更多"]);
  // Type 10 is the Type of bun and tea; with 0 uses left a tap floats the limit text instead of
  // opening the batch panel.
  game.receive(MsgHead.DseUseFreeTimes, { UseFreeTimeinfo: [{ type: 10, freetimes: 0 }] });
  game.stage.tap((panel.list.rows[0] as PowerBuyItem).useBtn);
  expect(told()).toEqual(["今天已经用够了，明天再用吧"]);
});

test("vitality is bought once for each tap that is answered", () => {
  const dialog = openPanel(game, PowerBuyAlertUI);
  expect([dialog.costNumber.text, dialog.getPower.text]).toEqual(["50", "60"]);
  game.stage.tap(dialog.btnConfirm);
  // Comes before an answer to the first tap, and must not send a second request.
  game.stage.tap(dialog.btnConfirm);
  expect(game.sent()).toEqual([["DceSupplyData", { type: 1 }]]);
  // somebody drank tea on the map
  game.receive(MsgHead.DseSupplyData, { type: 2, param: 15, data: {} });
  // The answer of type 2 just before has floated nothing; this refusal is the one that floats
  // err_code 7 and closes the dialog.
  purchases(0, 7);
  expect([told(), dialog.State]).toEqual([["no cash"], ObjectState.Initial]);
  game.stage.tap(openPanel(game, PowerBuyAlertUI).btnConfirm);
  purchases(1);
  expect(told()).toEqual(["bought"]);
  // At the limit the dialog doesn't stay open: it floats err_code 23 at once.
  purchases(2);
  expect([openPanel(game, PowerBuyAlertUI).State, told()]).toEqual([ObjectState.Initial, ["none left"]]);
});

test("action power comes from what is there, or is bought and used at once", async () => {
  const panel = openPanel(game, LinePowerBuyUi);
  const [biscuit, flask] = panel.list.rows as LinePowerBuyItem[];
  game.stage.tap(biscuit.useBtn);
  expect(game.sent()).toEqual([["DceUseItem", { tid: Biscuit, amount: 1, msgType: 1 }]]);
  game.stage.tap(flask.buyBtn);
  game.stage.step(400);
  game.stage.tap(Game.Module.Get(BuyAndUseUI).btnConfirm);
  await game.stage.wait();
  expect(game.sent()).toEqual([["DceSupplyData", { type: 2, param: 15 }]]);
  game.receive(MsgHead.DseSupplyData, { type: 2, param: 15, data: {} });
  // The 50 is the Count of the gift whose GiftID 71 matches the flask's RandomID.
  expect(told()).toEqual(["使用flask，行动力+50"]);
});

test("what was used while the line dropped is counted after the next login", () => {
  game.receive(MsgHead.DseMainScreenReady);
  const panel = openPanel(game, LinePowerBuyUi);
  game.receive(MsgHead.DseStorageList, { type: 1, items: [{ tid: Biscuit, amount: 1 }] });
  game.receive(MsgHead.DseMainScreenReady);
  // The setup gave two biscuits and the second list says one; the open panel has to show that
  // without being opened again.
  expect((panel.list.rows as LinePowerBuyItem[])[0].data.count).toBe(1);
});
