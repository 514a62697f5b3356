/*
 * Plays the server's part in a test game and checks what the welfare screens draw, send and show
 * as gained. Each game gets just the config tables its screens read. The hub builds its page when
 * a DseDailyActivityOpt arrives, so tests that look into a page receive one first. game.sent()
 * gives what was sent since it was last asked, which is why the same claim can be expected twice.
 */
import { expect, test, vi } from "vitest";
import { Dates } from "#framework";
import { MsgHead } from "#protocol";
import { byId, createTestGame } from "#runtime/testing/index";
import { BagManager, type Dot } from "#uikit";
import type { Reward, RewardRow } from "../reward-row";
import { openPanel, told } from "../testing";
import type { ChengZhangMoneyUI } from "./cheng-zhang-money-ui";
import { FuLiCenterPanel } from "./fu-li-center-panel";
import { InvitePreview2 } from "./invite-preview-2";
import type { LvReweadPanel } from "./lv-rewead-panel";
import { type Clock, tableAt } from "./meals";

/**
 * Served from 12 to 14, 18 to 20 and 21 to 23 o'clock, the last minute included.
 */
const meals = [12, 18, 21].map((hour) => ({ startTime: [hour, 0], endTime: [hour + 2, 0] }));

// Each row holds the time, the places already eaten and the place expected in the middle. At 14:00
// the first meal is still served, and stays in the middle even when eaten. At 15:00 none is served
// and the one at 18 comes next. At 23:30 no meal ends later that day, so the first one takes the
// middle again.
test.each<[Clock, number[], number]>([
  [[9, 0], [], 0],
  [[13, 0], [], 0],
  [[14, 0], [], 0],
  [[14, 0], [0], 0],
  [[15, 0], [0], 1],
  [[22, 30], [0, 1], 2],
  [[23, 30], [], 0],
])("at %j, with %j eaten, meal %i lies in the middle", (now, eaten, place) => {
  expect(meals.indexOf(tableAt(meals, now, (meal) => eaten.includes(meals.indexOf(meal))).now)).toBe(place);
});

test("of the levels to come only the next six are shown, and a gift is claimed once for each answer", () => {
  const levels = Array.from({ length: 12 }, (_, i) => [i + 1, { id: i + 1, giftID: 0 }]);
  const game = createTestGame({
    welfare_center_data: { 2: { id: 2, openTurn: 1, iconBg: "welfare_level", redDot: 27 } },
    level_reward_data: Object.fromEntries(levels),
    gift_data: {},
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 3 } });
  game.receive(MsgHead.DseDailyActivityData, { dailyactivitydata: { levelreward: [1] } });
  // Asks for the first lantern that is there, which here has the id 2.
  const hub = openPanel(game, FuLiCenterPanel, { panelType: [1] });
  expect(game.sent()).toEqual([["DceDailyActivityOpt", { type: 1 }]]);
  game.receive(MsgHead.DseDailyActivityOpt, { type: 1 });
  const page = hub.groupContent.children[0] as LvReweadPanel;
  game.stage.step(50);
  const rewards = page.monthReward.items.items as Reward[];
  // Level 3 can claim 2 and 3, sees the six from 4 to 9 and has 1 behind it; 10 to 12 are cut off.
  expect(rewards.map(({ id }) => id)).toEqual([2, 3, 4, 5, 6, 7, 8, 9, 1]);
  const { btnClaim } = page.monthReward.rows[0] as RewardRow;
  game.stage.tap(btnClaim);
  // Sends nothing, as the first tap has not been answered yet.
  game.stage.tap(btnClaim);
  expect(game.sent()).toEqual([["DceDailyActivityOpt", { type: 4, param: 2 }]]);
  // The refusal frees the button, so the next tap sends the claim again.
  game.receive(MsgHead.DseDailyActivityOpt, { res: 9, type: 4 });
  game.stage.tap(btnClaim);
  expect(game.sent()).toEqual([["DceDailyActivityOpt", { type: 4, param: 2 }]]);
});

// In the first case the answer has no droplist: level 2 leads to gift 5, and that to a count of 7.
// The second takes its 9 from the answer itself. A refused claim shows nothing.
test.each([
  [{ type: 4, param: 2 }, 7],
  [{ type: 8, param: 0, droplist: { drops: [{ type: 4, index: 0, amount: 9 }] } }, 9],
  [{ type: 4, param: 2, res: 9 }, undefined],
  // the calendar shows it itself
  [{ type: 3, droplist: { drops: [{ type: 4, index: 0, amount: 9 }] } }, undefined],
])("what the claim %j has brought is shown wherever the player is by then: %s", (reply, count) => {
  const game = createTestGame({
    welfare_center_data: { 1: { id: 1, openTurn: 1, iconBg: "" } },
    food_supply_data: byId(meals.map((meal, id) => ({ id, ...meal, showImage: "", showLabel: "" }))),
    level_reward_data: { 2: { id: 2, giftID: 5 } },
    gift_data: { 1: { id: 1, GiftID: 5, Type: 4, Item: 0, Count: 7 } },
  });
  // The hub is closed before the answer comes, so what is shown must come from the listener at
  // module level.
  openPanel(game, FuLiCenterPanel, { panelType: [1] }).Release();
  // Stands in for the window and records its drops; lastCall stays undefined if nothing was shown.
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReset().mockReturnValue();
  game.receive(MsgHead.DseDailyActivityOpt, reply);
  expect(rewards.mock.lastCall?.[0][0].count).toBe(count);
});

