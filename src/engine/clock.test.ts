/*
 * Checks that the clock keeps its own rate on any display, skips pauses and outlives failing
 * hooks. Each test gets a new stage and two shared mocks that count ticks and frames; they are
 * taken off and cleared afterwards, so counts don't carry over. Time is faked, and run plays the
 * display's part.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Clock } from "./clock";
import { Group } from "./display/group";
import { UIEvent } from "./events";
import { Tween } from "./motion/tween";
import { createTestStage } from "./testing";

const tick = vi.fn();
const frame = vi.fn();

beforeEach(() => {
  createTestStage();
  Clock.onTick(tick);
  Clock.onFrame(frame);
});

afterEach(() => {
  Clock.offTick(tick);
  Clock.offFrame(frame);
  vi.clearAllMocks();
});

function fail(): never {
  throw new Error("broken hook");
}

function run(seconds: number, picturesPerSecond: number): void {
  for (let i = 0; i < seconds * picturesPerSecond; i++) {
    // Time has to move before advance, which works out what is due from the time since its last
    // call. At 30 pictures a second each step is 33.3 ms, or two ticks.
    vi.advanceTimersByTime(1000 / picturesPerSecond);
    Clock.advance();
  }
}

test.each([30, 59, 60, 90, 120, 144])("60 ticks and 30 frames a second on a display of %i", (rate) => {
  run(2, rate);
  // A tick may fall just before or after the end, so one more or less is allowed.
  expect(Math.abs(tick.mock.calls.length - 120)).toBeLessThanOrEqual(1);
  expect(Math.abs(frame.mock.calls.length - 60)).toBeLessThanOrEqual(1);
});

test("a pause is not made up for, while the time runs on", () => {
  Clock.pause();
  run(10, 60);
  Clock.resume();
  run(1, 60);
  // Ten seconds paused and one running: now counts all eleven, the ticks just the last.
  expect(Math.round(Clock.now() / 1000)).toBe(11);
  expect(tick.mock.calls.length).toBeLessThanOrEqual(61);
});

test("the frame event reaches objects off the stage until their last listener has gone", () => {
  const hidden = new Group();
  const listener = vi.fn();
  hidden.on(UIEvent.EnterFrame, listener);
  run(1, 60);
  expect(listener.mock.calls.length).toBeGreaterThanOrEqual(29);
  hidden.off(UIEvent.EnterFrame, listener);
  listener.mockClear();
  run(1, 60);
  expect(listener).not.toHaveBeenCalled();
});

test("what fails at the clock stops alone", () => {
  const complain = vi.spyOn(console, "error").mockReturnValue();
  const broken = { tick: vi.fn(fail), frame: vi.fn(fail), enterFrame: vi.fn(fail) };
  const target = { x: 0 };
  const group = new Group();
  Clock.onTick(broken.tick);
  Clock.onFrame(broken.frame);
  group.on(UIEvent.EnterFrame, broken.enterFrame);
  Tween.of(target, { loop: true, onChange: fail }).to({ x: 9 }, 100);
  // Fails through call at 50 ms, while the motion above fails through onChange.
  Tween.of(target, { loop: true }).wait(50).call(fail);
  const after = vi.fn();
  Clock.onTick(after);
  const healthy = { y: 0 };
  Tween.of(healthy).to({ y: 5 }, 500);
  run(1, 60);
  for (const hook of Object.values(broken)) expect(hook).toHaveBeenCalledTimes(1);
  // One complaint each from the three hooks and the two motions.
  expect(complain).toHaveBeenCalledTimes(5);
  // Added behind the broken tick, so its count shows that the rest of the round still ran.
  expect(after.mock.calls.length).toBeGreaterThanOrEqual(59);
  expect([healthy.y, Tween.isMoving(target)]).toEqual([5, false]);
  Clock.offTick(after);
  complain.mockRestore();
});
