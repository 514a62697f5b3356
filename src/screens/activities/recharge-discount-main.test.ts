/*
 * Drives the pack page through the real hub: tables and messages go in through a test game, taps
 * and drags act on its stage, and the tests check what is visible and what was sent. Each test
 * starts with the page open in the hub's second tab, no packs received and the list of sent
 * messages emptied. From there a test mostly receives a pack list, acts, and compares.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Dates } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { BagManager } from "#uikit";
import { answer, openPanel, told } from "../testing";
import { ActivityMain } from "./activity-main";
import type { RechargeDiscountMain } from "./recharge-discount-main";

/**
 * Each pack has two steps, priced 6 and 30, and its red dot has the same number as the pack.
 */
const pack = (id: number, limitBuy: number) => ({
  id,
  limitBuy,
  buyNumber: [6, 30],
  returnNum: [20, 90],
  giftId: [0, 0],
  redpot: id,
});

let game: TestGame;
let page: RechargeDiscountMain;

/**
 * The place in the array gives the pack's id and the value its count of bought steps: [0, 2] means
 * pack 1 untouched and pack 2 with both steps bought. The type is 1 unless `more` replaces it.
 */
const receive = (buypos: number[], more = {}) =>
  game.receive(MsgHead.DseRechargeBonusOpt, {
    type: 1,
    bonusinfo: { bonuslist: buypos.map((bought, place) => ({ bonusid: place + 1, buypos: bought })) },
    ...more,
  });
const arrows = () => [page.leftBtn.visible, page.rightBtn.visible];

beforeEach(() => {
  game = createTestGame({
    recharge_discount_group: { 1: pack(1, -1), 2: pack(2, 1), 3: pack(3, -1) },
    gift_data: {},
    err_code: { 23: { ErrorWords_l: "sold out" } },
  });
  game.receive(MsgHead.DseUserInfo, { currency: { rechargecash: 100 } });
  const hub = openPanel(game, ActivityMain);
  game.stage.tap(hub.tab_1);
  page = hub.content.children[0] as RechargeDiscountMain;
  // Reading the sent messages also empties them, so the request made on opening doesn't show up in
  // a test's expectations.
  game.sent();
});

test("arrows lead to the packs that are there, and nothing is shown without one", () => {
  receive([]);
  expect([page.whole.visible, ...arrows()]).toEqual([false, false, false]);
  receive([0, 0, 0]);
  expect([page.whole.visible, ...arrows()]).toEqual([true, false, true]);
  game.stage.tap(page.rightBtn);
  expect([page.limitOneImg.visible, ...arrows()]).toEqual([true, true, true]);
  game.stage.tap(page.rightBtn);
  expect(arrows()).toEqual([true, false]);
  receive([]);
  expect([page.whole.visible, page.noPacks.visible, ...arrows()]).toEqual([false, true, false, false]);
  receive([0]);
  expect([page.whole.visible, page.noPacks.visible, ...arrows()]).toEqual([true, false, false, false]);
});

test("the next step is bought at its price, once for each answer, until the last one is gone", async () => {
  receive([1]);
  expect(page.buyBtn.label).toBe("30");
  // Two confirmed taps must leave a single purchase message, because only answers of type 3 arrive
  // in between.
  for (let i = 0; i < 2; i++) {
    game.stage.tap(page.buyBtn);
    expect(await answer(game, true)).toContain("30");
    // the answer to another question
    receive([1], { type: 3 });
  }
  expect(game.sent()).toEqual([["DceRechargeBonusOpt", { type: 2, bonusid: 1 }]]);
  game.receive(MsgHead.DseRechargeBonusOpt, { type: 2, res: 23 });
  expect([told(), page.buyBtn.visible]).toEqual([["sold out"], true]);
  receive([2], { type: 2 });
  expect([page.buyBtn.visible, page.doneTxt.text]).toEqual([false, "每一匣都买过了"]);
});

// The question is asked at 6 for step 0. While it is open the count moves to 1, so agreeing sends
// nothing and the button already shows 30.
test("nobody pays another price than the one that was agreed to", async () => {
  receive([0]);
  game.stage.tap(page.buyBtn);
  await game.stage.wait(400);
  // the answer to the purchase before
  receive([1], { type: 2 });
  expect(await answer(game, true)).toContain("6");
  expect([game.sent(), page.buyBtn.label]).toEqual([[], "30"]);
});

test("what was paid for is shown though the player has gone on to another tab", () => {
  receive([0]);
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReturnValue();
  game.stage.tap(Game.Module.Get(ActivityMain).tab_0);
  receive([1], { type: 2, reward: { drops: [{ type: 4, index: 0, amount: 9 }] } });
  expect(rewards.mock.calls).toMatchObject([[[{ count: 9 }]]]);
});

test("a pack that begins anew while it is looked at is asked for", () => {
  // The reset lies about two seconds ahead, so stepping 3.5 seconds passes it and triggers a
  // single new list request.
  const nextresettime = String(Math.floor(Dates.GetServerTime()) + 2);
  game.receive(MsgHead.DseRechargeBonusOpt, { type: 1, bonusinfo: { bonuslist: [{ bonusid: 1, nextresettime }] } });
  game.stage.step(3500);
  expect(game.sent()).toEqual([["DceRechargeBonusOpt", { type: 1 }]]);
});

// A move of exactly 70 isn't enough, 71 to the left turns the page, and 71 to the right would lead
// to place -1, where no pack is.
test.each([
  [-70, 0],
  [-71, 1],
  [71, 0],
])("a finger that moves by %i shows pack %i, and none while the steps are listed", (way, place) => {
  receive([0, 0, 0]);
  const swipe = () => {
    const from = game.stage.middleOf(page.scene);
    game.stage.drag(from, { x: from.x + way, y: from.y });
  };
  swipe();
  expect(page.dots.selectedIndex).toBe(place);
  game.stage.tap(page.btnLook);
  game.stage.step(400);
  swipe();
  expect(page.dots.selectedIndex).toBe(place);
});
