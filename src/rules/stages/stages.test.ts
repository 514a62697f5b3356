/*
 * Tests both campaigns and the sweeps from outside: receive feeds in server messages, and the
 * tests then look at the models, at the requests from sent() and at the errors from told(). The
 * tables below hold a few linked stages, and player, progress and stage build the messages that
 * most cases start from. Panels and battles are replaced by recorders, opened and openBattle.
 * Before each test both campaigns are made anew and the recorders are emptied, so a case has to
 * send the progress it relies on.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { classNameOf, registerClass, UIEvent } from "#engine";
import { ObjectState, UIValueType } from "#framework";
import { type ChapterInfo, type MessageFields, MsgHead } from "#protocol";
import { Game } from "#runtime";
import { receive, sent, standIn, told, useTables, useTexts } from "../testing";
import { AllDone, type NewProgress } from "./campaign";
import { StoryStage } from "./story-stage";
import { StoryStageSpecial } from "./story-stage-special";
import * as Sweep from "./sweep";

/**
 * A dayAtkCount of -1 sets no daily limit: the sweep cases below still get 5 runs after 9
 * attempts.
 */
const free = { vitality: 6, dayAtkCount: -1, background: [3, 4] };
/**
 * Three attempts a day and two resets, which the battle cases use up one after the other.
 */
const limited = { ...free, dayAtkCount: 3, resetCount: 2 };

useTexts({ missionStage: { skipBattleTips: "稍等" } });
// The rows are linked by reqStage: 10201 needs 10106, and 10101 with its 0 is the first. Stages
// 10103 to 10105 have no row, so looking them up finds nothing. Elite stages need the elite stage
// before them and a normal one as well.
useTables({
  stage_data: {
    10101: { id: 10101, reqStage: 0, ...limited, bookShowTime: [1], bookId: [55] },
    10102: { id: 10102, reqStage: 10101, ...free },
    10106: { id: 10106, reqStage: 10105, ...free, starReward: 900 },
    10201: { id: 10201, reqStage: 10106, ...free },
    20306: { id: 20306, reqStage: 20305, ...free },
  },
  stage_special_data: {
    1010101: { id: 1010101, reqSpecialStage: 0, reqStage: 10106, ...free },
    1010201: { id: 1010201, reqSpecialStage: 1010101, reqStage: 20306, ...free, starReward: 901 },
  },
  area_data: { 1: { id: 1, name_l: "灯镇", coordinate0: [7, 8], coordinate1: [7] }, 2: { id: 2 } },
  campaign_data: { 101: { name_l: "码头" } },
  vip_privilege: { 6: { number: [1, 2, 5] }, 23: { number: [0, 1] } },
});

/**
 * Stands in for the real panels. It keeps the data it is given and notes in opened what was shown:
 * a story by its number, a panel by the object itself.
 */
class Panel {
  State = ObjectState.Initial;
  data: unknown;
  SetValue(key: unknown, data: unknown) {
    if (key === UIValueType.data) this.data = data;
  }
  SetValues({ data }: { data?: unknown }) {
    this.data = data;
  }
  /**
   * Closes the story at once, so the battle that waits for its end starts within the same call.
   */
  setContent(group: number, _caller: unknown, closed: () => void) {
    opened.push(group);
    closed();
  }
  Load() {
    opened.push(this);
  }
}
const opened: unknown[] = [];
// Each name gets a subclass of its own, so that classNameOf can name the panel that was opened.
for (const name of ["storyDialogue.StoryDialogueUI", "missionStage.MissionStageReset", "powerBuy.PowerBuyUi"])
  registerClass(`game.ui.${name}`, class extends Panel {});

const openBattle = vi.fn();
/**
 * Game.Scene() hands out this one object from here on, so a battle started anywhere reaches the
 * spy.
 */
const scenes = { ...Game.Scene(), openBattle, setBattleSkip: vi.fn() };
Object.assign(Game, { Scene: () => scenes });

/**
 * By default there is no VIP level and far more vitality than the 6 a stage costs, so neither
 * decides a case unless it is set.
 */
