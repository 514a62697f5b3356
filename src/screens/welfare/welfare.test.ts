import { expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { createTestGame } from "#runtime/testing/index";
import type { Reward, RewardRow } from "../reward-row";
import { openPanel } from "../testing";
import { FuLiCenterPanel } from "./fu-li-center-panel";
import type { LvReweadPanel } from "./lv-rewead-panel";
import { type Clock, tableAt } from "./meals";

const meals = [12, 18, 21].map((hour) => ({ startTime: [hour, 0], endTime: [hour + 2, 0] }));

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
    welfare_center_data: { 2: { id: 2, openTurn: 1, iconBg: "welfare_level", redDot: "27" } },
    level_reward_data: Object.fromEntries(levels),
    gift_data: {},
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 3 } });
  game.receive(MsgHead.DseDailyActivityData, { dailyactivitydata: { levelreward: [1] } });
  const hub = openPanel(game, FuLiCenterPanel, { panelType: [1] });
  expect(game.sent()).toEqual([["DceDailyActivityOpt", { type: 1 }]]);
  game.receive(MsgHead.DseDailyActivityOpt, { type: 1 });
  const page = hub.groupContent.children[0] as LvReweadPanel;
  game.stage.step(50);
  const rewards = page.monthReward.items.items as Reward[];
  expect(rewards.map(({ id }) => id)).toEqual([2, 3, 4, 5, 6, 7, 8, 9, 1]);
  const { btnClaim } = page.monthReward.rows[0] as RewardRow;
  game.stage.tap(btnClaim);
  game.stage.tap(btnClaim);
  expect(game.sent()).toEqual([["DceDailyActivityOpt", { type: 4, param: 2 }]]);
});
