/*
 * In a time zone that changes its clocks on this date, `midnight` must follow calendar days, not
 * multiples of 24 hours.
 */
import { expect, test, vi } from "vitest";
import { Saves } from "./saves";
import { World } from "./world";

test.each([
  [0, 28],
  [1, 29],
  [-1, 27],
])("a day that summer time makes shorter begins and ends at midnight, too: %i", (days, date) => {
  vi.setSystemTime(new Date(2027, 2, 28, 12));
  expect(new World([], new Saves("")).midnight(days)).toBe(+new Date(2027, 2, date) / 1000);
});
