/*
 * Drives the pager through taps on a test stage and compares what its buttons show with the ranges
 * it emits. The table covers the ways to move, the second test a list whose length changes. Pages
 * hold three rows and five buttons are in view.
 */
import { beforeEach, expect, test } from "vitest";
import { type Button, UIEvent } from "#engine";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import "../testing";
import { Page } from "./page";

let game: TestGame;
let page: Page;
let rows: number[][];

beforeEach(() => {
  game = createTestGame();
  rows = [];
  page = game.stage.addChild(new Page());
  page.on(UIEvent.Change, (range: number[]) => rows.push(range));
});

const buttons = () => [0, 1, 2, 3, 4].map((slot) => page.getPart<Button>(`page${slot}`) as Button);
/** The page buttons, the current one in brackets. */
const shown = () => buttons().map(({ label, enabled }) => (enabled ? label : `[${label}]`));

type Way = "btnFirstPage" | "btnFrontPage" | "btnNextPage" | "btnLastPage" | number;

// 23 rows make 8 pages, so the second block has only three. 30 rows make 10, and the step to page
// 10 lands just past the end, where the last page stands alone.
test.each<[rowCount: number, start: number, way: Way, shown: string, rows: number[]]>([
  [23, 0, "btnNextPage", "[6] 7 8 - -", [15, 18]],
  [23, 0, "btnLastPage", "[6] 7 8 - -", [15, 18]],
  [23, 5, 2, "6 7 [8] - -", [21, 23]],
  [23, 7, "btnFrontPage", "[1] 2 3 4 5", [0, 3]],
  [23, 7, "btnFirstPage", "[1] 2 3 4 5", [0, 3]],
  [30, 5, "btnNextPage", "[10] - - - -", [27, 30]],
])("%i rows, from page %i by %s", (rowCount, start, way, expected, range) => {
  page.RowCount = rowCount;
  page.PageNow = start;
  game.stage.tap(typeof way === "number" ? buttons()[way] : page[way]);
  expect([shown().join(" "), rows.at(-1)]).toEqual([expected, range]);
  expect([page.startIndex, page.endIndex]).toEqual(range);
});

test("the list changes under the pager", () => {
  page.RowCount = 23;
  game.stage.tap(buttons()[3]);
  // The same count keeps the numbers 1 to 5 in place and emits the current range once more.
  page.RowCount = 23;
  expect([shown().join(" "), rows]).toEqual([
    "1 2 3 [4] 5",
    [
      [0, 0],
      [0, 3],
      [9, 12],
      [9, 12],
    ].slice(1),
  ]);
  // Page 3 would start at row 9 of 7, so the last page is shown.
  page.RowCount = 7;
  expect([shown().join(" "), rows.at(-1)]).toEqual(["[3] - - - -", [6, 7]]);
  page.RowCount = 0;
  expect([shown().join(" "), rows.at(-1)]).toEqual(["- - - - -", [0, 0]]);
});
