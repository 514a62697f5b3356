import { beforeEach, expect, test } from "vitest";
import { Component as Box, Group, Image, type Node } from "#engine";
import type { TestStage } from "#engine/testing/index";
import { Component, skinned } from "#framework";
import { createTestGame } from "#runtime/testing/index";
import { layWay, lightStars, runReel, turnWheel } from "./pieces";
import "./testing";

let stage: TestStage;
beforeEach(() => {
  ({ stage } = createTestGame());
});

test("a wheel stops with the wanted place under its pointer", () => {
  const wheel = stage.addChild(new (class extends skinned(Component, "wheel") {})());
  const ends: number[] = [];
  for (const place of [3, 1, 0]) {
    turnWheel(wheel, wheel, place, () => ends.push(place));
    stage.step(4100);
    const cell = wheel.getPart(`wheel${place + 1}`) as Node;
    const { x, y } = cell.localToGlobal(cell.pivotX, cell.pivotY);
    expect(Math.hypot(x - 280, y - 148)).toBeLessThan(2);
  }
  expect(ends).toEqual([3, 1, 0]);
});

test("a reel stops with the wanted thing in its middle", () => {
  const machine = stage.addChild(new (class extends skinned(Component, "reel") {})());
  const things = Array.from({ length: 5 }, () => Object.assign(new Image(), { width: 90, height: 90 }));
  machine.reelItems.addChild(...things);
  stage.step();
  for (const place of [0, 4, 2]) {
    runReel(machine, machine, place);
    stage.step(2500);
    expect(Math.round(things[place].y + 45)).toBe(Math.round(machine.reel.height / 2));
  }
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
