/*
 * Plays server messages into a test game and checks what the event's panels make of them. The
 * cases cover the state of the points gift, the result panel, the glowing box and the fields that
 * an answer leaves out. Each test starts from a fresh game with two gifts, at 50 and 200 points,
 * and an open event.
 */
import { beforeEach, expect, test } from "vitest";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel } from "../testing";
import { ShiShenJiangLinChouJiang } from "./shi-shen-jiang-lin-chou-jiang";
import { ShiShenJiangLinScore } from "./shi-shen-jiang-lin-score";
import { ShiShenJiangLinUI } from "./shi-shen-jiang-lin-ui";

let game: TestGame;
beforeEach(() => {
  game = createTestGame({
    spirits_falls: { 1: { id: 1, Score: 50, Reward: 0 }, 2: { id: 2, Score: 200, Reward: 0 } },
    gift_data: {},
  });
  // Luck that began at 500 ends at 500 + 3600 = 4100, so it is still on at 1000.
  Config.ServerTimer = 1000;
  // The places matter, as fallSettings reads them by index: spirit, pool, the two prices at 3 and
  // 4, and the luck's seconds at 9.
  const param = ["32100", "1", "", "80", "720", "", "", "", "", "3600"];
  game.receive(MsgHead.DseFuncSwitch, {
    funcswitch: [{ id: 10001, starttime: "1", endtime: "99999", showposition: 1, param }],
  });
});

// The points are measured against the next gift: 199 with one taken falls short of 200, though it
// is well above 50.
test.each([
  ["before the first gift", { score: 49, reward: 0 }, "later"],
  ["with enough for it", { score: 50, reward: 0 }, "claim"],
  ["on the way to the next", { score: 199, reward: 1 }, "later"],
  ["with all taken", { score: 900, reward: 2 }, "claimed"],
])("%s the gifts are %j: %s", (_, fall, state) => {
  game.receive(MsgHead.DseLimitSpiritFall, { type: 1, lastreward: 2, ...fall });
  const panel = openPanel(game, ShiShenJiangLinScore);
  expect(panel.state).toBe(state);
  // a refusal holds nothing but its code
  game.receive(MsgHead.DseLimitSpiritFall, { type: 3, res: 5 });
  // The refusal carries no score, so the state holds only if the earlier values are kept.
  expect(panel.state).toBe(state);
});

test("what came is shown as often as one likes, and only a tap draws again", () => {
  const drops = [{ type: 4, index: 0, amount: 5 }];
  game.receive(MsgHead.DseLimitSpiritFall, { type: 2, param: 1, luckstarttime: "500", droplist: { drops } });
  const again: number[] = [];
  const open = () => openPanel(game, ShiShenJiangLinChouJiang, { data: (param: number) => again.push(param) });
  // Reading the sent requests also clears them, so the later check sees just what the two openings
  // send.
  game.sent();
  open();
  const panel = open();
  expect([game.sent(), again, panel.chanceup1.visible]).toEqual([[], [], true]);
  game.stage.tap(panel.summon10);
  expect([panel.onStage, again]).toEqual([false, [2]]);
});

test("light in place of the box leads to the gift all the same", () => {
  const panel = openPanel(game, ShiShenJiangLinUI);
  // No reward is given, which counts as 0, so 60 points are enough for the first gift at 50.
  game.receive(MsgHead.DseLimitSpiritFall, { type: 1, score: 60, lastreward: 2 });
  expect(panel.pointsRewardBtn.visible).toBe(false);
  game.stage.tap(panel.pointsGroup);
  expect(Game.Module.Get(ShiShenJiangLinScore).onStage).toBe(true);
});

test("the answer to a claim lists no free draws, and takes none away", () => {
  const panel = openPanel(game, ShiShenJiangLinUI);
  game.receive(MsgHead.DseLimitSpiritFall, { type: 1, freetimes: 2, score: 60, lastreward: 2, luckstarttime: "500" });
  game.receive(MsgHead.DseLimitSpiritFall, { type: 3, reward: 1, score: 60, lastreward: 2 });
  expect([panel.summon1.label, panel.luck.visible]).toEqual(["免费点灯 2", true]);
  // A draw's answer without freetimes means that none are left, so the price returns, while the
  // score of 60 is kept from before.
  game.receive(MsgHead.DseLimitSpiritFall, { type: 2, param: 1, luckstarttime: "0" });
  expect([panel.summon1.label, panel.luck.visible, panel.points.text]).toEqual(["80 点一盏", false, "60"]);
});

test("a draw's answer lists no points: they are asked for once it is shown", async () => {
  const panel = openPanel(game, ShiShenJiangLinUI);
  game.receive(MsgHead.DseLimitSpiritFall, { type: 1, freetimes: 1, score: 40, lastreward: 2 });
  game.stage.tap(panel.summon1);
  await game.stage.wait();
  game.receive(MsgHead.DseLimitSpiritFall, { type: 2, param: 1, droplist: { drops: [] } });
  // Drops the requests made so far, the draw among them, so that only the one after the show is
  // compared.
  game.sent();
  // Long enough for the whole show: 1300 ms of falling, 340 for the last light with no drops, 200
  // for its flash and 300 to fade.
  game.stage.step(3000);
  expect(game.sent()).toEqual([["DceLimitSpiritFall", { type: 1 }]]);
  game.receive(MsgHead.DseLimitSpiritFall, { type: 1, score: 50, lastreward: 2 });
  expect([panel.points.text, panel.pointsRewardBtn.visible]).toEqual(["50", false]);
});
