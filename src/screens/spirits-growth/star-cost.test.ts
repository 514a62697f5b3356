/*
 * Checks how one pool of replacements is shared among the costs of a step. Every case runs with
 * replacing on and off, and the same shortfall is expected both times, as it is counted before
 * anything is replaced.
 */
import { expect, test } from "vitest";
import { starPrice } from "./star-cost";

const [Sand, Stone, Gem] = [1, 2, 3];
const step = {
  id: 1,
  needLevel: 1,
  costType: [1, 1, 1],
  costId: [Sand, Stone, Gem],
  costNumber: [5, 10, 4],
  buffNumber: [],
};

// In "one pool for all gaps" the gaps are 3 and 2 with a pool of 4: the second cost takes 3, the
// third gets the last 1 and stands at 3 of 4.
test.each([
  { what: "all there", own: [5, 10, 4], pool: 0, shortfall: 0, with: [10, 4, true], without: [10, 4, true] },
  { what: "a gap that is filled", own: [5, 7, 4], pool: 3, shortfall: 3, with: [10, 4, true], without: [7, 4, false] },
  { what: "too few of them", own: [5, 7, 4], pool: 2, shortfall: 3, with: [9, 4, false], without: [7, 4, false] },
  {
    what: "one pool for all gaps",
    own: [5, 7, 2],
    pool: 4,
    shortfall: 5,
    with: [10, 3, false],
    without: [7, 2, false],
  },
  {
    what: "never the first cost",
    own: [4, 10, 4],
    pool: 9,
    shortfall: 0,
    with: [10, 4, false],
    without: [10, 4, false],
  },
])("replacements for a star: $what", ({ own, pool, shortfall, ...expected }) => {
  const count = (_type: number, id: number) => own[id - 1];
  for (const isReplacing of [true, false]) {
    const price = starPrice(step, count, pool, isReplacing);
    const [, second, third] = price.costs;
    expect([second.owned, third.owned, price.isCovered]).toEqual(expected[isReplacing ? "with" : "without"]);
    expect(price.shortfall).toBe(shortfall);
  }
});
