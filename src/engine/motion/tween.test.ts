/*
 * Drives tweens through the stepped clock of a test stage and checks the target's values between
 * steps. Time passes in ticks of 1000 / 60 ms, so values in mid-motion are compared loosely and
 * end values exactly. The last test checks the easing curves by themselves, without a stage.
 */
import { beforeEach, expect, test } from "vitest";
import { Group } from "../display/group";
import { createTestStage, type TestStage } from "../testing";
import { Ease, type EaseName } from "./ease";
import { Tween } from "./tween";

let stage: TestStage;

beforeEach(() => {
  stage = createTestStage();
});

test("a chain moves, waits, sets and calls in order, with exact end values", () => {
  const target = { x: 0, y: 5, shown: false };
  const calls: number[] = [];
  Tween.of(target)
    .to({ x: 0.3 }, 100)
    .call(() => calls.push(target.x))
    .wait(100)
    .set({ shown: true })
    .to({ x: 1, y: 10 }, 100, Ease.backOut)
    .call(function (this: typeof target) {
      // A plain function, since an arrow function would ignore the owner that `call` binds as
      // `this`.
      calls.push(this.x, this.y);
    }, target);
  stage.step(50);
  expect(target.x).toBeCloseTo(0.15, 1);
  stage.step(100);
  // 150 ms in, the chain is halfway through its wait. `x` is exactly 0.3 because a finished step
  // assigns its end value instead of computing it.
  expect([target.x, target.shown, ...calls]).toEqual([0.3, false, 0.3]);
  stage.step(170);
  expect(target.shown).toBe(true);
  expect(calls).toEqual([0.3, 1, 10]);
  expect(Tween.isMoving(target)).toBe(false);
});

test("tweens of one target run side by side, until one overrides or all are stopped", () => {
  const target = { x: 0, y: 0 };
  Tween.of(target).to({ x: 100 }, 100);
  Tween.of(target).to({ y: 100 }, 100);
  stage.step(50);
  expect(target.x).toBeCloseTo(50, 0);
  expect(target.y).toBeCloseTo(50, 0);
  // Overriding stops both earlier tweens, so `x` stays near 50 while `y` goes back to 0.
  Tween.of(target, { override: true }).to({ y: 0 }, 50);
  stage.step(60);
  expect(target.x).toBeCloseTo(50, 0);
  expect(target.y).toBe(0);
  Tween.of(target).to({ x: 100 }, 100);
  Tween.stopAll(target);
  stage.step(100);
  expect(target.x).toBeCloseTo(50, 0);
});

test("a loop begins each pass where the first one began", () => {
  const target = { rotation: 7, alpha: 1 };
  let passes = 0;
  Tween.of(target, { loop: true })
    .to({ rotation: 90 }, 100)
    .to({ alpha: 0 }, 100)
    .call(() => passes++);
  // One pass takes 200 ms, so this ends 50 ms into the second: `alpha` is back at 1 and `rotation`
  // is halfway from 7 to 90.
  stage.step(250);
  expect(passes).toBe(1);
  expect(target.alpha).toBe(1);
  expect(target.rotation).toBeCloseTo(7 + 83 / 2, 0);
  stage.step(2000);
  // 2250 ms in all hold 11 whole passes of 200 ms.
  expect(passes).toBe(11);
  Tween.stopAll(target);

  // no length: one pass a tick instead of a frozen page
  Tween.of(target, { loop: true }).call(() => passes++);
  stage.step(100);
  // 100 ms are six ticks with one pass each: 11 + 6 = 17.
  expect(passes).toBe(17);
  Tween.stopAll(target);
});

test("callbacks may stop the tween they belong to and start others", () => {
  const target = { x: 0 };
  const tween = Tween.of(target)
    .to({ x: 10 }, 50)
    .call(() => {
      tween.stop();
      Tween.of(target).to({ x: 0 }, 100);
    })
    .set({ x: 999 });
  // The first tween ends after 50 ms and must not reach its last step, 999; the new one leads back
  // from 10.
  stage.step(67);
  expect(target.x).toBeGreaterThan(5);
  expect(target.x).toBeLessThanOrEqual(10);
  stage.step(120);
  expect(target.x).toBe(0);
});

test("a tween ends quietly with its target, and stands still while the clock does", () => {
  const group = new Group();
  stage.addChild(group);
  let called = false;
  Tween.of(group)
    .to({ left: 100, alpha: 0 }, 100)
    .call(() => {
      called = true;
    });
  stage.step(34);
  // no place to come from: at once
  expect(group.left).toBe(100);
  group.destroy();
  stage.step(200);
  expect(called).toBe(false);
});

test.each(Object.keys(Ease) as EaseName[])("%s leads from 0 to 1", (name) => {
  expect(Ease[name](0)).toBeCloseTo(0, 5);
  expect(Ease[name](1)).toBeCloseTo(1, 5);
  const middle = Ease[name](0.5);
  // "InOut" has to be asked first, as such names end with "Out" too. `linear` matches no branch.
  if (name.endsWith("InOut")) expect(middle).toBeCloseTo(0.5, 5);
  else if (name.endsWith("In")) expect(middle).toBeLessThan(0.5);
  else if (name.endsWith("Out")) expect(middle).toBeGreaterThan(0.5);
});
