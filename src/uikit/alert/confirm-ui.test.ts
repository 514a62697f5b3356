/*
 * Runs the shared question dialog on a test stage, with simulated time and taps. The cases cover
 * the order of closing and calling back, replacement of an open question, text alignment, the
 * separate second dialog, and survival when panels close. As the dialog outlives each test, it is
 * released before the next one.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Button } from "#engine";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { ConfirmUI, ConfirmUI1 } from "./confirm-ui";
import "../testing";

const dialog = ConfirmUI.Ins;
let game: TestGame;

// Releasing also resets the question, so labels or arguments set by one test don't reach the next.
beforeEach(() => {
  game = createTestGame();
  dialog.Release();
  Game.Layer.topLayout.removeChildren();
});

/** Answers once the dialog has opened, as a player would. */
function answer(button: "btnConfirm" | "btnCancel0", asked: ConfirmUI = dialog): void {
  game.stage.step(400);
  game.stage.tap(asked[button]);
}

/**
 * Gives false for a hidden button, else its label.
 */
const looks = () => [dialog.btnCancel0, dialog.btnConfirm].map((button: Button) => button.visible && button.label);

test("each question is a new one, also one that an answer asks", () => {
  const log: unknown[] = [];
  const owner = { name: "owner" };
  // Arguments and labels may be set before the text: addText changes only its own fields of the
  // question.
  dialog.setParsm([1, 2]);
  dialog.setButton("买", null, true);
  dialog.addText(owner, "first", "", function (this: typeof owner, ...args: number[]) {
    log.push(this.name, args);
    // Works only because the dialog is released before the callback runs; released afterwards, it
    // would take this second question away.
    dialog.addText(null, "second", "title", null, () => log.push("no"));
  });
  expect([dialog.tipsTitle.text, ...looks()]).toEqual(["提示", false, "买"]);
  answer("btnConfirm");
  // The label, the hidden button and the arguments of the first question are gone, so both buttons
  // show their usual labels.
  expect([dialog.tipsTitle.text, dialog.tipsContent.text, ...looks()]).toEqual(["title", "second", "再想想", "好"]);
  answer("btnCancel0");
  expect(log).toEqual(["owner", [1, 2], "no"]);
  expect(Game.Layer.topLayout.children).toHaveLength(0);
});

test("a question that comes while one shows takes its place", () => {
  const first = vi.fn();
  const second = vi.fn();
  dialog.addText(null, "first", null, first);
  dialog.addText(null, "second, which is long enough to need a few more lines of text".repeat(5), null, second);
  game.stage.step(400);
  // A precision of -1 allows less than 5 pixels of difference; the longer text must have been
  // centred anew.
  expect(dialog.y).toBeCloseTo((game.stage.height - dialog.height) / 2, -1);
  answer("btnConfirm");
  expect([first, second].map((call) => call.mock.calls.length)).toEqual([0, 1]);
});

// Left is looked for before right, so in the third row it wins although it stands later in the
// text.
test.each([
  ["plain", "center", "plain"],
  ["<font textAlign='left'>a</font>b", "left", "ab"],
  ["<font textAlign='right'>a<font textAlign='left'>b", "left", "ab"],
  [null as unknown as string, "center", ""],
])("%j is aligned to the %s", (content, align, shown) => {
  dialog.addText(null, content);
  expect([dialog.tipsContent.align, dialog.tipsContent.text]).toEqual([align, shown]);
});

test("the other look is a dialog of its own", () => {
  const yes = vi.fn();
  ConfirmUI1.Ins.addText(null, "sound?", null, yes);
  answer("btnConfirm", ConfirmUI1.Ins);
  expect(yes).toHaveBeenCalledTimes(1);
});

test("a question outlasts the panels beneath it, and doesn't come back with them", () => {
  const yes = vi.fn();
  dialog.addText(null, "connection lost", null, yes);
  Game.Module.closeModule();
  Game.Module.closeModule(false);
  answer("btnConfirm");
  expect(yes).toHaveBeenCalledTimes(1);
  Game.Module.restorationModule();
  expect(Game.Layer.topLayout.children).toHaveLength(0);
});
