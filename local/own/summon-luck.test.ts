/*
 * Draws from each summon pool with a repeatable dice and compares the outcome with the table: the
 * longest wait for the promised grade, the sum of the rates, and the share of each grade.
 */
import { expect, test } from "vitest";
import { refreshTables, row, rows } from "../game/tables";
import { nextGrade } from "./summon-luck";

// Has to come before `test.each`, which reads its rows while the module loads.
refreshTables();

/** The same numbers each time, evenly spread. */
function dice(): () => number {
  let state = 12345;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / 2 ** 32;
  };
}

test.each(rows("summon_rate").map(({ id }) => id))("100000 draws of pool %i keep to its rates", (id) => {
  const rates = row("summon_rate", id);
  if (!rates) throw new Error("no rates");
  // One object for all draws, since nextGrade keeps its count of dry draws in it.
  const luck = { dry: 0 };
  const random = dice();
  const found = [0, 0, 0, 0, 0, 0];
  let longestWait = 0;
  let wait = 0;
  for (let i = 0; i < 100_000; i++) {
    const grade = nextGrade(rates, luck, random);
    found[grade]++;
    wait = grade < rates.sureGrade ? wait + 1 : 0;
    longestWait = Math.max(longestWait, wait);
  }
  expect(longestWait).toBeLessThanOrEqual(rates.sureAfter);
  const { pieces, grade1, grade2, grade3, grade4, grade5 } = rates;
  // Same order as `found`, by grade from 0. A tenth of 100000 draws is on the scale of the rates:
  // 1200 finds are 120.
  const promised = [pieces, grade1, grade2, grade3, grade4, grade5];
  expect(promised.reduce((sum, rate) => sum + rate)).toBe(10_000);
  // what the promise adds to one grade is taken from the lesser ones
  for (const [grade, rate] of promised.entries()) expect(Math.abs(found[grade] / 10 - rate)).toBeLessThan(40);
});
