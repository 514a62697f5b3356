/*
 * Checks how spotsOf places things in rows by what they need.
 */
import { expect, test } from "vitest";
import { spotsOf } from "./tree";

// Need 99 is nobody's id and counts as met, so 2 stands in row 0.
test("each thing stands below all that it needs, and near it", () => {
  const spots = spotsOf([
    { id: 5, needs: [3, 4] },
    { id: 1, needs: [] },
    { id: 2, needs: [99] },
    { id: 3, needs: [2] },
    { id: 4, needs: [1] },
    { id: 6, needs: [1, 5] },
  ]);
  // Here x is (place + 0.5) / row size: the first of two gets 0.25, a lone thing 0.5.
  expect([...spots].map(([id, { row, x }]) => [id, row, x])).toEqual([
    [1, 0, 0.25],
    [2, 0, 0.75],
    [4, 1, 0.25],
    [3, 1, 0.75],
    [5, 2, 0.5],
    [6, 3, 0.5],
  ]);
});

test("things that need each other are drawn all the same", () => {
  const ring = [
    { id: 1, needs: [2] },
    { id: 2, needs: [1] },
  ];
  expect(spotsOf(ring).size).toBe(2);
});