const player = (vipLevel = 0, vitality = 100) =>
  receive(MsgHead.DseUserInfo, { info: { vipLevel }, currency: { vitality } });
/**
 * Type 2 goes to the elite campaign, anything else to the normal one. The message is returned, so
 * that a test can pass it on again.
 */
const progress = (chapterinfo: MessageFields<ChapterInfo>, type = 1) =>
  receive(MsgHead.DseStageInfo, { type, chapterinfo });
/**
 * The server numbers scenes within their chapter: 10203 gives 102 and then scene 2.
 */
const stage = (stageid: number, fields = {}) => ({
  scenelist: [{ sceneid: Math.floor(stageid / 100) % 100, stagelist: [{ stageid, ...fields }] }],
});

beforeEach(() => {
  // Without an instance the getter builds a new one at its next use, so no progress is carried
  // over between tests.
  Object.assign(StoryStage, { instance: undefined });
  Object.assign(StoryStageSpecial, { instance: undefined });
  player();
  opened.length = 0;
  openBattle.mockClear();
  sent();
  told();
});

test("ids tell chapter and scene", () => {
  expect(StoryStage.GetChapterIdAndSceneId(10305)).toEqual({ isSpecial: false, chapterId: 1, sceneId: 103 });
  expect(StoryStage.GetChapterIdAndSceneId(1020106)).toEqual({ isSpecial: true, chapterId: 2, sceneId: 201 });
});

// The steps are 0 for nothing new, 1 for a stage, 2 for a scene and 3 for a chapter. The first
// progress heard is no step, nor is the same stage again or the end of the campaign.
test.each<[from: number | undefined, to: number, step: NewProgress]>([
  [undefined, 10102, 0],
  [10102, 10103, 1],
  [10106, 10201, 2],
  [10606, 20101, 3],
  [10102, 10102, 0],
  [10102, -1, 0],
])("from stage %s to %s is step %i", (from, to, step) => {
  if (from) progress({ chapterid: 1, nextstageid: from });
  progress({ chapterid: 1, nextstageid: to });
  expect(StoryStage.Instance.CheckNew).toBe(step);
});

test("the next stage and the last one done", () => {
  const model = StoryStage.Instance;
  expect([model.GetChapterInfo(), model.getStageStatus(10101)]).toEqual([null, -1]);
  progress({ chapterid: 1, nextstageid: 10101 });
  // Stage 10101 requires stage 0, so 0 is the last one done.
  expect([model.NextStage, model.LastStage]).toEqual([10101, 0]);
  let heard: number | undefined;
  // NextStage is read inside the listener to prove that it is already set when the change is told.
  model.on(UIEvent.Change, () => {
    heard = model.NextStage;
  });
  progress({ chapterid: 1, nextstageid: 10102 });
  expect([model.NextStage, model.LastStage, heard]).toEqual([10102, 10101, 10102]);
  expect([10101, 10102, 10103].map((id) => model.getStageStatus(id))).toEqual([1, 0, -1]);
  // A highest stage that was sent wins over nextstageid, even when it is 0: the stage that
  // requires 0 is 10101. LastStage stays, as it is only raised here.
  progress({ chapterid: 1, nextstageid: 10102, lastjuniorstageid: 0 });
  expect([model.NextStage, model.LastStage]).toEqual([10101, 10101]);
  receive(MsgHead.DseUserSingleData, { type: 1, param: "10106" });
  // The lower number arrives later and must not pull LastStage back.
  receive(MsgHead.DseUserSingleData, { type: 1, param: "10105" });
  expect(model.LastStage).toBe(10106);
  progress({ chapterid: 2, nextstageid: -1 });
  expect(model.NextStage).toBe(AllDone);
  expect(model.GetChapterInfo()).toMatchObject({ chapterid: 2, status: 1 });
  // Chapter 3 was never told; with true the answer is chapter 2 instead.
  expect(model.GetChapterInfo(3, true)?.chapterid).toBe(2);
});

