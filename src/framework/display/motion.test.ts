/*
 * Checks the geometry and the timed motions of the display helpers on a test stage that is new for
 * each test. Input is played with stage.down, move and up, and time passes only as far as
 * stage.step takes it. The expected numbers are end places, so they also show that nothing is left
 * displaced.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Group, Shape } from "#engine";
import { createTestStage, type TestStage } from "#engine/testing/index";
import { Config } from "../util/config";
import { fillCenter } from "./display-util";
import * as Dragged from "./dragged";
import * as Effect from "./effect";
import { CalculateNextPosition } from "./screen-coordinates";
import { ShakeTool } from "./shake-tool";
import { TouchMoveCtrl } from "./touch-move-ctrl";

let stage: TestStage;

function box(x: number, y: number, size = 100): Shape {
  const shape = new Shape();
  shape.rect(0, 0, size, size).fill(0);
  shape.x = x;
  shape.y = y;
  shape.touchEnabled = true;
  return shape;
}

beforeEach(() => {
  stage = createTestStage();
  // Code that asks Config for the root container gets the test stage.
  vi.spyOn(Config, "getRootContainer").mockReturnValue(stage);
});

// 100 by 50 in 200 by 200: fitting takes the smaller scale, 2, and leaves 50 above; covering takes
// 4, so 400 wide starts at -100.
test.each([
  { fit: true, place: [2, 0, 50] },
  { fit: false, place: [4, -100, 0] },
])("scales into an area, fit $fit", ({ fit, place }) => {
  const group = new Group();
  group.setSize(100, 50);
  fillCenter(group, 200, 200, fit);
  expect([group.scaleX, group.x, group.y]).toEqual(place);
});

test("a step towards a target ends at the target itself", () => {
  const target = { x: 30, y: 40 };
  // The distance is 50 and the step 100 × 0.1 = 10, a fifth of the way.
  expect(CalculateNextPosition({ x: 0, y: 0 }, target, 100, 0.1)).toEqual({ x: 6, y: 8 });
  expect(CalculateNextPosition({ x: 0, y: 0 }, target, 600, 0.1)).toBe(target);
  // At distance 0 the target is returned before the division by the distance.
  expect(CalculateNextPosition(target, target, 0, 0.1)).toBe(target);
});

test.each([
  { to: [52, 90], moved: [40, 40] },
  { to: [52, 52], moved: [0, 2] },
])("a drag to $to", ({ to: [x, y], moved }) => {
  const target = stage.addChild(box(0, 0, 300));
  const list = { scrollV: 0 };
  const drag = new TouchMoveCtrl(target);
  drag.BindYChange(list, "scrollV");
  stage.down(50, 50);
  stage.move(x, y);
  const whileHeld = list.scrollV;
  stage.up(x, y);
  expect([whileHeld, list.scrollV]).toEqual(moved);
  drag.Release();
  stage.drag({ x: 50, y: 50 }, { x: 50, y: 200 });
  expect(list.scrollV).toBe(moved[1]);
});

test.each(["up", "cancel"] as const)("a dragged object lies on top until it rests, ended by %s", (end) => {
  const parent = stage.addChild(new Group());
  parent.x = 100;
  const heads = [box(0, 0), box(150, 0), box(300, 0)];
  parent.addChild(...heads);
  const dropped = vi.fn();
  Dragged.addDragged(1, heads[1], heads[1], null, dropped);
  stage.down(260, 10);
  stage.move(400, 500);
  // The press was 10 inside the box, which stood at 250 on the stage, so the pointer at 400, 500
  // puts it at 390, 490.
  expect([heads[1].parent, heads[1].x, heads[1].y]).toEqual([stage, 390, 490]);
  if (end === "up") stage.up(400, 500);
  else stage.cancel();
  expect(dropped).toHaveBeenCalledTimes(1);
  stage.move(600, 600);
  expect(heads[1].x).toBe(390);
  Dragged.removeDragged(heads[1]);
  expect(parent.children).toEqual(heads);
  expect([heads[1].x, heads[1].y]).toEqual([150, 0]);
});

test("a fade that begins during another ends at the true place", () => {
  const target = stage.addChild(box(20, 300));
  const done = vi.fn();
  Effect.uiMoveDownFadeIn(target, done);
  stage.step(100);
  expect(target.localToGlobal().y).toBeLessThan(299);
  // Each new fade first ends the running one without its callback; otherwise it would take a
  // half-moved pivot or place for the place of rest. Hence done runs once, for the last fade.
  Effect.uiScaleFadeOut(target, done);
  stage.step(100);
  Effect.uiScaleFadeIn(target, done);
  stage.step(350);
  expect([target.localToGlobal().x, target.localToGlobal().y, target.alpha, target.scaleX]).toEqual([20, 300, 1, 1]);
  expect(done.mock.contexts).toEqual([target]);
});

test("a shake moves its target and ends where it began", () => {
  const target = stage.addChild(box(20, 300));
  // 0.2 × 8 gives one jolt, raised to the minimum of two: at 125 and 250 ms. The loop samples up
  // to 240 ms, and the step after it passes the end.
  ShakeTool.getInstance().shakeObj(target, 0.2, 8, 10);
  const places = new Set<number>();
  for (let ms = 0; ms < 240; ms += 20) {
    stage.step(20);
    places.add(target.x);
  }
  expect(places.size).toBeGreaterThan(3);
  stage.step(100);
  expect([target.x, target.y]).toEqual([20, 300]);
});
