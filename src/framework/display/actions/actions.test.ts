/*
 * Runs real actions on a test stage and checks when they end, how they end and what they leave of
 * the sprite. `stage.step` moves ticks, tweens and timers on by hand, and each test gets a fresh
 * stage and sprite.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Group } from "#engine";
import { createTestStage, type TestStage } from "#engine/testing/index";
import { ActionDealy } from "./action-delay";
import { ActionFadeIn, ActionFadeOut } from "./action-fade";
import { ActionMove } from "./action-move";

let stage: TestStage;
let sprite: Group;

beforeEach(() => {
  stage = createTestStage();
  sprite = stage.addChild(new Group());
});

const fade = <T extends ActionFadeIn | ActionFadeOut>(action: T): T => {
  action.SetSprite(sprite);
  return action;
};

// `make` is a function because `sprite` isn't set until `beforeEach` has run, after this table is
// built.
test.each([
  {
    name: "a delay",
    make: () => {
      const action = new ActionDealy();
      action.setDelayTime(1700);
      return action;
    },
    ms: 1700,
    isCanceled: false,
    end: { alpha: 1, x: 0, parent: true },
  },
  {
    name: "a fade-in",
    make: () => fade(new ActionFadeIn()),
    ms: 200,
    isCanceled: false,
    end: { alpha: 1, x: 0, parent: true },
  },
  {
    name: "a fade-out",
    // The fade-out ends through `Cancel`, hence `isCanceled`, and auto-removal takes the sprite
    // off the stage.
    make: () => {
      const action = fade(new ActionFadeOut());
      action.SetAutoRemove(true);
      return action;
    },
    ms: 200,
    isCanceled: true,
    end: { alpha: 0, x: 0, parent: false },
  },
  {
    name: "a move",
    make: () => {
      const action = new ActionMove();
      action.SetSprite(sprite);
      action.SetTargetPostion(15, 0);
      return action;
    },
    ms: 200,
    isCanceled: false,
    end: { alpha: 1, x: 15, parent: true },
  },
])("$name takes $ms ms", ({ make, ms, isCanceled, end }) => {
  const ended = vi.fn();
  const action = make();
  action.AddActionCompletedListener(({ IsCanceled }) => ended(IsCanceled));
  action.Execute();
  // The end must fall within 30 ms of the nominal time: for the delay, not by 1670 ms but by 1730
  // ms.
  stage.step(ms - 30);
  expect(ended).not.toHaveBeenCalled();
  stage.step(60);
  expect(ended.mock.calls).toEqual([[isCanceled]]);
  expect({ alpha: sprite.alpha, x: sprite.x, parent: sprite.onStage }).toEqual(end);
});

test.each([
  () => fade(new ActionFadeOut()),
  () => {
    const action = new ActionMove();
    action.SetSprite(sprite);
    action.SetTargetPostion(500, 0);
    return action;
  },
])("a cancelled action leaves its object alone (%#)", (make) => {
  const action = make();
  action.Execute();
  // Half of the 200 ms fade; the move is still far from x = 500.
  stage.step(100);
  action.Cancel();
  const { x, alpha } = sprite;
  // Long enough for a tween or timer left running to change the sprite.
  stage.step(500);
  expect([sprite.x, sprite.alpha]).toEqual([x, alpha]);
});
