import { expect, test } from "vitest";
import { facing, squaresAhead } from "./board-way";
import { untilNextDie } from "./event";

test.each([
  [27, 5, [28, 29, 0]],
  [3, 2, [4, 5]],
  [29, 1, [0]],
])("from square %i a throw of %i leads over %j: a lap ends where it began", (square, steps, way) => {
  expect(squaresAhead(square, steps)).toEqual(way);
});

test.each([
  [0, 10],
  [5, 5],
  [40, 20],
  [100, 50],
  [230, 20],
])("who has recharged %i needs %i more for the next die", (recharged, more) => {
  const amounts = [10, 30, 60, 100, -1];
  const tiers = amounts.map((Rechargeamount) => ({ Rechargeamount, Length: Rechargeamount < 0 ? 50 : undefined }));
  expect(untilNextDie(recharged, tiers)).toBe(more);
});

test.each([
  [{ x: 2, y: -1 }, "tr"],
  [{ x: -2, y: 1 }, "bl"],
  [{ x: -2, y: -1 }, "tl"],
  [{ x: 2, y: 0 }, "br"],
] as const)("who goes to %j looks %s", (to, look) => {
  expect(facing({ x: 0, y: 0 }, to)).toBe(look);
});
