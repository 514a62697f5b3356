/*
 * Checks the number helpers at their edges, and identifiers by their form.
 */
import { expect, test } from "vitest";
import * as Maths from "./maths";

// Amounts are cut, not rounded: 199999 gives 19万. The unit starts at 100000, so 99999 is still
// written out.
test.each([
  [0, "0"],
  [99999, "99999"],
  ["100000", "10万"],
  [199999, "19万"],
  [99999999, "9999万"],
  [100000000, "1亿"],
  ["", "0"],
])("short(%j) is %s", (value, text) => {
  expect(Maths.short(value)).toBe(text);
});

// 12 of 10 would give 384 and is held at 320; a maximum of 0 gives 0.
test.each([
  [57, 100, 100, 57],
  [1, 3, 100, 33],
  [5, 0, 100, 0],
  [12, 10, 320, 320],
  [-1, 10, 320, 0],
])("%d of %d on a scale of %d is %d", (value, max, scale, result) => {
  expect(Maths.numPrecentage(value, max, scale)).toBe(result);
});

// The y axis points down, so (0, -1) lies straight up, at 0 degrees.
test.each([
  [0, -1, 0],
  [1, 0, 90],
  [1, 1, 135],
  [-1, 0, -90],
])("towards (%d, %d) is %d degrees", (x, y, angle) => {
  expect(Maths.GetVectorDirection(0, 0, x, y)).toBeCloseTo(angle);
});

test("identifiers have the form of a random UUID", () => {
  const ids = Array.from({ length: 50 }, Maths.generateUUID);
  for (const id of ids) expect(id).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/);
  expect(new Set(ids).size).toBe(50);
});
