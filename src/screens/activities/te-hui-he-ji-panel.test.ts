/*
 * Checks which of the five doors are visible on opening and after each server answer, and which
 * requests the panel sends. The platform and review settings are global objects, so the setup
 * returns a function that puts them back. A door's number in the expected strings is the number of
 * its button.
 */
import { beforeEach, expect, test } from "vitest";
import { Config, platform } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel } from "../testing";
import { ActivityMain } from "./activity-main";
import type { TeHuiHeJiPanel } from "./te-hui-he-ji-panel";

const MINI_GAME = 2;
let game: TestGame;

beforeEach(() => {
  game = createTestGame({
    global_options: { 105: { id: 105, Num: 300 } },
    guardian_master_base_data: { 1: { id: 1, openLevel: 10 } },
  });
  const kind = platform.platformType;
  // Vitest runs a function returned from the setup after each test. Object.assign returns its
  // target, which is truthy, so the second restore runs too.
  return () => Object.assign(Config, { IsAudit: false }) && Object.assign(platform, { platformType: kind });
});

/** The doors that are shown at once, and after each answer. */
function doors(level: number, getmoney: number, ifshow: boolean): string[] {
  game.receive(MsgHead.DseUserInfo, { info: { level } });
  const hub = openPanel(game, ActivityMain);
  game.stage.tap(hub.tab_2);
  const page = hub.content.children[0] as TeHuiHeJiPanel;
  // A door counts only if it is both attached and visible, so either way of hiding it is noticed.
  const shown = () =>
    ([1, 2, 3, 4, 5] as const)
      .filter((place) => page[`button_${place}`].parent && page[`button_${place}`].visible)
      .join("");
  const answers = [
    () => game.receive(MsgHead.DseRebateFund, { optype: 1, ifshow }),
    () => game.receive(MsgHead.DseOneGetMoreOpt, { optype: 1, getmoney }),
    () => game.receive(MsgHead.DseGuardianMaster, { buffstarttime: "0" }),
    // the fund was looked at: that says nothing of its state
    () => game.receive(MsgHead.DseRebateFund, { optype: 3 }),
  ];
  // Gives five strings: the state before any answer, then one after each of the four.
  return [
    shown(),
    ...answers.map((answer) => {
      answer();
      return shown();
    }),
  ];
}

// The limit is 300 and the required level 10. With 299 taken the first door opens, with 300 it
// stays shut; at level 9 the fifth stays shut too. Review removes the second door throughout.
test.each([
  { level: 10, getmoney: 299, ifshow: true, shown: ["23", "234", "1234", "12345", "12345"] },
  { level: 9, getmoney: 300, ifshow: false, shown: ["23", "23", "23", "23", "23"] },
  { level: 10, getmoney: 299, ifshow: true, shown: ["3", "34", "134", "1345", "1345"], isReview: true },
])(
  "doors of level $level, $getmoney taken, a fund: $ifshow, review: $isReview",
  ({ level, getmoney, ifshow, shown, isReview }) => {
    Config.IsAudit = !!isReview;
    expect(doors(level, getmoney, ifshow)).toEqual(shown);
    expect(game.sent().map(([name]) => name)).toEqual(["DceRebateFund", "DceOneGetMoreOpt", "DceGuardianMaster"]);
  },
);

test("where a messenger's reviewers look, nothing is offered", () => {
  Config.IsAudit = true;
  Object.assign(platform, { platformType: MINI_GAME });
  const hub = openPanel(game, ActivityMain);
  game.stage.tap(hub.tab_2);
  game.receive(MsgHead.DseRebateFund, { optype: 1, ifshow: true });
  // The fund's state is still requested here, but neither of the other two requests goes out.
  expect(game.sent()).toEqual([["DceRebateFund", { optype: 1 }]]);
  expect((hub.content.children[0] as TeHuiHeJiPanel).itemGroup1.visible).toBe(false);
});
