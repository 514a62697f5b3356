/*
 * Follows one label through a countdown: replaced, running, off the stage, back on it and run out.
 */
import { expect, test, vi } from "vitest";
import { Label } from "#engine";
import { Dates } from "#framework";
import { createTestGame } from "#runtime/testing/index";
import { countDown } from "./count-down";

test("counts down while it is seen, and tells the end once", () => {
  const { stage } = createTestGame();
  const label = stage.addChild(new Label());
  // Starts again with a time that is already over; such a call drops its callback, or this would
  // never end.
  const done = vi.fn(() => countDown(label, Dates.GetServerTime(), done));
  const read = (ms: number) => {
    stage.step(ms);
    return label.text;
  };
  countDown(label, Dates.GetServerTime() + 5, done);
  // Replaces the countdown of 5 seconds, whose end must not be told.
  countDown(label, Dates.GetServerTime() + 65, done);
  expect([label.text, read(1200), read(5000)]).toEqual(["00:01:05", "00:01:04", "00:00:59"]);
  label.removeFromParent();
  expect(read(10_000)).toBe("00:00:59");
  stage.addChild(label);
  // The clock went on meanwhile: 16.4 of 65 seconds are gone, and 48.6 is rounded up to 49.
  expect([read(200), done.mock.calls.length]).toEqual(["00:00:49", 0]);
  expect([read(60_000), done.mock.calls.length]).toEqual(["00:00:00", 1]);
});
