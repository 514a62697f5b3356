/*
 * Checks the panel that tells where an item can be had, by playing it in a simulated game. One
 * item is dropped by stages, the other is reached through features, and the tables for both are
 * built anew before each test. Server messages set the player's level and stage progress, taps go
 * through the game's stage, and results are read from the rows, the sent messages and the told
 * texts. `game` and `opened` are shared by the tests, so they are reset before each one.
 */
import { beforeEach, expect, test } from "vitest";
import { registerClass } from "#engine";
import { BaseControl } from "#framework";
import { type MessageFields, MsgHead, type StageData } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import { GetResourceMain } from "./get-resource-main";
import type { WayItem } from "./way-item";

let game: TestGame;

const Iron = 31;
const Sand = 32;
const opened: string[] = [];

// Loading one of these panels just notes its name in `opened`, which shows where a way led. The
// panel of way 15 gets no such class here, and that way is absent from the rows expected below.
for (const name of ["town.TownPanelUI", "challengeTower.ChallengeTower"]) {
  registerClass(
    `game.ui.${name}`,
    class extends BaseControl {
      override Load() {
        opened.push(name);
      }
    },
  );
}

/**
 * Fifteen columns without a way. Index 7 is `GetWays_8`, the column that holds a list of stages,
 * so its empty value is a list too. It has to be spread before the columns a row really fills, or
 * it would overwrite them.
 */
const none = Object.fromEntries(Array.from({ length: 15 }, (_, i) => [`GetWays_${i + 1}`, i === 7 ? [-1] : -1]));
const thing = { type: 1, title: "-1" };

beforeEach(() => {
  game = createTestGame({
    item: { [Iron]: { id: Iron, Name_l: "iron", Remark_l: "rings" }, [Sand]: { id: Sand, Name_l: "sand" } },
    general_get: {
      1: { id: 1, ...thing, item: Iron, ...none, GetWays_8: [20305, 1020301] },
      2: { id: 2, ...thing, item: Sand, ...none, GetWays_2: 1, GetWays_6: 1, GetWays_9: 1, GetWays_15: 1 },
    },
    general_ways: {
      2: { id: 2, name_l: "tower", Panel: ["game.ui.challengeTower.ChallengeTower", "1"], levelId: 19 },
      6: { id: 6, name_l: "town", Panel: ["game.ui.town.TownPanelUI"] },
      9: { id: 9, name_l: "town shop", Panel: ["game.ui.town.TownPanelUI"] },
      15: { id: 15, name_l: "not built yet", Panel: ["game.ui.sanDaYao.ThreeBossPanelUI"] },
    },
    level_function: { 19: { id: 19, Level: 30, Tips1_l: "from level 30 on" } },
    stage_data: { 20305: { id: 20305, name_l: "bridge", dayAtkCount: 5, vitality: 6 } },
    stage_special_data: { 1020301: { id: 1020301, name_l: "bridge at night", dayAtkCount: -1, vitality: 12 } },
    err_code: { 602: { ErrorWords_l: "no fights left" } },
  });
  opened.length = 0;
});

const rows = (panel: GetResourceMain) => panel.itemsGroup.rows as WayItem[];
const player = (level: number, vipLevel = 0) =>
  game.receive(MsgHead.DseUserInfo, { info: { level, vipLevel }, currency: { vitality: 100 } });

/**
 * Puts the given fields on stage 20305 in the normal chapter (type 1) and opens the chapter of
 * type 2 up to stage 1020301. Without fields the stage counts as never won.
 */
function fought(stage: MessageFields<StageData>) {
  const scenelist = [{ sceneid: 3, stagelist: [{ stageid: 20305, ...stage }] }];
  game.receive(MsgHead.DseStageInfo, { type: 1, chapterinfo: { chapterid: 2, nextstageid: 20306, scenelist } });
  game.receive(MsgHead.DseStageInfo, {
    type: 2,
    chapterinfo: { chapterid: 2, nextstageid: 1020301, lastjuniorstageid: 0 },
  });
}

