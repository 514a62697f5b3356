/*
 * Runs both gift panels through the same course: tap, platform callback, claim, refusal, foreign
 * reply, award.
 */
import { expect, test, vi } from "vitest";
import { platform } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import { CollectGiftMain } from "./collect-gift-main";
import { DailyShareUI } from "./daily-share-ui";

test.each([
  ["sharing", DailyShareUI, "btnShare", "shareMessage", 5],
  ["a shortcut", CollectGiftMain, "collectBtn", "addShortcut", 1],
] as const)("the thanks for %s are asked for once the platform has done it", (_name, Panel, button, deed, type) => {
  const game = createTestGame({ global_options: {}, gift_data: {}, err_code: { 4: { ErrorWords_l: "not yet" } } });
  const done = vi.fn();
  // The mock stands in for the platform call and just records it, so the test decides when the
  // deed is done.
  Object.assign(platform, { [deed]: done });
  const panel = openPanel<DailyShareUI | CollectGiftMain>(game, Panel);
  game.stage.tap((panel as unknown as Record<string, never>)[button]);
  // Nothing may be claimed before the platform reports back.
  expect(game.sent()).toEqual([]);
  // The callback is run with the owner passed beside it, as the platform would.
  const [call, owner] = done.mock.lastCall ?? [];
  call.call(owner);
  expect(game.sent()).toEqual([["DcePlatActivity", { type, param: 2 }]]);
  game.receive(MsgHead.DsePlatActivity, { res: 4, type, param: 2 });
  // the home screen asks for the others
  game.receive(MsgHead.DsePlatActivity, { type: 3, param: 1, award: true });
  // Neither the refusal nor the award of kind 3 closes the panel.
  expect([told(), panel.onStage]).toEqual([["not yet"], true]);
  game.receive(MsgHead.DsePlatActivity, { type, param: 2, award: true });
  expect([told(), panel.onStage]).toEqual([[], false]);
});
