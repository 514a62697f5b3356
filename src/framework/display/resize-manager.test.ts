/*
 * Checks where each alignment puts an object, and which object a resize still reaches. The
 * expected places follow from a stage of 720 by 1440.
 */
import { expect, test, vi } from "vitest";
import { Group, registerClass } from "#engine";
import { createTestStage } from "#engine/testing/index";
import * as ResizeManager from "./resize-manager";
import { ResizeAlign } from "./resize-manager";

test.each([
  { align: ResizeAlign.CENTER, size: [601, 400], place: [59, 520], scale: [1, 1] },
  { align: ResizeAlign.CENTER, size: [801, 400], place: [-41, 520], scale: [1, 1] },
  { align: ResizeAlign.SCALE_INTACT, size: [360, 360], place: [0, 360], scale: [2, 2] },
  { align: ResizeAlign.SCALE_CLIP, size: [360, 360], place: [-360, 0], scale: [4, 4] },
  { align: ResizeAlign.SCALE_FILL, size: [360, 360], place: [0, 0], scale: [2, 4] },
])("alignment $align of $size", ({ align, size: [width, height], place, scale }) => {
  ResizeManager.Start(createTestStage());
  const target = new Group();
  target.setSize(width, height);
  ResizeManager.Add(target, align);
  expect([target.x, target.y]).toEqual(place);
  expect([target.scaleX, target.scaleY]).toEqual(scale);
});

test("an object gets two frames to find its size, and a later one of its class takes its place", () => {
  class View extends Group {}
  registerClass("test.View", View);
  const stage = createTestStage();
  ResizeManager.Start(stage);
  const [first, second] = [new View(), new View()];
  const aligned = vi.fn();
  ResizeManager.Add(first, ResizeAlign.CENTER, aligned);
  // Without a size the object is neither placed nor told; it is tried again on the next frame.
  expect(aligned).not.toHaveBeenCalled();
  first.setSize(100, 100);
  stage.step(50);
  expect(first.x).toBe(310);
  expect(aligned.mock.contexts[0]).toBe(first);

  aligned.mockClear();
  // Both views share one class name, so this entry replaces the first, whose callback must stay
  // silent at the resize.
  ResizeManager.Add(second, ResizeAlign.FILL);
  stage.height = 1600;
  stage.step(50);
  expect(second.height).toBe(1600);
  expect(aligned).not.toHaveBeenCalled();
});
