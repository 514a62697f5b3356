/*
 * Checks when a frame is drawn: on changes in the PixiJS tree, on request, and after a limited
 * wait for pictures. The flags behind it belong to the module, so they carry over from one check
 * to the next.
 */
import { Container, type RenderGroup, updateRenderGroupTransforms } from "pixi.js";
import { expect, test } from "vitest";
import { Label } from "../components/label";
import { askForPicture, awaitPicture, hasChanged, pictures } from "./changes";

test("a stage is drawn when something has changed, or somebody asks", () => {
  const stage = new Container();
  expect(hasChanged(stage)).toBe(true);
  const child = stage.addChild(new Container());
  stage.enableRenderGroup();
  const group = stage.renderGroup as RenderGroup;
  // Stands in for a real drawing by resetting the marks of change that PixiJS keeps.
  const draw = () => {
    group.structureDidChange = false;
    updateRenderGroupTransforms(group, true);
  };
  draw();
  expect(hasChanged(stage)).toBe(false);
  child.x = 5;
  expect(hasChanged(stage)).toBe(true);
  draw();
  askForPicture();
  expect([hasChanged(stage), hasChanged(stage)]).toEqual([true, false]);
  // a clock's next second is as wide as the one before
  const label = new Label("12:05");
  // Uses up any request made by creating the label, so that the next one can only come from the
  // new text.
  hasChanged(stage);
  label.text = "12:06";
  expect(hasChanged(stage)).toBe(true);
});

test("the last frame stays until a picture has come back, but not for long", async () => {
  let drawn = 0;
  // without a render group it is drawn each time
  const frame = pictures(new Container(), () => drawn++);
  const frames = (count: number) => {
    drawn = 0;
    for (let i = 0; i < count; i++) frame();
    return drawn;
  };
  expect(frames(5)).toBe(5);
  let arrive = () => {};
  awaitPicture(new Promise<void>((resolve) => (arrive = resolve)));
  expect(frames(10)).toBe(0);
  // 10 frames have waited already; 9 more are skipped, and from the 20th on all are drawn: 81 of
  // 90.
  expect(frames(90)).toBeGreaterThan(75);
  arrive();
  await new Promise((resolve) => setTimeout(resolve));
  expect(frames(5)).toBe(5);
});
