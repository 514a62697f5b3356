/*
 * Drives the recharge panel through a test game: tables and server messages go in, and taps, sent
 * requests, payments and shown texts are checked. `beforeEach` builds a new game with small tables
 * and a player of VIP level 1, and `know` plays the server's answer about purchases. `game.sent()`
 * and `told()` hand out what has gathered since the last call, so a bare call to one of them
 * clears the ground for the next check.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { platform } from "#framework";
import { type MessageFields, MsgHead, type RechargeData } from "#protocol";
import { createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { BagManager } from "#uikit";
import { openPanel, told } from "../testing";
import type { RechargeCardUI } from "./recharge-card-ui";
import { RechargePanelUI } from "./recharge-panel-ui";
import type { RechargePreferentialItemUI, RechargePreferentialUI } from "./recharge-preferential-ui";
import type { RechargeItem1UI, RechargeTiers } from "./recharge-tiers";

let game: TestGame;
const pay = vi.fn();
/**
 * The spies live as long as the module, so their calls must be reset before each test or the
 * counts would run on.
 */
const rewards = vi.spyOn(BagManager, "OpenMultipleRewards");

/**
 * Shared by the three tiers, which differ in id, `audit` and `type`.
 */
const tier = { type: 6, number: 60, amount: 6, channelid: 1, giving_picture: "double", giving_subsequent: 0 };

beforeEach(() => {
  platform.pay = pay.mockReset();
  rewards.mockReset().mockReturnValue();
  told();
  game = createTestGame({
    recharge_type: Object.fromEntries([0, 1, 2, 3].map((id) => [id, { id, rechargeName: `${id}`, levelId: 1 }])),
    recharge_data: {
      11: { ...tier, id: 11 },
      12: { ...tier, id: 12, audit: 1 },
      13: { ...tier, id: 13, type: 2 },
      20: { id: 20, type: 3, name_l: "month", number: 300, amount: 30, channelid: 1, daycount: 30 },
      21: { id: 21, type: 3, name_l: "life", number: 980, amount: 98, channelid: 1, daycount: 99999 },
      30: { id: 30, type: 5, name_l: "pack", number: 60, amount: 6, channelid: 1 },
    },
    recharge_daily_special: { 1: { id: 1, recharge_id: 0, gift_id: 1 }, 2: { id: 2, recharge_id: 30, gift_id: 1 } },
    vip_level: { 0: { id: 0, exp: 0 }, 1: { id: 1, exp: 60 }, 2: { id: 2, exp: 300 } },
    vip_privilege: {
      1: { id: 1, number: [1, 2, 3], display: [1, 1, 1], describe_l: "{0} lamps" },
      2: { id: 2, number: [0, 0, 2500], display: [1, 1, 1], percentage: 1, describe_l: "{0} more" },
    },
    shop_data: {
      51: { id: 51, shopType: 4, reqVIPLevel: 1, reqLevel: -1, costType: 2, costValue: 50, giftId: 1 },
      52: { id: 52, shopType: 4, reqVIPLevel: 2, reqLevel: -1, costType: 2, costValue: 50, giftId: 1 },
      61: { id: 61, shopType: 5, reqVIPLevel: 1, reqLevel: -1, costType: 2, costValue: 0, giftId: 1 },
    },
    gift_data: { 1: { GiftID: 1, Type: 4, Item: 0, Count: 5 } },
    level_function: { 1: { id: 1, Level: 1 } },
  });
  // Must come before a panel is opened, as the panel reads the level and the sum paid while it
  // loads.
  game.receive(MsgHead.DseUserInfo, { info: { level: 10, vipLevel: 1, totalbuy: 180 }, currency: { cash: 100 } });
});

/**
 * It carries no `res`, so it counts as accepted.
 */
const know = (rechargedata: MessageFields<RechargeData>) =>
  game.receive(MsgHead.DseRechargeOpt, { type: 1, rechargedata });

