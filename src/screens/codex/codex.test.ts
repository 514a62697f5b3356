/*
 * Plays taps and elapsed time against the large-picture page and compares where four of its parts
 * lie before and after. The positions noted at the start are the measure for three ways back:
 * after the slide has ended, in the middle of it, and by opening the panel anew.
 */
import { expect, test } from "vitest";
import { createTestGame } from "#runtime/testing/index";
import { openPanel } from "../testing";
import { IllustrateSpiritsInfoUI } from "./illustrate-spirits-info-ui";

test("what made room for the picture comes back to its place, however fast the player taps", () => {
  const game = createTestGame({
    spirits_data: { 7: { Name_l: "fox", Quality: "3", SpiritsModelId: 70, Talent: "1", FateID: [] } },
    spirits_model: { 70: {} },
    talent: { 1: {} },
    spirit_collect_data: { 70: { id: 70, SkinsID: 70, OffsetSpirits: [0, 0, 1] } },
  });
  const data = [[{ id: 70, hdpic: "fox", SkinsID: 70 }], 0];
  const panel = openPanel(game, IllustrateSpiritsInfoUI, { data });
  const parts = [panel.evaluateGroup, panel.information, panel.leftBtn, panel.rightBtn];
  const places = () => parts.map(({ x, y }) => [x, y]);
  const rest = places();
  game.stage.tap(panel.camera);
  game.stage.step(1000);
  expect(panel.information.y).toBeGreaterThan(rest[1][1] + 400);
  game.stage.tap(panel.imgGroup);
  game.stage.step(1000);
  expect(places()).toEqual(rest);

  game.stage.tap(panel.camera);
  // 100 ms is well within the 500 ms slide, so the next tap turns the parts round on their way.
  game.stage.step(100);
  game.stage.tap(panel.imgGroup);
  game.stage.step(1000);
  expect(places()).toEqual(rest);

  game.stage.tap(panel.camera);
  game.stage.step(100);
  // No time passes after this: opening must put the parts in place at once.
  openPanel(game, IllustrateSpiritsInfoUI, { data });
  expect(places()).toEqual(rest);
});
