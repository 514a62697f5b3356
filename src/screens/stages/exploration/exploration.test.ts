/*
 * Checks the exploration panel and its quick variant, with a player of level 10 and the server's
 * answers built by `explored`. The totals are followed by moving the stage's clock, the quick runs
 * by answering the dialog and looking at what was sent.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Dates } from "#framework";
import { MsgHead } from "#protocol";
import { StoryStage } from "#rules";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { answer, openPanel, told } from "../../testing";
import { StoryStageExplore } from "./story-stage-explore";
import { StoryStageExploreQuick } from "./story-stage-explore-quick";

let game: TestGame;

beforeEach(() => {
  game = createTestGame({
    explore_level_limit: { 1: { levelLimit: 5 }, 2: { levelLimit: 30 } },
    explore_base_data: { 1: { hurryCostItem: 1019, hurryCostMoney: [20, 50, 100] } },
    err_code: { 613: { ErrorWords_l: "none left" }, 1000054: { ErrorWords_l: "from level {0}" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 10 }, currency: { cash: 500 } });
  // Kept on StoryStage and not in the test game, so it is cleared by hand.
  StoryStage.Instance.ExploreData = undefined;
});

const now = () => Math.floor(Dates.GetServerTime());
/**
 * By default the run began 60 seconds ago and ends in 330, adding 5 gold every 60 seconds to a
 * total of 1000; `info` overrides single fields.
 */
const explored = (info: object, type = 1) =>
  game.receive(MsgHead.DseStageExplore, {
    type,
    info: {
      starttime: String(now() - 60),
      maxendtime: String(now() + 330),
      interval: 60,
      goldonce: 5,
      totalgold: 1000,
      explorespirits: [0, 0],
      ...info,
    },
  });

test("the totals go on in whole steps until the basket is full", () => {
  const panel = openPanel(game, StoryStageExplore);
  explored({ baserewardadd: 1234 });
  expect([panel.numberMoney.text, panel.rewardBuff.text, panel.dotGet.visible]).toEqual([
    "1000",
    "队伍加成12.3%",
    false,
  ]);
  game.stage.step(59_000);
  expect(panel.numberMoney.text).toBe("1000");
  game.stage.step(2_000);
  expect(panel.numberMoney.text).toBe("1005");
  // The basket fills after 330 seconds, which holds five whole steps: 1000 + 5 * 5 = 1025, however
  // long the player waits.
  game.stage.step(600_000);
  expect([panel.numberMoney.text, panel.dotGet.visible]).toEqual(["1025", true]);
});

test("a place of the troop opens with the player's level", () => {
  const panel = openPanel(game, StoryStageExplore);
  explored({});
  // Level 10 passes the first limit of 5, not the second of 30.
  expect([panel.spirit0.state, panel.spirit1.state]).toEqual(["empty", "locked"]);
  game.stage.tap(panel.spirit1);
  expect(told()).toEqual(["from level 30"]);
});

// A free run is offered without a price. After two bought ones the third price, 100, applies and
// one of three is left.
test.each([
  [{ freetimes: 1 }, "免费急行一次，确定吗？"],
  [{ buytimes: 2 }, "花费100灵玉急行一次（今日剩余1次），确定吗？"],
])("a quick exploration with %o is asked for", async (info, question) => {
  const panel = openPanel(game, StoryStageExplore);
  explored(info);
  panel.Release();
  const dialog = openPanel(game, StoryStageExploreQuick);
  game.sent();
  game.stage.tap(dialog.btnExplore);
  expect(await answer(game, true)).toBe(question);
  // The request follows the confirmation asynchronously, so it is polled for.
  await vi.waitFor(() => expect(game.sent()).toEqual([["DceStageExplore", { type: 3 }]]), 60_000);
  dialog.Release();
});

test("after the last one of the day there is no other", () => {
  const panel = openPanel(game, StoryStageExplore);
  // Three prices allow three purchases, so nothing is asked and a message appears.
  explored({ buytimes: 3 });
  panel.Release();
  game.stage.tap(openPanel(game, StoryStageExploreQuick).btnExplore);
  expect(told()).toEqual(["none left"]);
});

test("who can't pay for a quick exploration doesn't ask for one", async () => {
  // 50 is less than the third price of 100.
  game.receive(MsgHead.DseUserInfo, { info: { level: 10 }, currency: { cash: 50 } });
  const panel = openPanel(game, StoryStageExplore);
  explored({ buytimes: 2 });
  panel.Release();
  const dialog = openPanel(game, StoryStageExploreQuick);
  game.sent();
  game.stage.tap(dialog.btnExplore);
  await answer(game, true);
  // Leaves time in which a request would have gone out, since the check is that none did.
  await game.stage.wait(400);
  expect(game.sent()).toEqual([]);
  dialog.Release();
});