test("what a damaged message told is forgotten with the next login", () => {
  const model = StoryStage.Instance;
  // Replaces the stage that the test before has told. "0" counts as not told, so forgetting the
  // chapters brings no stage back from it.
  receive(MsgHead.DseUserSingleData, { type: 1, param: "0" });
  progress({ chapterid: 9, nextstageid: 10102, lastjuniorstageid: 90606, ...stage(90101, { star: 3 }) });
  // A filled allchapter makes the campaign forget first, so 90606 goes and the last stage comes
  // from what 10102 requires.
  receive(MsgHead.DseStageInfo, { type: 1, allchapter: [{ chapterid: 1, nextstageid: 10102, ...stage(10101) }] });
  expect([model.GetChapterInfo(9), model.GetStageInfo(90101)?.msg, model.LastStage]).toEqual([null, undefined, 10101]);
  expect(model.GetStageInfo(10101)?.msg).toBeDefined();
});

test("the end of the road is known from what the login told, whatever the chapters say", () => {
  receive(MsgHead.DseUserSingleData, { type: 1, param: "50306" });
  // The -1 has no row and so tells no last stage. 50306 has to be read again from the single data
  // after the forgetting.
  receive(MsgHead.DseStageInfo, { type: 1, allchapter: [{ chapterid: 1, nextstageid: -1, ...stage(10101) }] });
  expect(StoryStage.Instance.LastStage).toBe(50306);
  expect(StoryStage.Instance.GetBattleSkipInfo().time).toBe(0);
});

test("records join messages and tables", () => {
  const message = progress({
    chapterid: 1,
    nextstageid: 10201,
    scenelist: [
      {
        sceneid: 1,
        scenestar: 5,
        awardstate: 0,
        stagelist: [
          { stageid: 10105, star: 2 },
          { stageid: 10106, star: 3 },
        ],
      },
      { sceneid: 2, awardstate: -1, stagelist: [{ stageid: 10201 }] },
    ],
  });
  // a panel that hears the message again must not change the keys
  if (message.chapterinfo) StoryStage.Instance.UpdateChapterInfos([message.chapterinfo]);
  // Scene 1 of chapter 1 becomes 101 and stays so after the second update. Scene 102 has only one
  // coordinate in the table and falls back to 100, 100.
  const chapter = StoryStage.Instance.GetChapterInfo(1);
  expect(chapter?.scenelist).toMatchObject([
    {
      sceneid: 101,
      status: 1,
      iconPos: { x: 7, y: 8 },
      cfg: { name_l: "码头" },
      stagelist: [{ status: 1 }, { status: 1 }],
    },
    { sceneid: 102, status: 0, iconPos: { x: 100, y: 100 }, stagelist: [{ status: 0, msg: { star: 0 } }] },
  ]);
  // The gift is that of the scene's last stage, here 900 from 10106, and the most stars are 3 for
  // each stage told.
  expect(chapter && StoryStage.GenerateAwardInfos(chapter)).toMatchObject([
    { sceneid: 101, name_l: "码头", awardstate: 0, starReward: 900, scenestar: 5, maxstar: 6 },
    { sceneid: 102, awardstate: -1, scenestar: 0, maxstar: 3 },
  ]);
});

test("elite chapters have one star box and open with the normal stages", () => {
  const elite = StoryStageSpecial.Instance;
  const scenelist = [
    { sceneid: 1, scenestar: 3, stagelist: [{ stageid: 1010101, star: 3 }] },
    { sceneid: 2, scenestar: 1, stagelist: [{ stageid: 1010201 }] },
  ];
  progress({ chapterid: 1, nextstageid: 1010101, lastjuniorstageid: 10106 }, 2);
  progress({ chapterid: 1, nextstageid: 1010201, lastjuniorstageid: 10106, awardstate: 1, scenelist }, 2);
  // 1010201 waits for stage 20306
  expect([elite.CheckNew, elite.NextStage, elite.LastStage]).toEqual([0, 1010201, 1010101]);
  const chapter = elite.GetChapterInfo(1);
  // The box adds up the scenes' stars, 3 + 1, and takes its gift from the last scene. Its maximum
  // is 18 however few stages were told.
  expect(chapter && StoryStage.GenerateAwardInfos(chapter)).toEqual([
    {
      chapterid: 1,
      sceneid: 101,
      isSpecial: true,
      name_l: "灯镇",
      awardstate: 1,
      starReward: 901,
      scenestar: 4,
      maxstar: 18,
    },
  ]);
  expect(elite.GetStageInfo(1010201)?.resetCount).toBe(1);
  // The row [1, 2, 5] ends at VIP 2, so higher levels get its last number. No new progress is
  // needed for that.
  player(9);
  expect(elite.GetStageInfo(1010201)?.resetCount).toBe(5);

  // 20205 is still below 20306, the opener of 1010201. The refusal names that stage's scene
  // counted through the campaign: 6 * (2 - 1) + 3 = 9.
  receive(MsgHead.DseUserSingleData, { type: 1, param: "20205" });
  expect(elite.EnterStageBattle(1010201)).toBe(false);
  expect(told()).toMatchObject([[1000053, [9]]]);
  expect(elite.EnterStageBattle(1010101)).toBe(true);
  expect(openBattle).toHaveBeenCalledWith(2, "1010101");
});