// The row's 20 count once for state 1 and twice for state 2.
test.each([
  ["home", 1, 20],
  ["its page", 2, 40],
])("at %s the day's gift is shown when the state has come as well: signed %i", (place, monthsignstate, count) => {
  // The calendar keeps just the rows of the server's month, so the one row has to lie in it
  // whenever the test runs.
  const month = Dates.GetServerDate().getMonth() + 1;
  const game = createTestGame({
    welfare_center_data: byId([2, 3].map((id) => ({ id, openTurn: 1, iconBg: "" }))),
    level_reward_data: {},
    month_sign_data: { 1: { id: 1, month, type: 4, Item_id: 0, Item_num: 20, vipLevel: 1 } },
  });
  game.receive(MsgHead.DseDailyActivityData, { dailyactivitydata: { monthsignindex: 0, monthsignstate: 0 } });
  const hub = openPanel(game, FuLiCenterPanel, { panelType: [2] });
  game.receive(MsgHead.DseDailyActivityOpt, { type: 1 });
  // In the first case the page is gone before the grant arrives.
  if (place === "home") hub.Release();
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReset().mockReturnValue();
  const shown = () => rewards.mock.lastCall?.[0].map((drop) => drop.count);
  game.receive(MsgHead.DseDailyActivityOpt, { type: 3 });
  // The grant alone is not enough, since the state known so far is 0.
  expect(shown()).toBeUndefined();
  game.receive(MsgHead.DseDailyActivityData, { dailyactivitydata: { monthsignindex: 1, monthsignstate } });
  expect(shown()).toEqual([count]);
});

test("who has grown up on the way finds the fund's gift for it", () => {
  const game = createTestGame({
    welfare_center_data: { 6: { id: 6, openTurn: 1, iconBg: "" } },
    spirits_mass_reward: { 1: { id: 1, type: 3, sorting: 1, parameter: 10, gift: 0 } },
    gift_data: {},
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 9 } });
  game.receive(MsgHead.DseDailyActivityData, { dailyactivitydata: { ispurchase: true } });
  const hub = openPanel(game, FuLiCenterPanel);
  game.receive(MsgHead.DseDailyActivityOpt, { type: 1 });
  const page = hub.groupContent.children[0] as ChengZhangMoneyUI;
  game.stage.tap(page.fund);
  const state = () => (page.reward_1.items.items as Reward[])[0].state;
  // Read before the level changes, as state looks at the rows anew on each call.
  const before = state();
  // Another dialog lies on top while the level goes from 9 to the 10 that the reward asks for.
  // After it has closed, the fund's row must have followed.
  const above = openPanel(game, InvitePreview2);
  game.receive(MsgHead.DseUserInfo, { info: { level: 10 } });
  above.Release();
  expect([before, state()]).toEqual(["go", "claim"]);
});

// The second lantern is the investment with id 4, locked at 39 because it opens at 40. The hub
// says so and opens the first one instead.
test("a locked page that is asked for says from which level on it opens, and another one is there", () => {
  const tab = { openTurn: 1, iconBg: "" };
  const game = createTestGame({
    welfare_center_data: { 2: { id: 2, ...tab }, 4: { id: 4, ...tab }, 6: { id: 6, ...tab, redDot: 41 } },
    spirit_investment_base: { 1: { id: 1, openLevel: 40, giftId: 0 } },
    level_reward_data: {},
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 39 } });
  const hub = openPanel(game, FuLiCenterPanel, { panelType: [2] });
  // what is known already can be shown
  game.receive(MsgHead.DseDailyActivityOpt, { res: 9 });
  expect([told().join(), hub.groupContent.children.length]).toEqual([expect.stringContaining("40"), 1]);
  // Switches one dot and tells for each lantern whether its own is seen.
  const dots = (index: number, state: boolean) => {
    game.receive(MsgHead.DseRedDotInfo, { reddotfunclist: [{ index, state }] });
    return (hub.activityType.rows as unknown as { FuliDot: Dot }[]).map(({ FuliDot }) => FuliDot.visible);
  };
  // Dot 46 is named by no row, yet it lights the third lantern, whose 41 stands for the fund's
  // three dots.
  expect([dots(46, true), dots(46, false)]).toEqual([
    [false, false, true],
    [false, false, false],
  ]);
});