test("ways stand in their order, say what they ask for, and lead on", () => {
  player(20);
  const panel = openPanel(game, GetResourceMain, { data: [1, Sand] });
  expect(panel.titleTxt.text).toBe("sand");
  // The order is the panel's own and not that of the columns: way 9 stands before 2 and 6.
  expect(rows(panel).map(({ nameTxt, state }) => [nameTxt.text, state])).toEqual([
    ["town shop", "way"],
    ["tower", "locked"],
    ["town", "way"],
  ]);
  // Level 20 is below the 30 of row 19, and the text is made from that number, not from `Tips1_l`.
  expect(rows(panel)[1].lockedTxt.text).toBe("30级开启");
  expect(panel.noWays.visible).toBe(false);
  game.stage.tap(rows(panel)[2].goBtn);
  expect([opened, panel.onStage]).toEqual([["town.TownPanelUI"], false]);
});

const actions = ["nopassTxt", "challengeBtn", "sweepgoBtn", "sweepBtn"] as const;

// Two stars allow a sweep from VIP 2 on but not at VIP 1, while three stars allow it at VIP 0. The
// count is what is left of `dayAtkCount`: 5 - 2 gives 3/5.
test.each<[string, MessageFields<StageData>, number, (typeof actions)[number][], string]>([
  ["never won", {}, 9, ["nopassTxt"], "5/5"],
  ["one star", { star: 1 }, 9, ["challengeBtn"], "5/5"],
  ["two stars", { star: 2, todaytimes: 2 }, 1, ["challengeBtn"], "3/5"],
  ["two stars, a good customer", { star: 2, todaytimes: 2 }, 2, ["sweepgoBtn", "sweepBtn"], "3/5"],
  ["three stars", { star: 3 }, 0, ["sweepgoBtn", "sweepBtn"], "5/5"],
])("a stage: %s", (_what, stage, vip, offered, left) => {
  player(20, vip);
  fought(stage);
  const [normal, elite] = rows(openPanel(game, GetResourceMain, { data: [1, Iron] }));
  expect(actions.filter((part) => normal[part].visible)).toEqual(offered);
  expect([normal.waystitleTxt.text, normal.remaintimesTxt.text]).toEqual(["第2章 第9站", left]);
  expect([elite.waystitleTxt.text, elite.remaintimesTxt.text]).toEqual(["夜行第2章 第9站", "不限次数"]);
});

test("a thing without a way says so", () => {
  expect(openPanel(game, GetResourceMain, { data: [1, 99] }).noWays.visible).toBe(true);
});

test("a sweep knows what is needed, and a refusal leaves the button alive", () => {
  player(20);
  // Five of five fights are used, so the first tap is refused on the spot, with the text of error
  // 602. The next message frees the fights, and the open panel goes by it without being opened
  // again.
  fought({ star: 3, todaytimes: 5 });
  let panel = openPanel(game, GetResourceMain, { data: [1, Iron, 10] });
  game.stage.tap(rows(panel)[0].sweepgoBtn);
  expect(told()).toEqual(["no fights left"]);
  fought({ star: 3 });
  game.stage.tap(rows(panel)[0].sweepgoBtn);
  game.stage.tap(rows(panel)[0].sweepgoBtn);
  const sweep = { targetID: "20305", type: 1, times: 1 };
  expect(game.sent()).toEqual([["DceBattleSweep", { ...sweep, itemid: Iron, itemtype: 1, targetcount: 10 }]]);
  game.receive(MsgHead.DseBattleSweep, { res: 602 });
  game.sent();
  told();
  // Opened without a wanted amount, the request has no `targetcount`, and `sweepBtn` asks for five
  // times at once.
  panel = openPanel(game, GetResourceMain, { data: [1, Iron] });
  game.stage.tap(rows(panel)[0].sweepBtn);
  expect(game.sent()).toEqual([["DceBattleSweep", { ...sweep, times: 5 }]]);
});