test("a price is paid through the edition, and what has come is shown", () => {
  const panel = openPanel(game, RechargePanelUI);
  // Level 1 begins at 60 and level 2 at 300. With 180 paid, (180 - 60) / (300 - 60) is 50%, and
  // (300 - 180) / 10 leaves 12 to pay.
  expect([panel.nextText.text, panel.jindu2.percentWidth]).toEqual(["再充¥12，升到特权2级", 50]);
  const tiers = (panel.goods.shelves[1] as RechargeTiers).list;
  // Of the three tiers 12 is for audit only and 13 is of another kind, so 11 is left.
  expect(tiers.items.length).toBe(1);
  know({});
  expect((tiers.rows[0] as RechargeItem1UI).giving.visible).toBe(true);
  game.stage.tap((tiers.rows[0] as RechargeItem1UI).money);
  expect(pay.mock.calls).toEqual([["11", 1, 6, "1"]]);

  game.receive(MsgHead.DseRechargeResult, { type: 6, list: { drops: [{ type: 2, amount: 120 }] } });
  expect(rewards.mock.lastCall?.[0]).toMatchObject([{ type: 2, count: 120 }]);
  know({ rechargeid: [11] });
  // Tier 11 is no longer a first purchase, and its `giving_subsequent` of 0 brings nothing later.
  expect((tiers.rows[0] as RechargeItem1UI).giving.visible).toBe(false);
});

test("a payment that arrives while the line is dead is told by the next login", () => {
  openPanel(game, RechargePanelUI);
  know({});
  // The order matters: DseAuthState notes the sum known so far, DseUserInfo then replaces it, and
  // the two are compared once the login is complete.
  const logIn = (totalbuy: number) => {
    game.sent();
    game.receive(MsgHead.DseAuthState, { pass: true });
    game.receive(MsgHead.DseUserInfo, { info: { vipLevel: 1, totalbuy } });
    game.receive(MsgHead.DseMainScreenReady);
    // which first purchases bring more is asked anew
    return [told(), game.sent().filter(([name]) => name === "DceRechargeOpt").length];
  };
  // The sum goes from 180 to 240 at the first login, which is told. At the second it stays at 240,
  // so no text appears, yet the purchases are asked for both times.
  expect([logIn(240), logIn(240)]).toEqual([
    [["付款到账了"], 1],
    [[], 1],
  ]);
});

test("a card is bought once and claimed once a day", () => {
  // From 2 on, `panelType` less 2 is the tab: 4 opens the cards.
  const panel = openPanel(game, RechargePanelUI, { panelType: [4] });
  const { weekCard, monthCard } = panel.goods.shelves[2] as RechargeCardUI;
  // it may be owned
  game.stage.tap(monthCard.btnBuy);
  expect(pay).not.toHaveBeenCalled();
  know({});
  game.stage.tap(monthCard.btnBuy);
  expect(pay.mock.lastCall?.[0]).toBe("21");
  know({ daycardlist: [{ day: 30, remainday: 12, isget: 0 }] });
  // A refusal without data must not wipe the known cards; the states below are still those of the
  // message before.
  game.receive(MsgHead.DseRechargeOpt, { res: 5 });
  expect([weekCard.state, weekCard.leftDays.text, monthCard.state]).toEqual(["claim", "剩余天数：12", "buy"]);
  game.sent();
  game.stage.tap(weekCard.btnClaim);
  // The second tap comes before any answer and must not send a second claim.
  game.stage.tap(weekCard.btnClaim);
  expect(game.sent()).toEqual([["DceRechargeOpt", { type: 2, param: 30 }]]);
  const rechargedata = { daycardlist: [{ day: 30, remainday: 12, isget: 1 }] };
  game.receive(MsgHead.DseRechargeOpt, { type: 2, rechargedata, droplist: { drops: [{ type: 2, amount: 100 }] } });
  expect([weekCard.state, rewards.mock.calls.length]).toEqual(["claimed", 1]);
  // the cards were seen once more
  expect(game.sent()).toEqual([["DceRechargeOpt", { type: 5 }]]);
});

test("specials of the day: one is free, the others are paid for", () => {
  const panel = openPanel(game, RechargePanelUI, { panelType: [5] });
  // Read anew at each use, because every answer sets the items again.
  const rows = () =>
    (panel.goods.shelves[3] as RechargePreferentialUI).contentGroup.rows as RechargePreferentialItemUI[];
  know({});
  game.sent();
  // The first special has recharge_id 0, which is in no row of `recharge_data`, so it is claimed
  // and not paid for.
  game.stage.tap(rows()[0].receive);
  game.stage.tap(rows()[1].confirmBtn);
  expect([game.sent(), pay.mock.lastCall?.[0]]).toEqual([[["DceRechargeOpt", { type: 3, param: 1 }]], "30"]);
  know({ everydaychargelist: [{ type: 1 }] });
  expect(rows().map(({ state }) => state)).toEqual(["taken", "pay"]);
});

