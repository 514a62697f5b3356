import { expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { byId, createTestGame } from "#runtime/testing/index";
import { openPanel } from "../testing";
import { IllustratePanel } from "./illustrate-panel";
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
  game.stage.step(100);
  game.stage.tap(panel.imgGroup);
  game.stage.step(1000);
  expect(places()).toEqual(rest);

  game.stage.tap(panel.camera);
  game.stage.step(100);
  openPanel(game, IllustrateSpiritsInfoUI, { data });
  expect(places()).toEqual(rest);
});

test("the book opens where something can be lit, and stays there", () => {
  const entries = Array.from({ length: 40 }, (_, place) => ({
    id: 10 * (place + 1),
    SkinsID: 1,
    grade: 1,
    order: -place,
  }));
  const spirits = byId(
    entries.map(({ id }) => ({ id: id / 10, Name_l: "fox", Quality: "3", Talent: "1", FateID: [] })),
  );
  const game = createTestGame({ spirit_collect_data: byId(entries), spirits_data: spirits, spirits_model: { 1: {} } });
  const panel = openPanel(game, IllustratePanel);
  const tell = (type: CollectOpt, collect_id_list: number[], active_id_list: number[] = []) =>
    game.receive(MsgHead.DseCollectOpt, { type, collect_id_list, active_id_list });
  tell(CollectOpt.State, [200]);
  expect(panel.pageBg.selectedIndex).toBe(1);
  tell(CollectOpt.Activate, [], [200]);
  expect(panel.pageBg.selectedIndex).toBe(1);
});
