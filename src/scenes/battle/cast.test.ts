/*
 * Checks both sides of each border: 235 px still earns 2, since worse zones are searched first.
 */
import { expect, test } from "vitest";
import { gradeAt } from "./cast";

test.each([
  [0, 2],
  [235, 2],
  [236, 3],
  [326, 3],
  [327, 4],
  [372, 4],
  [373, 5],
  [431, 5],
  [432, 4],
  [478, 4],
  [479, 3],
  [561, 3],
  [562, 2],
  [592, 2],
  [593, 1],
])("a marker stopped after %i px is worth grade %i", (way, grade) => {
  expect(gradeAt(way)).toBe(grade);
});
