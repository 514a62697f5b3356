/*
 * Checks the naming dialog with its three ways to end a submit: a name refused on the spot, a
 * price that isn't paid, and a request that goes out. The last test follows the dice, whose
 * proposals come from the server in batches. Table texts are short English words, so an expected
 * message shows which rule spoke.
 */
import { beforeEach, expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { SetRole } from "#protocol/requests/player";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { answer, openPanel, told } from "../testing";
import { UserChangeName } from "./user-change-name";

let game: TestGame;

/**
 * The player's data must arrive before the opening, as the dialog reads once, while loading,
 * whether the name is free.
 */
function open(player: { ifchangename: boolean; cash?: number }): UserChangeName {
  game.receive(MsgHead.DseUserInfo, { info: { ifchangename: player.ifchangename }, currency: { cash: player.cash } });
  return openPanel(game, UserChangeName);
}

beforeEach(() => {
  const refusals = { 1000042: "empty", 1000036: "blank", 1000031: "banned", 1000046: "buy cash?" };
  game = createTestGame({
    checkname_data: { 1: { Word: "坏蛋" }, 2: { Word: "" } },
    err_code: Object.fromEntries(Object.entries(refusals).map(([id, ErrorWords_l]) => [id, { ErrorWords_l }])),
  });
});

// The second name breaks two rules, a leading space and a banned word; \"blank\" shows that the
// space is checked first.
test.each([
  ["", "empty"],
  [" 坏蛋", "blank"],
  ["大坏蛋", "banned"],
])("the name %j is refused: %s", (name, refusal) => {
  const panel = open({ ifchangename: false });
  panel.inputTxt.text = name;
  game.stage.tap(panel.submitBtn);
  expect(told()).toEqual([refusal]);
  expect(game.sent()).toEqual([]);
});

// 100 is just enough and 99 is one short, which brings up the offer to buy instead of the price.
// The free first name is asked about too.
test.each([
  { ifchangename: false, cash: 0, question: "就叫这个名字吗？第一次免费。", isSent: true },
  { ifchangename: true, cash: 100, question: "花费100灵玉改名，确定吗？", isSent: true },
  { ifchangename: true, cash: 99, question: "buy cash?", isSent: false },
])("with $cash cash, named before: $ifchangename", async ({ question, isSent, ...player }) => {
  const panel = open(player);
  panel.inputTxt.text = "阿圆";
  // the second one comes before the server's answer
  for (let taps = 0; taps < 2; taps++) {
    game.stage.tap(panel.submitBtn);
    expect(await answer(game, isSent)).toBe(question);
  }
  expect(game.sent()).toEqual(isSent ? [["DceSetRole", { type: SetRole.Name, name: "阿圆" }]] : []);
});

test("the dice shows three proposals before it asks for more", () => {
  const panel = open({ ifchangename: false });
  game.stage.tap(panel.diceBtn);
  expect(game.sent()).toEqual([["DceSetRole", { type: SetRole.RandomNames }]]);
  // The answer puts the first proposal into the field at once, so two more taps use up the batch
  // and the next one has to ask again.
  game.receive(MsgHead.DseSetRole, { type: SetRole.RandomNames, namelist: ["甲", "乙", "丙"] });
  const seen = [panel.inputTxt.text];
  for (let i = 0; i < 2; i++) {
    game.stage.tap(panel.diceBtn);
    seen.push(panel.inputTxt.text);
  }
  expect(seen).toEqual(["甲", "乙", "丙"]);
  expect(game.sent()).toEqual([]);
  game.stage.tap(panel.diceBtn);
  expect(game.sent()).toHaveLength(1);
});
