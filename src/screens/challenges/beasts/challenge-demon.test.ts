/*
 * Drives the beast's panel through a test game: arrive sets the clock, tells the player's purse
 * and the beast's state, and hands back the open panel. The tests then tap or wait, and compare
 * what was sent, told or shown.
 */
import { expect, test } from "vitest";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame } from "#runtime/testing/index";
import { openPanel, told } from "../../testing";
import { ChallengeDemon } from "./challenge-demon";

const RULES = { goldBuffPrice: 100, goldBuffTime: 2, cashBuffPrice: 5, cashBuffTime: 2, coolDownPrice: 20, pos: [] };

function arrive(state: object) {
  const windows = { StartTime1: [12, 0], EndTime1: [14, 0], AwardTime1: [14, 10] };
  const game = createTestGame({
    demon_disrupt_base_data: { 1: { id: 1, ...windows, ...RULES } },
    err_code: { 8: { ErrorWords_l: "no gold" }, 5405: { ErrorWords_l: "enough" } },
  });
  // One o'clock lies inside the window from 12:00 to 14:00, so the beast is here.
  Config.ServerTimer = new Date(2027, 0, 1, 13, 0, 0).getTime() / 1000;
  game.receive(MsgHead.DseUserInfo, { info: { uid: "me", level: 60 }, currency: { gold: "100", cash: 50 } });
  const panel = openPanel(game, ChallengeDemon);
  game.receive(MsgHead.DseWorldBossOpt, state);
  // Takes away the requests of the opening, so that a test sees only its own.
  game.sent();
  return { game, panel };
}

test.each([
  ["gold that just suffices", {}, "btnEncouragingGold", [["DceWorldBossOpt", { optype: 2, buffid: 1 }]], []],
  ["enough gold inspirations", { gold: 2 }, "btnEncouragingGold", [], ["enough"]],
  ["cash", { gold: 2 }, "btnEncouragingMagatama", [["DceWorldBossOpt", { optype: 2, buffid: 2 }]], []],
  ["enough cash inspirations", { cash: 2 }, "btnEncouragingMagatama", [], ["enough"]],
] as const)("the drum is beaten once for each answer: %s", async (_name, state, button, sent, words) => {
  const { game, panel } = arrive(state);
  game.stage.tap(panel[button]);
  await game.stage.wait(10);
  // the state is asked for all the time
  game.receive(MsgHead.DseWorldBossOpt, { optype: 1, ...state });
  // A state answer does not settle the first tap's request, so this second tap must add none.
  game.stage.tap(panel[button]);
  await game.stage.wait(10);
  expect([game.sent(), [...new Set(told())]]).toEqual([sent, words]);
});

test.each([
  ["may strike", -5, true, false],
  ["has to rest", 90, false, true],
])("the player %s", async (_name, wait, mayStrike, mayRevive) => {
  const { game, panel } = arrive({ buff: 1550, countdowntime: String(Config.ServerTimer + wait) });
  // Longer than a second, because the buttons change in the panel's step and not when the message
  // arrives.
  await game.stage.wait(1100);
  expect([panel.btnRepel.visible, panel.btnResurrection.visible]).toEqual([mayStrike, mayRevive]);
  expect(panel.labelAttack.text).toBe("+15%");
});
