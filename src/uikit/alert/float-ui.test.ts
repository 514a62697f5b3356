/*
 * Checks which text an error number leads to, and how floating lines stack, rise, leave and let
 * touches pass. The tests share one FloatUI, so its list and the layer are emptied before each,
 * and time moves only by stepping the stage.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Component, UIEvent } from "#engine";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { FloatUI, FloatUIInfo, type FloatUIItem } from "./float-ui";
import "../testing";

/**
 * Long keys join reply, operation type and error: 612 * 10,000,000 + 3 * 10,000 + 5 = 6120030005.
 */
const rows = { 5: "five", 7: "{0} of {1}", 6120000005: "reply", 6120030005: "reply and type", 9: "no {0}" };
const float = FloatUI.Ins;
let game: TestGame;

beforeEach(() => {
  const err_code = Object.fromEntries(Object.entries(rows).map(([id, ErrorWords_l]) => [id, { ErrorWords_l }]));
  game = createTestGame({ err_code });
  Game.Layer.TipLayout.removeChildren();
  float.showArr.length = 0;
});

// Reply 613 has no row of its own and falls back to error 5; a placeholder without a value
// vanishes, and an error without any row is named by its number.
test.each<[text: string, ...Parameters<FloatUI["addIdByText"]>]>([
  ["five", 5],
  ["reply", 5, null, 612],
  ["reply", 5, null, 612, 0],
  ["reply and type", 5, null, 612, 3],
  ["five", 5, null, 613, 3],
  ["2 of 3", 7, [2, 3]],
  ["no ", 9],
  ["配置error_code中缺少ID：8", 8, null, 612, 3],
])("shows %j", (text, ...error) => {
  float.addIdByText(...error);
  expect(float.showArr[0].content.text).toBe(text);
});

test("three lines have room, and each one goes", () => {
  for (const text of "abcde") float.addText(text);
  const places = () => float.showArr.map((line: FloatUIItem) => [line.content.text, line.y - float.showArr[0].y]);
  const first = float.showArr[0].y;
  game.stage.step(700);
  // Lines rise 4 pixels a tick until they are at or above their place. The last three all start
  // 140 below the first place: "c" lands exactly on 0, while "d", bound for 70, goes from 72 to
  // 68.
  expect(places()).toEqual([
    ["c", 0],
    ["d", 68],
    ["e", 140],
  ]);
  expect(first - float.showArr[0].y).toBeCloseTo(0, -1);
  // 1600 ms have now passed, more than the 1500 a line stays; the list is empty, but the lines
  // still need 1000 ms to fade before they leave the layer.
  game.stage.step(900);
  expect(float.showArr).toEqual([]);
  game.stage.step(1100);
  expect(Game.Layer.TipLayout.children).toHaveLength(0);
});

test("a line grows with its text, up to two lines of print, and lets touches through", () => {
  // Lies beneath everything and fills the stage, so a tap counts only if the line above lets it
  // through.
  const below = game.stage.addChildAt(new Component(), 0);
  Object.assign(below, { width: 720, height: 1440 });
  const taps = vi.fn();
  below.on(UIEvent.Tap, taps);
  const sizes = ["短", "比较长的一行字，说的是一件事", "很长的话".repeat(10)].map((text) => {
    float.addText(text);
    game.stage.step(300);
    const line = float.showArr.at(-1) as FloatUIItem;
    game.stage.tap(360, line.y + 30);
    return [line.plate.width > line.content.textWidth, line.plate.height <= FloatUIInfo.OFFSETY];
  });
  expect(sizes).toEqual(Array(3).fill([true, true]));
  expect(taps).toHaveBeenCalledTimes(3);
});
