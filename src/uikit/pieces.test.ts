/*
 * Checks the geometry of a laid link and the cut between shown and hidden marks.
 */
import { beforeEach, expect, test } from "vitest";
import { Component as Box, Image } from "#engine";
import type { TestStage } from "#engine/testing/index";
import { createTestGame } from "#runtime/testing/index";
import { layWay, showFirst } from "./pieces";
import "./testing";

let stage: TestStage;
beforeEach(() => {
  ({ stage } = createTestGame());
});

test("a way leads from one place to the other", () => {
  const way = stage.addChild(new Box());
  way.skinName = "tree_link";
  layWay(way, { x: 100, y: 100 }, { x: 70, y: 140 });
  stage.step();
  // The steps are -30 and 40, so the length is 50. The middle of the far edge must land on the
  // target, rounded because the angle isn't exact.
  const { x, y } = way.localToGlobal(way.width, way.height / 2);
  expect([way.width, Math.round(x), Math.round(y)]).toEqual([50, 70, 140]);
});

test("marks beyond the count are hidden", () => {
  const marks = [new Image(), new Image(), new Image()];
  showFirst(marks, 2);
  expect(marks.map(({ visible }) => visible)).toEqual([true, true, false]);
});
