/*
 * Drives `TimerManager` by hand-made frames over fake time and looks at how often, and with what
 * elapsed time, the shared `call` was run. Each test gets a new manager and an empty `calls`.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Clock } from "#engine";
import { TimerManager } from "./timer-manager";

let timers: TimerManager;
const calls: number[] = [];
const owner = {};
const call = (elapsed: number) => calls.push(elapsed);

/**
 * Time moves first, so that the frame that follows sees the new time.
 */
function frame(ms: number) {
  vi.advanceTimersByTime(ms);
  Clock.advance();
}

beforeEach(() => {
  vi.useFakeTimers();
  Clock.reset();
  // Before the first test there is no manager yet, hence the `?.`.
  timers?.removeAll(owner);
  calls.length = 0;
  timers = new TimerManager();
});

test("a limited schedule is called as often as asked, then completes", () => {
  let completed = 0;
  timers.doTimer(1000, 3, call, owner, () => completed++);
  // 2900 ms hold two due times, 1000 and 2000. The third call comes in the next loop, and
  // completing it empties the list.
  for (let i = 0; i < 29; i++) frame(100);
  expect([calls.length, completed, timers.isExists(call, owner)]).toEqual([2, 0, true]);
  for (let i = 0; i < 20; i++) frame(100);
  expect([calls.length, completed, timers.count]).toEqual([3, 1, 0]);
});

test("after a stall it is called once a frame until it has caught up", () => {
  timers.doTimer(1000, 0, call, owner);
  timers.setTimeScale(0.5);
  // This single frame passes three due times but makes one call; the next two frames make the
  // others. By 3840 ms the fourth isn't due. The scale changes only the reported time, 3500 * 0.5
  // = 1750, not the delay.
  frame(3500);
  for (let i = 0; i < 20; i++) frame(17);
  expect(calls).toHaveLength(3);
  expect(calls[0]).toBe(1750);
});

test("registering again starts anew; nonsense is ignored", () => {
  timers.doTimer(1000, 0, call, owner);
  frame(900);
  timers.doTimer(1000, 0, call, owner);
  timers.doTimer(-1, 0, call, {});
  // 1800 ms have passed in all, but the second registration moved the due time to 1900.
  frame(900);
  expect([timers.count, calls.length]).toEqual([1, 0]);
});

test("a callback may take out another one of the same frame", () => {
  // `timers` is reassigned before each test, so the callback holds on to its own manager.
  const mine = timers;
  timers.doFrame(1, 0, () => mine.removeAll(owner), {});
  timers.doFrame(1, 0, call, owner);
  for (let i = 0; i < 4; i++) frame(34);
  expect(calls).toEqual([]);
});

test("a callback that fails is called no more, the others are", () => {
  const complain = vi.spyOn(console, "error").mockReturnValue();
  const fail = vi.fn(() => {
    throw new Error("broken timer");
  });
  timers.doFrame(1, 0, fail, owner);
  timers.doFrame(1, 0, call, owner);
  for (let i = 0; i < 4; i++) frame(34);
  // The failing callback is dropped after its first run, which leaves one report, while the other
  // runs in all four frames.
  expect([fail.mock.calls.length, complain.mock.calls.length, calls.length]).toEqual([1, 1, 4]);
  complain.mockRestore();
});
