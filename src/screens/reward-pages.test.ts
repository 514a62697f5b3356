/*
 * Checks the texts that reward previews and the fishing panel show. One set of cases opens a panel
 * in a test game with small tables, taps a tab and compares goal and gift count row by row. The
 * other sends the player's own rank to the fishing panel and reads its label. Each case builds its
 * own game, and tables and event are in place before the panel opens.
 */
import { expect, test } from "vitest";
import type { Button, List } from "#engine";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { byId, createTestGame } from "#runtime/testing/index";
import { MonopolyRewardUI } from "./dice-board/monopoly-reward-ui";
import { MasterFishingRewardIntroUI } from "./fishing/master-fishing-reward-intro-ui";
import { MasterFishingUI } from "./fishing/master-fishing-ui";
import type { GoalRow } from "./goal-row";
import { LuckyDoubleRewardPreview } from "./slot-machine/lucky-double-reward-preview";
import { openPanel } from "./testing";

/**
 * Four places, as the first three show a medal and only the fourth shows words.
 */
const places = [1, 2, 3, 4].map((id) => ({ id, giftid: 7, Reward: 7, NeedPoint: 0 }));
/**
 * Gift 7 holds a count of 5, the "5" expected beside each goal. Of the two point goals, the slot
 * panel is to show the 20 points of group 45 and leave out the 90 of group 26.
 */
const tables = {
  gift_data: { 1: { GiftID: 7, Type: 4, Item: 0, Count: 5 } },
  luck_double_rank: byId(places),
  monopoly_reward_data: byId(places),
  monopoly_rounds_data: { 1: { id: 1, Rounds: 3, RoundsReward: 7 } },
  hokkaido_fishing_score_reward: { 1: { id: 1, score: 30, gift: 7 } },
  hokkaido_fishing_rank: byId([
    { id: 1, rank: 1, gift: 7 },
    { id: 2, scope: 1, rank: 2, rank_1: 10, gift: 7 },
  ]),
  limit_activity_points: byId([
    { id: 1, activitygroup: 45, points: 20, giftId: 7 },
    { id: 2, activitygroup: 26, points: 90, giftId: 7 },
  ]),
};

const fishing = (panel: MasterFishingRewardIntroUI) => panel.scoGroup1;
const slots = (panel: LuckyDoubleRewardPreview) => panel.scoGroup;
/**
 * The list belongs to the first child of `contentGroup`, so another child put before it would
 * break this lookup.
 */
const dice = ({ contentGroup }: MonopolyRewardUI) =>
  (contentGroup.getChildAt(0) as unknown as { scoGroup: List }).scoGroup;

test.each([
  [MasterFishingRewardIntroUI, "tab_2", fishing, ["30分"]],
  [MasterFishingRewardIntroUI, "tab_3", fishing, ["medal", "第2到10名"]],
  [LuckyDoubleRewardPreview, "tab_2", slots, ["medal", "medal", "medal", "第4名"]],
  [LuckyDoubleRewardPreview, "tab_3", slots, ["20积分"]],
  [MonopolyRewardUI, "tab_2", dice, ["走完3圈"]],
  [MonopolyRewardUI, "tab_3", dice, ["medal", "medal", "medal", "第4名"]],
] as const)("what is to be won: %o, %s", (Panel, tab, listOf, goals) => {
  const game = createTestGame(tables);
  const panel = openPanel(game, Panel as new () => MonopolyRewardUI);
  game.stage.tap((panel as unknown as Record<string, Button>)[tab]);
  game.stage.step(50);
  const rows = (listOf as typeof dice)(panel).rows as GoalRow[];
  // A row without words in `otherLevel` counts as a medal.
  expect(rows.map((row) => [row.otherLevel.text || "medal", row.gift0.itemCountTxt.text])).toEqual(
    goals.map((goal) => [goal, "5"]),
  );
});

// Place 10 is the last to be shown as a number; 11 and 0 both read as unranked.
test.each([
  [1, "1"],
  [10, "10"],
  [11, "未上榜"],
  [0, "未上榜"],
])("whoever fishes for place %i reads %s", (selfrank, words) => {
  const game = createTestGame();
  // 1000 lies between the start and end given below, so the event is running when the panel opens.
  Config.ServerTimer = 1000;
  game.receive(MsgHead.DseFuncSwitch, {
    funcswitch: [{ id: 460001, starttime: "1", endtime: "99999", showposition: 1 }],
  });
  const panel = openPanel(game, MasterFishingUI);
  game.receive(MsgHead.DseHokkaidoFishingOpt, { optype: 1, ranklist: { selfrank } });
  expect(panel.rank.text).toBe(words);
});
