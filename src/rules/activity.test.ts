/*
 * Sends messages through `receive` and compares what the rules then hold, tell the player or ask
 * of the server. The handlers keep their state at module level, so it lasts from one test to the
 * next, and the order of messages counts. Before each test only the outcomes that `told` and
 * `sent` collect are emptied.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Config } from "#framework";
import { type FuncSwitchData, type MessageFields, MsgHead } from "#protocol";
import { Game } from "#runtime";
import { getActivity, getActivityTimeStr, timedGift } from "./activity";
import * as Registry from "./activity-registry";
import { BuyTimes, EnterBattle, remainingTimes, totalProcess } from "./challenge-awaken";
import { season } from "./championship";
import { receive, sent, standIn, told, useTables, useTexts } from "./testing";

useTexts({ common: {}, missionStage: { skipBattleTips: "" }, exerciseAwaken: { buyMoreTimes: "花{0}" } });
useTables({
  funcswitch_client: { 22001: { id: 22001, Rank: 3 } },
  global_options: { 42: { Num: 5 } },
  guardian_master_base_data: { 1: { openLevel: 20 } },
});

const open = (...funcswitch: MessageFields<FuncSwitchData>[]) => receive(MsgHead.DseFuncSwitch, { funcswitch });
const window = { starttime: "1000", endtime: "2000", showposition: 1 };

beforeEach(() => {
  told();
  sent();
});

test("each message tells all open activities, one a group", () => {
  // The group is the id divided by 10000, rounded down: 222001 and 222002 share group 22, where
  // the later one wins, and 10001 is in group 1. Integer keys come out in ascending order, hence
  // 10001 first.
  open({ id: 222001 }, { id: 10001 }, { id: 222002 });
  expect(Object.values(Registry.actOpenList).map(({ id }) => id)).toEqual([10001, 222002]);
  expect([Registry.getActById(222001), Registry.getActById(222002)?.id]).toEqual([undefined, 222002]);
  open();
  expect(Registry.getActOpenTimeItem(22)).toBeUndefined();
});

test.each([
  [1, 999, 0, 1001],
  [1, 1000, 1, 1000],
  [1, 1999, 1, 1],
  [1, 2000, 2, 0],
  [2, 1500, 2, 0],
])("an activity at position %i, second %i", (position, now, state, surplus) => {
  // The start already counts as running and the end as over: second 1999 leaves 1, second 2000
  // nothing. Before the start the surplus still runs to the end, 1001 at second 999. At a position
  // other than `showposition` both times are 0, which gives state 2.
  open({ id: 440001, param: ["a"], ...window });
  expect(Registry.getActivityData(position, 44, undefined, now)).toMatchObject({ state, surplus });
});

test("single offers", () => {
  open({ id: 22001 });
  expect([1, 2].map((type) => Registry.isOpenActivityThree(2, type))).toEqual([true, false]);
  receive(MsgHead.DseUserInfo, { info: { level: 20 } });
  expect(Registry.getActIsOpen(199)).toBe(false);
  receive(MsgHead.DseGuardianMaster, { buffstarttime: "" });
  expect([Registry.getActIsOpen(199), Registry.getActIsOpen(430001)]).toEqual([true, false]);
  expect([getActivity(22001).config_client?.Rank, getActivity(5).config_client]).toEqual([3, undefined]);
  // 23:59 reads as the end of the day
  expect(getActivityTimeStr("86400", String(3 * 86400 - 60))).toBe("1月2日~1月3日24时");
});

test("a timed gift is new when there was none before", () => {
  const gift = (timegiftid: number) => receive(MsgHead.DseTimeLimitGiftData, { timegiftid });
  gift(5);
  expect(timedGift.isNew).toBe(false);
  // `isNew` rises only when the message before had id 0, so this step has to come between the two
  // gifts.
  gift(0);
  gift(6);
  expect(timedGift.isNew).toBe(true);
});

test.each([
  [0, 25, true],
  [0, 26, false],
  [3, 1, false],
])("championship: result %i on day %i", (res, day, isopen) => {
  Config.ServerTimer = day * 86400 - 3600;
  const champtionships = { starttime: "0", groupinfo: { grade: 4 } };
  receive(MsgHead.DseChamptionShipsOpt, { type: 2, res, champtionships });
  expect(season.isopen).toBe(isopen);
  if (isopen) expect(season).toMatchObject({ startDay: day, tiaoZhanCurtGrade: 4 });
  receive(MsgHead.DseChamptionShipsOpt, { type: 1, res: 9 });
  expect(season.isopen).toBe(isopen);
  // the game may stay open over midnight
  Config.ServerTimer += 86400;
  // No message arrives in between, so `startDay` has to follow the clock rather than stay as the
  // message set it.
  if (isopen) expect(season.startDay).toBe(day + 1);
});

test("the awaken challenge needs attempts, and cash for more", async () => {
  const openBattle = vi.fn();
  Object.assign(Game, { Scene: () => ({ openBattle, setBattleSkip() {} }) });
  receive(MsgHead.DseNewDugeonOpt, { times: 6, buytimes: 1, process: [2, 3] });
  expect([EnterBattle(101), told()]).toEqual([false, [[602]]]);
  receive(MsgHead.DseNewDugeonOpt, { times: 5, buytimes: 1, process: [2, 3] });
  expect(EnterBattle(101)).toBe(true);
  expect(openBattle).toHaveBeenCalledWith(10, "101");
  expect([remainingTimes(), totalProcess()]).toEqual([1, 5]);

  // Agrees at once in place of the player. The request may go out a microtask later, hence the
  // wait before `sent` is read.
  const setContent = (_owner: unknown, _text: string, _title: string, yes: () => void) => yes();
  standIn("game.ui.alert.ConfirmUI", { Ins: { setContent, setButton() {}, Load() {} } });
  receive(MsgHead.DseUserInfo, { currency: { cash: 20 } });
  BuyTimes();
  await Promise.resolve();
  expect(sent()).toEqual([["DceNewDugeonOpt", { type: 3 }]]);
});
