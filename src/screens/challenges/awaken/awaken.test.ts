/*
 * Plays the awaken overview and its road panel against a test game with tiny tables: two stages on
 * road 1, one on road 2, and star steps at 2 and 4. Server answers are fed in by hand, and the
 * stage clock is stepped to run the fades. Covered are the change between the panels, a refused
 * purchase, a road still closed, and the mark for the star gift.
 */
import { beforeEach, expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { ChallengeAwaken as Rules } from "#rules";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../../testing";
import { ChallengeAwaken } from "./challenge-awaken";
import { ChallengeAwakenFight } from "./challenge-awaken-fight";

const PANEL = "game.ui.challengeAwaken.ChallengeAwaken";
let game: TestGame;

beforeEach(() => {
  const stage = (type: number, levelNum: number) => ({ type, levelNum, giftid: 0, npcList: [] });
  game = createTestGame({
    awaken_new_data: {
      1001: { id: 1001, ...stage(1, 1) },
      1002: { id: 1002, ...stage(1, 2) },
      2001: { id: 2001, ...stage(2, 1) },
    },
    level_function: { 1: { id: 1, Panel: [PANEL, "2"], Level: 40, Tips1_l: "later" } },
    awaken_star_data: { 1: { id: 1, starNum: 2 }, 2: { id: 2, starNum: 4 } },
    global_options: { 42: { id: 42, Num: 5 } },
    err_code: { 8: { ErrorWords_l: "no" } },
  });
  // Level 30 lies below the 40 that the table asks for road 2, so that road stays closed in all
  // tests.
  game.receive(MsgHead.DseUserInfo, { info: { uid: "me", level: 30 }, currency: {} });
});

/**
 * By default one stage of road 1 is passed, and the tests expect one attempt to be left.
 */
const tell = (fields: object) =>
  game.receive(MsgHead.DseNewDugeonOpt, { type: 1, process: [1], times: 6, buytimes: 2, ...fields });
/**
 * Stars on the first stage of road 1 only, so the total over all roads equals this number.
 */
const stars = (star: number) => ({ stagedata: [{ stagelist: [{ id: 1001, star }] }] });

test("the road takes the overview's place, and gives it back to who leaves it", async () => {
  const overview = openPanel(game, ChallengeAwaken);
  tell({});
  game.stage.step(400);
  game.stage.tap(overview.type1);
  // The road must finish loading before the overview begins to fade, so the test waits here first
  // and steps the clock through the fade afterwards.
  await game.stage.wait(300);
  game.stage.step(400);
  const road = Game.Module.Get(ChallengeAwakenFight);
  expect([overview.onStage, road.onStage, road.visible]).toEqual([false, true, true]);
  // With one stage passed, index 1 is next, which is stage 1002.
  expect(road.dataStage?.id).toBe(1002);
  game.stage.step(400);
  game.stage.tap(road.btnClose);
  // a second tap doesn't reach what lies below
  expect(game.stage.touchedAt(60, 60)).toBe(road.veil);
  game.stage.step(400);
  await game.stage.wait(100);
  // The overview is looked up again because closing the road opens it anew.
  expect([road.onStage, Game.Module.Get(ChallengeAwaken).onStage]).toEqual([false, true]);
});

test("a refused purchase is told, and changes nothing", () => {
  const overview = openPanel(game, ChallengeAwaken);
  tell({});
  // Code 8 has a row in err_code, whose words the player is told. The panel must keep its texts.
  game.receive(MsgHead.DseNewDugeonOpt, { res: 8 });
  expect([told(), overview.labelCount.text, overview.done1.text]).toEqual([["no"], "1", "1/2"]);
  expect(Rules.remainingTimes()).toBe(1);
  // A fresh opening draws from the stored state, which shows that the refusal left that untouched
  // too.
  expect(openPanel(game, ChallengeAwaken).done1.text).toBe("1/2");
});

test("a road that opens later says so", () => {
  const overview = openPanel(game, ChallengeAwaken);
  tell({});
  game.stage.step(400);
  game.stage.tap(overview.type2);
  expect([told(), overview.done2.text, overview.onStage]).toEqual([["later"], "later", true]);
});

// One star reaches no step, three reach the first, five the second. The last case leaves step 1
// unclaimed and still expects no mark, since only the highest step reached counts.
test.each([
  ["too few stars", 1, [], false],
  ["the first step", 3, [], true],
  ["the first step taken", 3, [{ id: 1, staraward: true }], false],
  ["a lower step left", 5, [{ id: 2, staraward: true }], false],
])("the star gift's mark with %s", (_name, star, shopdata, isShown) => {
  const overview = openPanel(game, ChallengeAwaken);
  tell({ ...stars(star), shopdata });
  expect(overview.starRewardDot.visible).toBe(isShown);
});
