/*
 * Plays the sign-in panels against a test game: messages are received by hand, buttons are tapped,
 * and what was sent, told or gained is compared. The game is built anew before each test, with
 * small config tables, and shared through game and gained. sent and gained are read in steps, so
 * the order of the reads matters: each comparison is about what happened since the one before.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { BagManager, FloatAward } from "#uikit";
import { openPanel, told } from "../testing";
import { EveryDayGift } from "./every-day-gift";
import { OnLineAwardPanel } from "./on-line-award-panel";
import { SevenLoginUI } from "./seven-login-ui";

const DAY = 86400;
/**
 * An arbitrary start far from zero, so that the days of the event can be counted from it.
 */
const START = 100 * DAY;

let game: TestGame;
let gained: () => unknown[];

beforeEach(() => {
  game = createTestGame({
    everyday_gift: {},
    gift_data: {},
    continue_online_reward: {},
    online_reward_data: {},
    level_function: { 1: { id: 1, Level: 1, Tips1_l: "" } },
    err_code: { 4: { ErrorWords_l: "not yet" } },
  });
  // Level 5 is above the Level 1 that the level_function row asks for.
  game.receive(MsgHead.DseUserInfo, { info: { level: 5 } });
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReset().mockReturnValue();
  // splice(0) empties the list of calls, so a second read gives only what was gained since the
  // first. Each call becomes a list of counts: one reward of 3 reads as [[3]].
  gained = () => rewards.mock.calls.splice(0).map(([drops]) => drops.map(({ count }) => count));
});

/**
 * Only the first night is taken, which makes the second the one for today when day is 2.
 */
const SIGNED = [true, false, false, false, false, false, false];
const ALL = SIGNED.map(() => true);

// Columns: day, nights taken, great gift taken, expected state of each night, expected state of
// the great gift, and whether its dot is lit. The dot needs both day 7 itself and a gift not yet
// taken.
test.each([
  [2, SIGNED, false, ["taken", "today", "later", "later", "later", "later", "later"], "later", false],
  [7, ALL, false, ALL.map(() => "taken"), "today", true],
  // whoever comes later can still have it
  [8, ALL, false, ALL.map(() => "taken"), "today", false],
  [7, ALL, true, ALL.map(() => "taken"), "taken", false],
])("on day %i, with %j taken and the great gift %s", (day, signed, spicalaward, nights, grand, isDotLit) => {
  // Half a day is taken off to land in the middle of the day: day 2 is START + 1.5 days. Day 8 is
  // START + 7.5 days, which is already past the endtime of the event.
  Config.ServerTimer = START + (day - 0.5) * DAY;
  const event = { id: 90001, starttime: String(START), endtime: String(START + 7 * DAY), showposition: 1 };
  game.receive(MsgHead.DseFuncSwitch, { funcswitch: [event] });
  const panel = openPanel(game, EveryDayGift);
  game.receive(MsgHead.DseAnniversarySign, { type: 1, signed, spicalaward });
  const cells = [panel.day_1, panel.day_2, panel.day_3, panel.day_4, panel.day_5, panel.day_6, panel.day_7];
  expect(cells.map(({ state }) => state)).toEqual(nights);
  expect([panel.grand.state, panel.grand.bigGfitDot.visible]).toEqual([grand, isDotLit]);
});

test("a night is claimed once for each answer, one to come is only shown, and after a refusal the panel asks what is true", () => {
  Config.ServerTimer = START + 1.5 * DAY;
  game.receive(MsgHead.DseFuncSwitch, { funcswitch: [{ id: 90001, starttime: String(START), showposition: 1 }] });
  const panel = openPanel(game, EveryDayGift);
  game.receive(MsgHead.DseAnniversarySign, { type: 1, signed: SIGNED });
  // Throws away what opening the panel has sent, so that the next read holds the claim alone.
  game.sent();
  game.stage.tap(panel.day_2);
  game.stage.tap(panel.btnAct);
  // Two taps, on the night and on the button, but one message, because the first claim has no
  // answer yet.
  expect(game.sent()).toEqual([["DceAnniversarySign", { type: 2, param: 2 }]]);
  game.receive(MsgHead.DseAnniversarySign, { res: 4 });
  // The refusal is told, nothing is gained, and a request of type 1 asks for the state again.
  // After it the same night can be claimed once more.
  expect([told(), gained(), game.sent()]).toEqual([["not yet"], [], [["DceAnniversarySign", { type: 1 }]]]);
  game.stage.tap(panel.btnAct);
  expect(game.sent()).toEqual([["DceAnniversarySign", { type: 2, param: 2 }]]);
  game.stage.tap(panel.day_3);
  game.stage.step(400);
  expect([game.sent(), Game.Module.GetModule("game.ui.alert.CommonPreviewUI").onStage]).toEqual([[], true]);
});

test("whoever has nothing to take isn't locked in by the gift for coming", () => {
  const panel = openPanel(game, SevenLoginUI);
  game.receive(MsgHead.DseEverydayLoginOpt, { type: 1, day: 7 });
  expect([panel.last.visible, panel.normal.visible]).toEqual([true, false]);
  // No refusal has come so far, so closing from outside has no effect and the gift can't be missed
  // by a stray tap.
  panel.onTouchBtnClose();
  expect(panel.onStage).toBe(true);
  game.stage.tap(panel.confirmBtn);
  // This answer has no day, so the picture stays; its res alone is what lets the next
  // onTouchBtnClose through.
  game.receive(MsgHead.DseEverydayLoginOpt, { res: 4 });
  expect([told(), panel.onStage]).toEqual([[], true]);
  panel.onTouchBtnClose();
  expect(panel.onStage).toBe(false);
  openPanel(game, SevenLoginUI);
  game.receive(MsgHead.DseEverydayLoginOpt, { type: 2, droplist: { drops: [{ type: 2, index: 0, amount: 3 }] } });
  expect([gained(), panel.onStage]).toEqual([[[3]], false]);
});

test("the box that was opened flies off, not the next one, and a refusal leaves it there", () => {
  const flown = vi.spyOn(FloatAward.Ins, "play").mockReturnValue();
  const box = (awardboxid: number, amount: number) =>
    game.receive(MsgHead.DseDailyOlineAwardData, {
      awardboxid,
      times: 2,
      luckytimes: 5,
      droplist: { drops: [{ type: 2, index: 0, amount }] },
    });
  box(1, 30);
  const panel = openPanel(game, OnLineAwardPanel);
  expect(panel.fiveReward.text).toBe("再领取 3 次后，可领取 5 倍奖励");
  game.sent();
  game.stage.tap(panel.btnGet);
  game.stage.tap(panel.btnGet);
  // The second tap sends nothing while the first claim waits for its answer.
  expect(game.sent()).toEqual([["DceDailyOlineGetAward", { boxid: 1 }]]);
  game.receive(MsgHead.DseDailyOlineGetAward, { res: 4 });
  expect([told(), panel.onStage]).toEqual([["not yet"], true]);
  game.stage.tap(panel.btnGet);
  // Box 2 arrives between the tap and the answer. The icon must still carry the 30 of box 1, not
  // the 50 now stored.
  box(2, 50);
  game.receive(MsgHead.DseDailyOlineGetAward, {});
  expect([panel.onStage, flown.mock.lastCall?.[0]?.data?.count]).toEqual([false, 30]);
});