// Stage 10101 allows 3 attempts and 2 resets. With one reset bought another is offered, with both
// bought error 602 is told, and 5 vitality doesn't pay the cost of 6.
test.each([
  ["starts", { todaytimes: 2 }, 100, true, []],
  ["offers more attempts", { todaytimes: 3, todaybuy: 1 }, 100, false, ["game.ui.missionStage.MissionStageReset"]],
  ["refuses after the last one", { todaytimes: 3, todaybuy: 2 }, 100, false, [602]],
  ["offers stamina", {}, 5, false, ["game.ui.powerBuy.PowerBuyUi"]],
])("a battle %s", (_what, fields, vitality, starts, answers) => {
  player(0, vitality);
  progress({ chapterid: 1, nextstageid: 10102, ...stage(10101, fields) });
  expect(StoryStage.Instance.EnterStageBattle(10101)).toBe(starts);
  expect(openBattle.mock.calls).toEqual(starts ? [[1, "10101"]] : []);
  expect([...opened.map((panel) => classNameOf(panel as Panel)), ...told().map(([code]) => code)]).toEqual(answers);
});

test("a story comes before a first try only", () => {
  const model = StoryStage.Instance;
  const enter = () => model.EnterStageBattle(10101, model.prewarScenarioInf.bind(model));
  progress({ chapterid: 1, nextstageid: 10101, ...stage(10101) });
  enter();
  // One star marks the stage as won before, so the story is left out while the battle still
  // starts.
  progress({ chapterid: 1, nextstageid: 10102, ...stage(10101, { star: 1 }) });
  enter();
  expect(opened.filter((entry) => entry === 55)).toHaveLength(1);
  expect(openBattle).toHaveBeenCalledTimes(2);
});

test("battles can be skipped from VIP 3 or stage 50306 on", () => {
  const model = StoryStage.Instance;
  expect(model.GetBattleSkipInfo()).toEqual({ time: 15000, text: "稍等" });
  model.raiseLastStage(50306);
  expect(model.GetBattleSkipInfo().time).toBe(0);
  // Set directly, because raiseLastStage can't lower it. Now only the VIP level can bring the 0.
  model.LastStage = 10101;
  player(3);
  expect(model.GetBattleSkipInfo().time).toBe(0);
});

// State 3 counts as closed. The first reply has nothing to compare with, the second changes
// nothing, the third moves the first open milestone from index 1 to 2, and the last leaves none
// open.
test("rewards open when the first open milestone has moved", () => {
  const reply = (...states: number[]) =>
    receive(MsgHead.DseStageFightRewardOpt, { datalist: states.map((state) => ({ state, progress: 4 })) });
  const isOpen = () => StoryStage.Instance.isOpenStageReward();
  reply(3, 1);
  expect(isOpen()).toBe(false);
  reply(3, 1);
  expect(isOpen()).toBe(false);
  reply(3, 3, 2);
  expect(isOpen()).toBe(true);
  reply(3, 3, 3);
  expect(isOpen()).toBe(false);
});

