/*
 * Plays the seven-day event through its panels: a test game gets server messages, taps are made on
 * the stage, and the rows, the requests sent and the words told are compared. The shared setup
 * puts the clock on the second day of the first cycle, and most expectations rest on that.
 * `game.sent()` hands over the requests since its last call, so it is also called just to drop
 * those a test does not care about.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Config, DAY } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { BagManager, type Button } from "#uikit";
import type { Reward, RewardRow } from "../reward-row";
import { openPanel, told } from "../testing";
import { SevenDaysGiftPanel } from "./seven-days-gift-panel";
import { SevenDaysMainUI } from "./seven-days-main-ui";
import type { SevenDaysMuBiao } from "./seven-days-mu-biao";
import type { SevenDaysSizePanel } from "./seven-days-size-panel";

/**
 * The numbers that `state` carries in server messages, in the order of `TASK_STATES`.
 */
const OPEN = 0;
const DONE = 1;
const CLAIMED = 2;

let game: TestGame;
beforeEach(() => {
  const goal = { Progress: 1, Task_type: 1, Task_goalN: 5, Remarks_l: "", Reward: 0 };
  // Boxes at 20, 40 and 60 points, three tasks, and two goals that each count to 5. Names and
  // gifts are left bare because no test here reads them.
  game = createTestGame({
    sevendays_points: Object.fromEntries(
      [1, 2, 3].map((id) => [id, { id, circle: 1, points: 20 * id, rank: id, giftid: 0 }]),
    ),
    sevendays_recharge: Object.fromEntries([1, 2, 3].map((id) => [id, { id, Remarks_l: "", TaskCount: 1, Reward: 0 }])),
    sevendays_goal: { 11: { id: 11, ...goal }, 12: { id: 12, ...goal } },
    sevendays_tips: {},
    gift_data: {},
  });
  // noon of the second day
  const start = 100 * DAY;
  // One and a half days after the start, so `today()` gives 2.
  Config.ServerTimer = start + 1.5 * DAY;
  // 22001 splits into 22, which marks this event, and the last digit 1, its cycle.
  const event = { id: 22001, starttime: String(start), endtime: String(start + 7 * DAY), showposition: 1 };
  game.receive(MsgHead.DseFuncSwitch, { funcswitch: [event] });
});

/**
 * Ids follow the position from 1, so `tasks(OPEN, DONE)` makes tasks 1 and 2, both known to the
 * table.
 */
const tasks = (...states: number[]) => states.map((state, i) => ({ id: i + 1, count: 0, state }));

// Each day gets one open, one done and one claimed task. Only the open one depends on the day in
// all three cases; the done one is held back on day 3 alone.
test.each([
  [1, ["missed", "claim", "claimed"]],
  [2, ["go", "claim", "claimed"]],
  [3, ["later", "later", "claimed"]],
])("what day %i asks for is %j on the second day", (day, wanted) => {
  const hub = openPanel(game, SevenDaysMainUI);
  // Drops what opening the hub has asked, so that only the tap's request is compared.
  game.sent();
  game.stage.tap(hub.days.rows[day - 1]);
  // the one that is shown, too: its list may have been refused
  expect(game.sent()).toEqual([["DceSevenDayGoals", { type: 1, day }]]);
  game.receive(MsgHead.DseSevenDayGoals, { type: 1, day, missiondata: tasks(OPEN, DONE, CLAIMED) });
  const [page] = hub.content.children as unknown as { goalGroup: { items: { items: Reward[] } } }[];
  expect(page.goalGroup.items.items.map(({ state }) => state)).toEqual(wanted);
});

// In the first case the player is told to look for themselves and the hub stays; in the second a
// panel opens and the hub is released.
test.each([
  ["", true, ["这件事，得自己去找找看"]],
  ["game.ui.sevenDays.SevenDaysGiftPanel", false, []],
] as const)("the way to '%s' leaves the seven days open: %s", (way, staysOpen, words) => {
  // Replaces the task table, as the shared one has no `Jumpto`.
  useTables({ sevendays_recharge: { 1: { id: 1, Remarks_l: "", TaskCount: 1, Reward: 0, Jumpto: [way as never] } } });
  const hub = openPanel(game, SevenDaysMainUI);
  game.receive(MsgHead.DseSevenDayGoals, { type: 1, day: 2, missiondata: tasks(OPEN) });
  // The page shown first is the one for tasks; the cast is good enough because `goalGroup` comes
  // from the shared base page.
  const [page] = hub.content.children as SevenDaysMuBiao[];
  game.stage.tap((page.goalGroup.rows[0] as RewardRow).btnClaim);
  expect([hub.onStage, told()]).toEqual([staysOpen, words]);
});

test("boxes are claimed in their own panel, and a refusal leaves what is known of them", () => {
  // 45 points reach the boxes at 20 and 40 but not 60, and box 1 is already taken.
  game.receive(MsgHead.DseSevenDayGoals, { type: 1, day: 2, activeness: 45, awardgroup: [1] });
  const panel = openPanel(game, SevenDaysGiftPanel, { panelType: [2] });
  const states = () => (panel.sevendays.items.items as Reward[]).map(({ state }) => state);
  expect(states()).toEqual(["claimed", "claim", "waiting"]);
  game.sent();
  const { btnClaim } = panel.sevendays.rows[1] as unknown as { btnClaim: never };
  game.stage.tap(btnClaim);
  // The second tap comes before any answer, and still only one request may go out.
  game.stage.tap(btnClaim);
  expect(game.sent()).toEqual([["DceSevenDayGoals", { type: 6, day: 2, param: 2 }]]);
  // A refusal carries no points or boxes. Had it replaced the stored ones, 0 points would turn
  // every box to waiting.
  game.receive(MsgHead.DseSevenDayGoals, { res: 4 });
  expect(states()).toEqual(["claimed", "claim", "waiting"]);
});

