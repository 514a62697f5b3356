/*
 * Checks that panels ask for their daily limits again once the server's day changes, both when
 * time runs on and when it jumps. Each test calls `game.sent()` before moving the clock, to set
 * the requests of the opening apart from those that follow.
 */
import { expect, test } from "vitest";
import { Config } from "#framework";
import { createTestGame } from "#runtime/testing/index";
import { GuildDonationMain } from "./guild/donation/guild-donation-main";
import { TownPanelUI } from "./patrol/town-panel-ui";
import { RechargePanelUI } from "./recharge/recharge-panel-ui";
import { ShopPanelUI } from "./shop/shop-panel-ui";
import { MissionStageFace } from "./stages/mission-stage-face";
import { SummonEntrance } from "./summon/summon-entrance";
import { openPanel } from "./testing";

test.each([
  [ShopPanelUI, "DceShopOpt"],
  [RechargePanelUI, "DceRechargeOpt"],
  [TownPanelUI, "DceTownPatrolOpt"],
  [SummonEntrance, "DceSummonInterface"],
  [GuildDonationMain, "DceGuildDonate"],
  [MissionStageFace, "DceStageInfo"],
])("%o is open over midnight, and asks for the limits of the new day", (Panel, question) => {
  const game = createTestGame({ level_function: {} });
  // Ten seconds before midnight UTC. The step of 14 s covers these and the 2 s that `atMidnight`
  // holds back.
  Config.ServerTimer = Date.UTC(2027, 0, 2, 23, 59, 50) / 1000;
  openPanel(game, Panel as typeof ShopPanelUI);
  game.sent();
  game.stage.step(14_000);
  expect(game.sent().map(([name]) => name)).toContain(question);
});

test("a device that slept over midnight asks when it wakes", () => {
  const game = createTestGame({ level_function: {} });
  Config.ServerTimer = Date.UTC(2027, 0, 2, 21) / 1000;
  openPanel(game, ShopPanelUI);
  game.sent();
  // timers stood still meanwhile, and the server tells the time
  Config.ServerTimer += 10 * 3600;
  // The clock went from 21:00 to 7:00 the next day. The check runs every second, yet five seconds
  // may bring only one request.
  game.stage.step(5000);
  expect(game.sent().filter(([name]) => name === "DceShopOpt")).toHaveLength(1);
});
