/*
 * Checks how recharges behave when payments, answers and logins arrive late, twice or not at all.
 * platform.pay and the rewards window are mocks, so an order is seen as a call of pay and a
 * delivery as a message the test feeds in with game.receive. beforeEach builds a new game and
 * resets both mocks. told and game.sent hand out what has gathered since the last call, so a bare
 * call just empties them.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Dates, platform } from "#framework";
import { MsgHead } from "#protocol";
import { GlobalSystem } from "#runtime";
import { createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { BagManager } from "#uikit";
import { RebateFundMain } from "./events/rebate-fund-main";
import { FirstRechargePanelNew } from "./offers/first-recharge-panel";
import { HuntMasterUI } from "./offers/hunt-master-ui";
import "./recharge/recharge-data";
import { answer, openPanel, told } from "./testing";

const FUND = 7001;
const HELP = 5001;
const TIER = 1101;
const PENDING = "付款处理中，到账后会送上门";
const goods = (id: number) => ({ id, name_l: `goods ${id}`, amount: 30, channelid: 1 });

let game: TestGame;
const pay = vi.fn();
const rewards = vi.spyOn(BagManager, "OpenMultipleRewards");

beforeEach(() => {
  game = createTestGame({
    recharge_data: { [FUND]: goods(FUND), [HELP]: goods(HELP), [TIER]: { ...goods(TIER), type: 6 } },
    rebate_fund: { 1: { id: 1, cashID: FUND, days: 1, gogok: 100 }, 2: { id: 2, cashID: FUND, days: 2, gogok: 60 } },
    guardian_master_base_data: { 1: { id: 1, keepDays: 3, giftId: 1 } },
    guardian_master_buff_data: { 1: { id: 1, Remarks_l: "stronger" } },
    gift_data: { 1: { GiftID: 1, Type: 1, Item: 1, Count: 1 }, 2: { GiftID: 1, Type: 1, Item: 2, Count: 1 } },
    err_code: { 1000049: { ErrorWords_l: "yours already" } },
  });
  // mockReset also drops the result an earlier test gave it, so pay returns undefined until a test
  // sets something else.
  platform.pay = pay.mockReset();
  rewards.mockReset().mockReturnValue();
  told();
});

test("help that is paid for comes while its panel is open, is shown once, and isn't sold again", () => {
  // A buffstarttime of 0 is help not bought, 99 is help that was.
  const tell = (buffstarttime: string) =>
    game.receive(MsgHead.DseGuardianMaster, { starttime: String(Dates.GetServerTime()), buffstarttime });
  const panel = openPanel(game, HuntMasterUI);
  expect(panel.btnRecharge.enabled).toBe(false);
  tell("0");
  game.stage.tap(panel.btnRecharge);
  game.stage.tap(panel.btnRecharge);
  // nothing is owned before the server says so, and nothing is paid for twice
  expect([panel.btnRecharge.label, told(), rewards.mock.calls.length]).toEqual(["¥30", [PENDING], 0]);
  // Ownership is told before the recharge result and once more after it; the count of rewards must
  // still end at 1.
  tell("99");
  game.sent();
  game.receive(MsgHead.DseRechargeResult, { type: 5, list: { drops: [{ type: 1, index: 1, amount: 1 }] } });
  // the server may wait until it is asked who owns it now
  expect(game.sent()).toEqual([["DceGuardianMaster", { optype: 1 }]]);
  tell("99");
  expect([panel.btnRecharge.label, told(), rewards.mock.calls.length]).toEqual(["已购买", ["付款到账了"], 1]);
  // Bought goods answer a tap with the text of error 1000049, and pay keeps its single call.
  game.stage.tap(panel.btnRecharge);
  expect([told(), pay.mock.calls]).toEqual([["yours already"], [[String(HELP), 1, 30, "1"]]]);
});

// HELP may be ordered again after a payment that didn't begin (pay gives false), so two taps make
// 2 orders; once pay gave true the second is held back.
test.each([
  [HELP, false, 2],
  [HELP, true, 1],
  // other goods can be had again and again
  [TIER, true, 2],
])("goods %i, whose payment has begun: %s, are ordered %i times by two taps", async (id, isBegun, times) => {
  game.receive(MsgHead.DseRechargeResult, {});
  pay.mockResolvedValue(isBegun);
  for (let i = 0; i < 2; i++) await GlobalSystem.recharge(id);
  expect(pay).toHaveBeenCalledTimes(times);
});

test("what may have been paid for already is ordered again only by who says so", async () => {
  game.receive(MsgHead.DseRechargeResult, {});
  pay.mockResolvedValue(true);
  await GlobalSystem.recharge(HELP);
  // on the way to the publisher's app the line drops
  game.receive(MsgHead.DseMainScreenReady);
  // Neither this order nor the one answered with false reaches pay: the first call and the one
  // confirmed with true make 2.
  await GlobalSystem.recharge(HELP);
  game.stage.step(15_100);
  for (const isWanted of [false, true]) {
    await GlobalSystem.recharge(HELP);
    await answer(game, isWanted);
  }
  expect(pay).toHaveBeenCalledTimes(2);
});

test("an order that nobody answers holds back the next one for a while only", () => {
  // The promise never settles, so recharge isn't awaited here; the test would hang.
  pay.mockReturnValue(new Promise(() => {}));
  const order = () => {
    GlobalSystem.recharge(TIER);
    return pay.mock.calls.length;
  };
  // The second order meets the first still waiting and adds no call; after 15.1 seconds of game
  // time the next one gets through.
  expect([order(), order()]).toEqual([1, 1]);
  game.stage.step(15_100);
  expect(order()).toBe(2);
  game.stage.step(15_100);
});

test("a fund that is paid for late is there when its panel opens again, and isn't sold twice", () => {
  const panel = openPanel(game, RebateFundMain);
  game.receive(MsgHead.DseRebateFund, { optype: 1 });
  game.stage.tap(panel.charge30);
  // an answer doesn't open the shop while a payment is on its way
  game.receive(MsgHead.DseRebateFund, { optype: 1 });
  expect(panel.charge30.enabled).toBe(false);
  panel.Release();
  // 3 - id gives task 1 state 2 and task 2 state 1, so the two days differ.
  const bought = { optype: 1, rechargeid: FUND, state: [1, 2].map((id) => ({ taskid: id, state: 3 - id })) };
  game.receive(MsgHead.DseRebateFund, bought);
  game.receive(MsgHead.DseRechargeResult, { type: 5, list: {} });
  openPanel(game, RebateFundMain);
  // The button has to be off before the fund's own answer arrives; that answer then brings the
  // list of days at x -592.
  expect(panel.charge30.enabled).toBe(false);
  game.receive(MsgHead.DseRebateFund, bought);
  expect([panel.backBtn.visible, panel.switchGroup.x, panel.itemGroup.items.length]).toEqual([false, -592, 2]);
  expect(pay.mock.calls).toEqual([[String(FUND), 1, 30, "1"]]);
});

test("who reads the days of a fund isn't thrown back by news of something else", () => {
  const panel = openPanel(game, RebateFundMain);
  game.receive(MsgHead.DseRebateFund, { optype: 1 });
  game.stage.tap(panel.charge30detail);
  // Time for the group to reach -592, where the days are shown, before the other news arrives.
  game.stage.step(300);
  game.receive(MsgHead.DseFuncSwitch);
  game.receive(MsgHead.DseRebateFund, { optype: 1 });
  expect([panel.switchGroup.x, panel.itemGroup.items.length]).toEqual([-592, 2]);
});

test("no fund is sold after a failed query, until another one says what the player has", () => {
  const panel = openPanel(game, RebateFundMain);
  game.receive(MsgHead.DseRebateFund, { optype: 1 });
  game.stage.tap(panel.charge30);
  game.receive(MsgHead.DseRechargeResult, { type: 5, list: {} });
  game.receive(MsgHead.DseRebateFund, { res: 4 });
  // Even 20 seconds don't bring the button back: a failed query leaves open whether the fund is
  // owned, and a good answer has to settle it.
  game.stage.step(20_000);
  expect(panel.charge30.enabled).toBe(false);
  game.receive(MsgHead.DseRebateFund, { optype: 1 });
  expect(panel.charge30.enabled).toBe(true);
});

test("without a recharge panel the first gift sells four amounts itself, and closes once it is claimed", async () => {
  useTables({ recharge_data: Object.fromEntries([2001, 2002, 2004, 3001].map((id) => [id, goods(id)])) });
  const panel = openPanel(game, FirstRechargePanelNew);
  game.receive(MsgHead.DseFirstRechargeData, { type: 1, state: 1 });
  for (const button of [panel.rechargeBtn6, panel.rechargeBtn30, panel.rechargeBtn98, panel.rechargeBtn198]) {
    game.stage.tap(button);
    // the second order waits for the first one
    game.stage.tap(button);
    // Waiting lets this order settle, so the next button's order isn't held back; eight taps thus
    // make four calls.
    await game.stage.wait();
  }
  expect(pay.mock.calls.map(([id]) => id)).toEqual(["2001", "2002", "3001", "2004"]);
  game.sent();
  game.receive(MsgHead.DseRechargeResult, { type: 6, list: {} });
  expect(game.sent()).toEqual([["DceFirstRechargeData", { type: 1 }]]);
  game.receive(MsgHead.DseFirstRechargeData, { type: 1, state: 2, rechargeid: 2001 });
  expect([panel.rechargeGroup.visible, panel.gogokCount.text]).toEqual([false, "1500"]);
  game.stage.tap(panel.btnGet);
  // A claim refused with res 4 keeps the panel and its claim group on show, and no rewards open.
  game.receive(MsgHead.DseFirstRechargeData, { type: 2, res: 4 });
  expect([panel.onStage, panel.getGroup.visible, rewards.mock.calls.length]).toEqual([true, true, 0]);
  game.receive(MsgHead.DseFirstRechargeData, { type: 2, state: 3, droplist: { drops: [{ type: 4, amount: 9 }] } });
  expect([panel.onStage, rewards.mock.lastCall?.[0]]).toEqual([
    false,
    [expect.objectContaining({ type: 4, count: 9 })],
  ]);
});