test("a goal that moves while the player looks on can be claimed, and a claimed one stays claimed", () => {
  const hub = openPanel(game, SevenDaysMainUI);
  game.stage.tap(hub.label_1);
  game.receive(MsgHead.DseSevenDayGoals, {
    type: 1,
    day: 2,
    goalsdata: [
      { id: 11, count: 4, state: OPEN },
      { id: 12, count: 5, state: CLAIMED },
    ],
  });
  const [page] = hub.content.children as SevenDaysMuBiao[];
  const states = () => (page.goalGroup.items.items as Reward[]).map(({ state }) => state);
  // Sends one update and returns the states of both rows, then the dot. Goal 12 is claimed and 99
  // is unknown, so neither lights the dot; goal 11 lights it at 5 and loses it at 3, yet stays
  // claimable.
  const move = (tasktype: number, param: number) => {
    game.receive(MsgHead.DseUpdateSevenDayGoalsInfo, { tasktype, param });
    return [...states(), hub.mubiaoDot.visible];
  };
  // what was reached once stays reached, but only news of it light the dot
  expect([move(12, 6), move(11, 5), move(99, 5), move(11, 5), move(11, 3)]).toEqual([
    ["go", "claimed", false],
    ["claim", "claimed", true],
    ["claim", "claimed", false],
    ["claim", "claimed", true],
    ["claim", "claimed", false],
  ]);
  game.sent();
  const [row] = page.goalGroup.rows as RewardRow[];
  game.stage.tap(row.btnClaim);
  // The refusal makes the page ask for the day again, hence the second request below.
  game.receive(MsgHead.DseSevenDayGoals, { res: 4 });
  expect(game.sent()).toEqual([
    ["DceSevenDayGoals", { type: 3, day: 2, param: 11 }],
    ["DceSevenDayGoals", { type: 1, day: 2 }],
  ]);
});

test("a gift is shown though another day is looked at by the time that it comes", () => {
  // Replaces the real reward window, so that the test can read what it would have shown.
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReset().mockReturnValue();
  const hub = openPanel(game, SevenDaysMainUI);
  // Moves the hub to day 1, while the answer that follows is for day 2.
  game.stage.tap(hub.days.rows[0]);
  const droplist = { drops: [{ type: 4, amount: 9 }] };
  game.receive(MsgHead.DseSevenDayGoals, { type: 2, day: 2, missiondata: tasks(CLAIMED), droplist });
  expect(rewards.mock.lastCall?.[0]).toMatchObject([{ type: 4, count: 9 }]);
});

test("what a day sells is bought as often as allowed, and a place is a goal that is reached from above", async () => {
  // Two may be bought at 10 each. Goal 11 is now of the type reached from above, with 100 as its
  // bound.
  useTables({
    sevendays_exchange: { 1: { id: 1, Remarks_l: "", Limit: 2, GiftID: 0, Cost: 10 } },
    sevendays_goal: { 11: { id: 11, Progress: 1, Task_type: 5, Task_goalN: 100, Remarks_l: "", Reward: 0 } },
  });
  // 100 in cash covers the price many times over, so only the limit can stop the second purchase.
  game.receive(MsgHead.DseUserInfo, { currency: { cash: 100 } });
  const hub = openPanel(game, SevenDaysMainUI);
  game.stage.tap(hub.label_2);
  // Tells the page how many were bought, then taps buy and returns what was sent. With 1 of 2 a
  // request goes out, with 2 of 2 none does.
  const sold = async (count: number) => {
    game.receive(MsgHead.DseSevenDayGoals, { type: 4, day: 2, shopdata: [{ id: 1, count }] });
    game.sent();
    const [card] = (hub.content.children as SevenDaysSizePanel[])[0].discontGroup.rows as unknown as {
      btnBuy: Button;
    }[];
    game.stage.tap(card.btnBuy);
    // The cost check is awaited, so right after the tap nothing would have been sent yet.
    await game.stage.wait();
    return game.sent();
  };
  expect([await sold(1), await sold(2)]).toEqual([[["DceSevenDayGoals", { type: 4, day: 2, param: 1 }]], []]);
  game.stage.tap(hub.label_1);
  game.receive(MsgHead.DseSevenDayGoals, { type: 1, day: 2, goalsdata: [{ id: 11, count: 150, state: OPEN }] });
  const place = (param: number) => {
    game.receive(MsgHead.DseUpdateSevenDayGoalsInfo, { tasktype: 11, param });
    return ((hub.content.children as SevenDaysMuBiao[])[0].goalGroup.items.items as Reward[])[0].state;
  };
  // Place 100 is not below the bound, 99 is.
  expect([place(100), place(99)]).toEqual(["go", "claim"]);
});

test("later cycles count their days on, also where an offer has to wait", () => {
  // The last digit 3 means the third cycle, so 14 days are counted before it: day 1 is named 15
  // and day 7 is named 21.
  const event = { id: 22003, starttime: String(100 * DAY), endtime: String(107 * DAY), showposition: 1 };
  game.receive(MsgHead.DseFuncSwitch, { funcswitch: [event] });
  const hub = openPanel(game, SevenDaysMainUI);
  const names = (hub.days.rows as unknown as { dayText: { text: string } }[]).map(({ dayText }) => dayText.text);
  expect([names[0], names[6]]).toEqual(["第15天", "第21天"]);
  game.stage.tap(hub.label_2);
  // A purchase refused because day 4 is not open yet; the message has to name it 14 + 4 = 18.
  game.receive(MsgHead.DseSevenDayGoals, { res: 3, type: 4, day: 4 });
  expect(told()).toEqual(["要等到第18天才能买"]);
});
