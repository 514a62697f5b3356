import { expect, test } from "vitest";
import { Image } from "#engine";
import { MsgHead } from "#protocol";
import { createTestGame } from "#runtime/testing/index";
import { openPanel } from "../testing";
import { TroopRecommendIcon } from "./troop-recommend-icon";
import { TroopRecommendMain } from "./troop-recommend-main";

test("the dot on the home screen is gone once the teams have been looked at", () => {
  const game = createTestGame();
  game.receive(MsgHead.DseUserInfo, { info: { level: 20 } });
  const icon = new TroopRecommendIcon();
  const troopRecommendDot = new Image();
  icon.mainFace = { troopRecommendDot } as TroopRecommendIcon["mainFace"];
  icon.OnLoad();
  expect(troopRecommendDot.visible).toBe(true);
  icon.SetEnabled(false);
  openPanel(game, TroopRecommendMain).Release();
  icon.SetEnabled(true);
  expect(troopRecommendDot.visible).toBe(false);
});
