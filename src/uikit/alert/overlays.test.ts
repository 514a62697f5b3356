/*
 * Checks the two kinds of text that float over the game: number changes and broadcasts. Both come
 * from shared instances that queue what they are given, so the tests step the clock and note what
 * is shown at each moment. The tip layer is emptied before every test, and taps must pass through
 * whatever floats there.
 */
import { beforeEach, expect, test } from "vitest";
import type { Component } from "#engine";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { MessageUI, type MessageUIItem, rollingDigits } from "./message-ui";
import { NoticeUI } from "./notice-ui";
import "../testing";

let game: TestGame;

beforeEach(() => {
  game = createTestGame();
  Game.Layer.TipLayout.removeChildren();
});

// From 345 to 399 the leading 3 stays and two digits roll; from 95 to 102 the number grows longer
// and all three do.
test.each([
  [95, 102, 3],
  [345, 399, 2],
  [345, 345, 0],
])("from %i to %i, %i digits roll", (from, to, digits) => {
  expect(rollingDigits(from, to)).toBe(digits);
});

/** A finger on the last thing that floats touches what lies below. */
function expectTouchesBelow(): void {
  const shown = Game.Layer.TipLayout.children.at(-1) as unknown as Component;
  expect(game.stage.touchedAt(shown.x + shown.width / 2, shown.y + shown.height / 2)).toBe(game.stage);
}

test("power changes start one after the other and end at the new value", () => {
  const shown = () => (Game.Layer.TipLayout.children as unknown as MessageUIItem[]).map((item) => item.numberLb.text);
  // The changes 1, 2 and 3 lead to the values 101, 102 and 103, so the last item has to end at
  // 103.
  for (const change of [1, 2, 3]) MessageUI.Ins.addText("", true, change, 100, 100 + change);
  const seen = [];
  for (let time = 0; time < 3; time++) {
    game.stage.step(300);
    seen.push(shown()[0]);
    expectTouchesBelow();
  }
  expect(seen).toEqual(["1", "2", "3"]);
  const [last] = Game.Layer.TipLayout.children as unknown as MessageUIItem[];
  game.stage.step(450);
  expect(last?.fighting_capacity.text).toBe("103");
  game.stage.step(500);
  expect(shown()).toEqual([]);
});

test("broadcasts run one at a time, the important ones first", () => {
  const notices = NoticeUI.Ins;
  for (const text of ["a", "b", ""]) notices.addText(text);
  // The second argument puts this text ahead of the waiting b, but it does not interrupt a. The
  // empty text never gets a turn, so the fourth look finds nothing on the stage.
  notices.addText("urgent", 1);
  expectTouchesBelow();
  const seen = [];
  for (let time = 0; time < 4; time++) {
    seen.push(notices.onStage && notices.labelBroadcast.text);
    game.stage.step(10_100);
  }
  // with others waiting a notice runs faster
  expect(seen).toEqual(["a", "urgent", "b", false]);
});