test("progress is asked for once, and told when both campaigns are known", () => {
  const ready = vi.fn();
  StoryStage.RequestUserData(ready);
  expect(sent()).toEqual([
    ["DceStageInfo", { type: 1, chapterid: -1 }],
    ["DceStageInfo", { type: 2, chapterid: -1 }],
  ]);
  progress({ chapterid: 1, nextstageid: 10102 });
  expect(ready).not.toHaveBeenCalled();
  progress({ chapterid: 1, nextstageid: 1010101, lastjuniorstageid: 10101 }, 2);
  // A third answer shows that the listener was removed after the second.
  progress({ chapterid: 1, nextstageid: 1010101, lastjuniorstageid: 10101 }, 2);
  expect(ready).toHaveBeenCalledTimes(1);
  // Both campaigns are known now, so the callback runs at once and nothing is sent.
  StoryStage.RequestUserData(ready);
  expect([ready.mock.calls.length, sent()]).toEqual([2, []]);
});

// Three stars are enough for anyone. Two need a 1 in the privilege row [0, 1], which only VIP 1
// has.
test.each([
  [0, 1, false],
  [0, 2, false],
  [1, 2, true],
  [7, 2, false],
  [0, 3, true],
])("sweeping at VIP %i with %i stars", (vip, star, allowed) => {
  player(vip);
  progress({ chapterid: 1, nextstageid: 10201, ...stage(10102, { star }) });
  // The 5 here is the item's id. The 5 times in the request come from the cap on runs, as the
  // stage has no daily limit.
  Sweep.RequestStoryStageSweep(10102, true, 5, 1, 20);
  const wanted = { itemid: 5, itemtype: 1, targetcount: 20 };
  expect(sent()).toEqual(allowed ? [["DceBattleSweep", { targetID: "10102", type: 1, times: 5, ...wanted }]] : []);
  expect(told().map(([code]) => code)).toEqual(allowed ? [] : [610]);
});

// With 8 of 10 used, 2 runs are left. With none left the count is that of a new day, 10 capped to
// 5, or 3.
test.each([
  [-1, 9, 5],
  [10, 8, 2],
  [10, 10, 5],
  [3, 3, 3],
])("of %i attempts %i used: %i runs", (dayAtkCount, todaytimes, runs) => {
  progress({ chapterid: 1, nextstageid: 10201, ...stage(10101, { todaytimes }) });
  const record = StoryStage.Instance.GetStageInfo(10101);
  // Copies the record and its row, so that the table keeps its own dayAtkCount for the other
  // tests.
  expect(record?.cfg && Sweep.GetMutipleSweepCount({ ...record, cfg: { ...record.cfg, dayAtkCount } })).toBe(runs);
});

test("a sweep's result refreshes the open panel", () => {
  const panel = Object.assign(new Panel(), { UpdateSweepData: vi.fn(), Release: vi.fn() });
  const { GetModule } = Game.Module;
  // A refused sweep looks for the panel's class before it releases the panel, so the name has to
  // be registered.
  standIn("game.ui.missionStage.MissionStageSweep", {});
  Game.Module.GetModule = () => panel;
  receive(MsgHead.DseBattleSweep, { type: 1, BattleSettle: [{ gold: 3 }], targetcount: 2 });
  expect(panel.data).toMatchObject({ sweepInfos: [{ gold: 3 }], itemCount: 2 });
  // An open panel is updated in place; before this it was loaded, which is the one entry in
  // opened.
  panel.State = ObjectState.Ready;
  receive(MsgHead.DseBattleSweep, { type: 1 });
  receive(MsgHead.DseBattleSweep, { type: 3 });
  expect([opened.length, panel.UpdateSweepData.mock.calls.length]).toEqual([1, 1]);
  receive(MsgHead.DseBattleSweep, { type: 1, res: 5 });
  expect(panel.Release).toHaveBeenCalled();
  expect(told()).toMatchObject([[5]]);
  // Game is shared by the tests of this file, so the real lookup is put back.
  Game.Module.GetModule = GetModule;
});

// Runs while the tests are being collected, so it is in place before the first of them starts.
standIn("game.scene.BattleScenes", { setBattleBg() {} });
