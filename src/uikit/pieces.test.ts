import { beforeEach, expect, test } from "vitest";
import { Component as Box, Group, Image } from "#engine";
import type { TestStage } from "#engine/testing/index";
import { createTestGame } from "#runtime/testing/index";
import { layWay, lightStars } from "./pieces";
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
  const { x, y } = way.localToGlobal(way.width, way.height / 2);
  expect([way.width, Math.round(x), Math.round(y)]).toEqual([50, 70, 140]);
});

test("stars beyond the count are out", () => {
  const row = new Group();
  row.addChild(new Image(), new Image(), new Image());
  lightStars(row, 2);
  expect(row.children.map(({ visible }) => visible)).toEqual([true, true, false]);
});
