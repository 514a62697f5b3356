/*
 * Tests the panels around a story stage: sweeping, buying attempts anew and viewing the fights of
 * others. Each test starts from a new game with a single stage, feeds it server messages, taps
 * buttons, and compares what is shown with what is sent. The helpers below build those messages,
 * so a test names only the fields it is about. Reading the sent messages or the told errors also
 * empties them, which is why some calls ignore the result.
 */
import { beforeEach, expect, test } from "vitest";
import { ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import { StoryStage } from "#rules";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { answer, openPanel, told } from "../../testing";
import { MissionStageReset } from "../mission-stage-reset";
import { mayReset } from "../stage-controls";
import { StoryStageModel } from "../story-stage-model";
import { MissionStageRaiders } from "./mission-stage-raiders";
import { MissionStageSweep } from "./mission-stage-sweep";

/**
 * Made anew before each test; the helpers read it when they are called.
 */
let game: TestGame;
const ITEM = 1121;

// The stage costs 6 vitality and allows 10 fights a day. It can be reset twice, for 50 and then
// for 100.
beforeEach(() => {
  const row = {
    id: 10101,
    name_l: "first",
    reqStage: 0,
    vitality: 6,
    dayAtkCount: 10,
    resetCount: 2,
    resetCost: [50, 100],
  };
  game = createTestGame({
    stage_data: { 10101: row },
    area_data: { 1: { id: 1 } },
    item: { [ITEM]: { id: ITEM, Name_l: "iron", Quality: 2 } },
    err_code: { 602: { ErrorWords_l: "no fights left" }, 613: { ErrorWords_l: "no resets left" } },
  });
  // The stage records live in a singleton that outlasts a test. It is dropped before the messages
  // below fill it again.
  Object.assign(StoryStage, { instance: undefined });
  game.receive(MsgHead.DseUserInfo, { info: { level: 5 }, currency: { vitality: 100, cash: 500 } });
  game.receive(MsgHead.DseStorageList, { type: 1, items: [] });
  // 2 of 10 fights are used, which leaves 8.
  stage({ todaytimes: 2 });
});

/**
 * Tells the whole chapter list with its one stage; the given fields are laid over the defaults.
 */
const stage = (fields: object) => {
  const scenelist = [{ sceneid: 1, stagelist: [{ stageid: 10101, star: 3, ...fields }] }];
  game.receive(MsgHead.DseStageInfo, {
    type: 1,
    allchapter: [{ chapterid: 1, nextstageid: -1, lastjuniorstageid: 10101, scenelist }],
  });
};

/**
 * Without an argument the drop list is there but empty, which gives the low row.
 */
const run = (drops: object[] = []) => ({ gold: 7, exp: 5, droplist: { drops } });
/**
 * The extra fields come last, so they can add a wanted item or replace a default.
 */
const swept = (runs: object[], more = {}) =>
  game.receive(MsgHead.DseBattleSweep, { res: 0, type: 1, targetID: "10101", BattleSettle: runs, ...more });

test("a sweep shows its runs, and goes on once for each tap that is answered", () => {
  swept([run(), run([{ type: 1, index: ITEM, amount: 2 }])]);
  // Gives the panel time to open before it is read.
  game.stage.step(400);
  const panel = Game.Module.Get(MissionStageSweep);
  // The run without drops is 88 high, the one with drops 208. No item was asked for, so that part
  // stays hidden.
  expect([panel.runs.children.map(({ height }) => height), panel.wanted.visible]).toEqual([[88, 208], false]);
  game.sent();
  game.stage.tap(panel.btnSweeps);
  expect(panel.body.visible).toBe(false);
  // Two runs were shown, so the next request is for several: 5, with 8 attempts left.
  const again = { targetID: "10101", type: 1, times: 5 };
  expect(game.sent()).toMatchObject([["DceBattleSweep", again]]);
  // The sweep was never answered. A new login has to bring the body back, or the panel would stay
  // empty.
  game.receive(MsgHead.DseMainScreenReady);
  expect(panel.body.visible).toBe(true);
  game.sent();
  // All 10 fights are used now, so the tap sends nothing, tells the error and leaves the body
  // visible.
  stage({ todaytimes: 10 });
  swept([run()]);
  game.stage.tap(panel.btnSweeps);
  expect([game.sent(), told(), panel.body.visible]).toEqual([[], ["no fights left"], true]);
  // A refusal by the server tells its text and closes the panel.
  game.receive(MsgHead.DseBattleSweep, { res: 602, type: 1 });
  expect([told(), panel.State]).toEqual([["no fights left"], ObjectState.Initial]);
});

test("who has enough of what he sweeps for is asked first", async () => {
  // 12 are owned and 10 wanted, so the tap leads to a question first.
  game.receive(MsgHead.DseStorageList, { type: 1, items: [{ tid: ITEM, amount: 12 }] });
  swept([run([{ type: 1, index: ITEM, amount: 2 }])], { itemid: ITEM, itemtype: 1, targetcount: 10 });
  game.stage.step(400);
  const panel = Game.Module.Get(MissionStageSweep);
  expect([panel.wantedState.text, panel.wantedGained.text]).toEqual(["数量够了！", "这次得到2个"]);
  game.sent();
  game.stage.tap(panel.btnSweeps);
  // Nothing may go out before the player has answered.
  expect(game.sent()).toEqual([]);
  await answer(game, true);
  // Only one run was shown, so one is asked for. The wanted item and its amount go along with the
  // request.
  expect(game.sent()).toMatchObject([["DceBattleSweep", { times: 1, itemid: ITEM, targetcount: 10 }]]);
  panel.Release();
});

test("what is still missing follows the bag, and the next sweep the attempts, whenever they are told", () => {
  const found = run([{ type: 1, index: ITEM, amount: 2 }]);
  swept([found, found], { itemid: ITEM, itemtype: 1, targetcount: 10 });
  game.stage.step(400);
  const panel = Game.Module.Get(MissionStageSweep);
  const shown = () => [panel.wantedState.text, panel.btnSweeps.label, panel.btnSweeps.grey];
  // The drops of the shown runs don't count as owned here: the bag is still empty, so 10 are
  // missing.
  expect(shown()).toEqual(["还差10个", "扫荡5次", false]);
  game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 1, index: ITEM, amount: 4 }] } });
  stage({ todaytimes: 7 });
  // The bag got 4, so 10 - 4 = 6 are missing. 7 of 10 fights are used, so the label falls from 5
  // to 3.
  expect(shown()).toEqual(["还差6个", "扫荡3次", false]);
  stage({ todaytimes: 10 });
  expect(panel.btnSweeps.grey).toBe(true);
  panel.Release();
});

