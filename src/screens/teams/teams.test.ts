/*
 * Checks the recommended teams through a test game: the states of a team's box as server answers
 * arrive, and the dot that vanishes after the panel has been opened. The boxes are read from the
 * rows' data, not from their pictures.
 */
import { expect, test } from "vitest";
import { Image, type ItemRenderer, type Node } from "#engine";
import { MsgHead } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { createTestGame } from "#runtime/testing/index";
import { openPanel } from "../testing";
import { TroopRecommendIcon } from "./troop-recommend-icon";
import { TroopRecommendMain } from "./troop-recommend-main";

test("the box of a whole team opens once, and the codex's answers leave it as it is", () => {
  const team = [11, 12, 13, 14, 15, 16, 17];
  const row = (id: number, spiritId: number[]) => ({ id, spiritId, troopName_l: `team ${id}`, getHard: 2 });
  const spirit = { Name_l: "fox", SpiritsModelId: 70, Talent: "1", Quality: "4" };
  // The player will own 11 to 17, all of team 1 but six of team 2, which lacks 18 and so stays
  // locked throughout.
  const game = createTestGame({
    troop_recommend_data: { 1: row(1, team), 2: row(2, [...team.slice(1), 18]) },
    spirits_data: Object.fromEntries([...team, 18].map((id) => [id, { ...spirit, id }])),
    spirits_model: { 70: {} },
    talent: { 1: { TalentDesc: "1|A" } },
  });
  game.receive(MsgHead.DseAllSpiritInfo, { soldiers: team.map((tid) => ({ tid })) });
  const panel = openPanel(game, TroopRecommendMain);
  const rows = () => panel.itemGroup.rows as (ItemRenderer<{ box: string }> & { boxImg: Node })[];
  const boxes = () => rows().map(({ data }) => data.box);
  // Even a whole team is locked until the server has told which boxes are open.
  expect(boxes()).toEqual(["locked", "locked"]);
  game.receive(MsgHead.DseCollectOpt, { type: CollectOpt.State });
  expect(boxes()).toEqual(["ready", "locked"]);

  game.sent();
  game.stage.tap(rows()[0].boxImg);
  // A second tap before the answer must not send a second request.
  game.stage.tap(rows()[0].boxImg);
  expect(game.sent()).toEqual([["DceCollectOpt", { type: CollectOpt.OpenBox, param: 1 }]]);
  game.receive(MsgHead.DseCollectOpt, { type: CollectOpt.OpenBox, param: 1, troop_id: [1] });
  expect(boxes()).toEqual(["taken", "locked"]);
  // This answer names no teams, and must not wipe the opened ones.
  game.receive(MsgHead.DseCollectOpt, { type: CollectOpt.Activate });
  expect(boxes()).toEqual(["taken", "locked"]);
  // one of them has left
  game.receive(MsgHead.DseAllSpiritInfo, { soldiers: team.slice(1).map((tid) => ({ tid })) });
  // Team 1 is named as opened, yet with 6 of 7 owned it is locked: ownership is looked at first.
  game.receive(MsgHead.DseCollectOpt, { type: CollectOpt.State, troop_id: [1] });
  expect(boxes()).toEqual(["locked", "locked"]);
});

test("the dot on the home screen is gone once the teams have been looked at", () => {
  const game = createTestGame();
  game.receive(MsgHead.DseUserInfo, { info: { level: 20 } });
  // The flag is static and outlives a test, so it is set here.
  TroopRecommendIcon.isNew = true;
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