test("the page of a VIP level sells its gift to those who have reached it", async () => {
  const panel = openPanel(game, RechargePanelUI, { panelType: [1] });
  const { privileges, gift, dailyGift, rightBtn, leftBtn } = panel.privileges;
  // At level 1 the first privilege gives 2 and the second 0, so one line is left. The daily gift
  // costs 0 and is therefore free.
  expect([privileges.text, leftBtn.visible, dailyGift.state]).toEqual(["· 2 lamps", false, "free"]);
  game.sent();
  game.stage.tap(gift.btnBuy);
  // The cash check is awaited before the request is sent, so there is nothing to see right after
  // the tap.
  await game.stage.wait();
  expect(game.sent()).toEqual([["DceShopOpt", { type: 2, shopid: 51, count: 1 }]]);
  // a refusal may hold nothing but its code
  game.receive(MsgHead.DseShopOpt, { res: 5 });
  // The refused purchase makes the page ask for the list again.
  expect(game.sent()).toEqual([["DceShopOpt", { type: 1 }]]);
  told();
  game.receive(MsgHead.DseShopOpt, { type: 2, shopid: 51, count: 1, buylist: [{ shopid: 51, count: 1 }] });
  expect([gift.state, rewards.mock.calls.length]).toEqual(["taken", 1]);

  game.stage.tap(rightBtn);
  // Level 2 has no daily gift in the table, and there is no level 3 to turn to.
  expect([privileges.text, dailyGift.visible, rightBtn.visible]).toEqual(["· 3 lamps\n· 25% more", false, false]);
  game.stage.tap(gift.btnBuy);
  // The player is at VIP level 1 and the gift needs 2: a text appears and no request leaves.
  expect([told(), game.sent()]).toEqual([["特权2级后开放"], []]);
});

test("the table's seventh privilege is a time in seconds, and reads in minutes", () => {
  // All seven rows hold 3600 for level 1, but only the seventh is displayed, so the one line must
  // come from that place: 3600 / 60 is 60.
  const privilege = (id: number) => ({ id, number: [0, 3600], display: [0, id === 7 ? 1 : 0], describe_l: "{0} min" });
  useTables({ vip_privilege: Object.fromEntries([1, 2, 3, 4, 5, 6, 7].map((id) => [id, privilege(id)])) });
  expect(openPanel(game, RechargePanelUI, { panelType: [1] }).privileges.privileges.text).toBe("· 60 min");
});

test("closing leads back to the page that was opened first", () => {
  const panel = openPanel(game, RechargePanelUI, { panelType: [1] });
  // The privileges were opened first and stay at the start of the trail, so the first close goes
  // back to them and the second one closes the panel.
  game.stage.tap(panel.btnGoods);
  expect([panel.goods.onStage, panel.privileges.onStage]).toEqual([true, false]);
  game.stage.tap(panel.btnClose);
  expect([panel.goods.onStage, panel.privileges.onStage]).toEqual([false, true]);
  game.stage.tap(panel.btnClose);
  expect(panel.onStage).toBe(false);
});

test("after a refusal the panel asks once what is true, not again and again", () => {
  const panel = openPanel(game, RechargePanelUI, { panelType: [4] });
  know({ daycardlist: [{ day: 30, remainday: 12, isget: 0 }] });
  const { weekCard } = panel.goods.shelves[2] as RechargeCardUI;
  // Clears what was sent before, so that it returns just what the refusal itself set off.
  const refuse = () => {
    game.sent();
    game.receive(MsgHead.DseRechargeOpt, { res: 5 });
    return game.sent();
  };
  const claim = () => {
    game.stage.tap(weekCard.btnClaim);
    return refuse();
  };
  const asks = [["DceRechargeOpt", { type: 1 }]];
  // The calls run from left to right. Each refused claim is followed by one question; the refusal
  // after it answers that question and must not lead to another.
  expect([claim(), refuse(), claim(), refuse()]).toEqual([asks, [], asks, []]);
});