test("attempts are bought anew at the price of the next time", () => {
  // One reset is bought already, so the next one costs 100 and is the last of the day.
  stage({ todaytimes: 10, todaybuy: 1 });
  const dialog = openPanel(game, MissionStageReset, { data: StoryStage.Instance.GetStageInfo(10101) });
  expect([dialog.costTxt.text, dialog.timesTxt.text]).toEqual(["花费100灵玉重置挑战次数？", "今日还可重置1次"]);
  game.stage.tap(dialog.btnGet);
  // The second tap comes before the answer and must not send a second request.
  game.stage.tap(dialog.btnGet);
  expect(game.sent()).toEqual([["DceStageReset", { stageid: 10101, type: 1 }]]);
  game.receive(MsgHead.DseStageReset, { res: 613 });
  told();
  const special = openPanel(game, MissionStageReset, {
    data: { ...StoryStage.Instance.GetStageInfo(10101), isSpecial: true },
  });
  game.stage.tap(special.btnGet);
  // A special stage sends the same id with type 2 instead of 1.
  expect(game.sent()).toEqual([["DceStageReset", { stageid: 10101, type: 2 }]]);
  game.receive(MsgHead.DseStageReset, { res: 613 });
  // A refusal leaves the dialog open; only the success below closes it.
  expect([told(), dialog.State]).toEqual([["no resets left"], ObjectState.Ready]);
  game.receive(MsgHead.DseStageReset, { res: 0 });
  expect(dialog.State).toBe(ObjectState.Initial);
});

test("nothing is offered for sale beyond the day's limit", () => {
  const allowed = [1, 2].map((todaybuy) => {
    stage({ todaytimes: 10, todaybuy });
    return mayReset(StoryStage.Instance.GetStageInfo(10101) as never);
  });
  // With a limit of 2, a second reset is allowed after one, and a third is not.
  expect(allowed).toEqual([true, false]);
});

test("fights of others come with their stage, and nothing is asked for", () => {
  // The list of fights arrives inside the stage message, so opening the panel needs no request.
  stage({ strategylist: [{ name: "a" }] });
  StoryStageModel.Instance.CurrStageId = 10101;
  game.sent();
  const panel = openPanel(game, MissionStageRaiders);
  expect([panel.none.visible, game.sent()]).toEqual([false, []]);
});
