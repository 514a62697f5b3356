import { Container, type RenderGroup, updateRenderGroupTransforms } from "pixi.js";
import { expect, test } from "vitest";
import { Label } from "../components/label";
import { askForPicture, hasChanged } from "./changes";

test("a stage is drawn when something has changed, or somebody asks", () => {
  const stage = new Container();
  expect(hasChanged(stage)).toBe(true);
  const child = stage.addChild(new Container());
  stage.enableRenderGroup();
  const group = stage.renderGroup as RenderGroup;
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
  hasChanged(stage);
  label.text = "12:06";
  expect(hasChanged(stage)).toBe(true);
});
