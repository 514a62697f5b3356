/*
 * Checks the chooser of heads and frames from the outside. Server messages go in through
 * `game.receive`, taps go through the stage, and the requests that result are read back with
 * `game.sent`. The first test follows one choice across both tabs to the server's two answers, the
 * second an answer that closes the panel silently.
 */
import { beforeEach, expect, test } from "vitest";
import { ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import { SetRole } from "#protocol/requests/player";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import { UserChangeHead } from "./user-change-head";

let game: TestGame;
let panel: UserChangeHead;

const tap = (place: number) => {
  game.stage.step();
  const { x, y } = game.stage.middleOf(panel.groupContent.rows[place]);
  game.stage.tap(x, y);
};

beforeEach(() => {
  const frame = { resources: "wood", describe_l: "rank 1", validity_period: 30, effects: "" };
  game = createTestGame({
    user_head_data: {
      101: { headSculp: "boy", headName_l: "boy" },
      102: { headSculp: "girl", headName_l: "girl" },
      103: { headName_l: "nobody yet" },
    },
    picture_frame: { 1: { ...frame, id: 1, name_l: "wood" }, 2: { ...frame, id: 2, name_l: "thunder" } },
    err_code: { 4: { ErrorWords_l: "not yours" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { head: 101, headframe: 0 } });
  panel = openPanel(game, UserChangeHead);
  // The times count here, since `days` isn't -1: 691200 - 86400 = 604800 seconds, which shows as 7
  // days.
  game.receive(MsgHead.DseHeadFrameList, {
    headframelist: [{ tid: 0, days: 7, add_time: "86400", end_time: "691200" }],
  });
  // Drops what the opening itself has sent, so that a test sees only its own requests.
  game.sent();
});

test("a head and a frame are chosen on two tabs and sent together", () => {
  expect(panel.headNameTxt.text).toBe("boy");
  tap(1);
  // The third head has no picture, and a tap at its place leaves the girl chosen.
  tap(2);
  expect(panel.headNameTxt.text).toBe("girl");
  game.stage.tap(panel.frameBtn);
  expect([panel.headNameTxt.text, panel.haveTimeTxt0.text]).toEqual(["wood", "7天"]);
  tap(1);
  // The second frame isn't in the player's list, so its 30 days come from the table.
  expect([panel.unlockTxt0.text, panel.haveTimeTxt0.text]).toEqual(["获得方式：rank 1", "30天"]);
  game.stage.tap(panel.useBtn);
  expect(game.sent()).toEqual([
    ["DceSetRole", { type: SetRole.Head, param: 102 }],
    ["DceSetRole", { type: SetRole.Frame, param: 2 }],
  ]);
  game.receive(MsgHead.DseSetRole, { type: SetRole.Head });
  game.receive(MsgHead.DseSetRole, { type: SetRole.Frame, res: 4 });
  expect([told(), panel.State]).toEqual([["not yours"], ObjectState.Ready]);
  // back at the heads, the locked frame doesn't count
  game.stage.tap(panel.headBtn);
  game.stage.tap(panel.useBtn);
  expect(game.sent().at(-1)).toEqual(["DceSetRole", { type: SetRole.Frame, param: 1 }]);
});

test("the frame that is worn already closes the panel without a word", () => {
  // The refusal bears no type, so its code alone must tell that it is about the frame.
  game.receive(MsgHead.DseSetRole, { res: 2006 });
  expect([told(), panel.State]).toEqual([[], ObjectState.Initial]);
});
