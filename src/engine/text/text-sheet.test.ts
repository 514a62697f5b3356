/*
 * Checks how SheetPlan hands out rooms, joins returned ones into gaps and drops empty rows.
 */
import { expect, test } from "vitest";
import { SheetPlan } from "./text-sheet";

test("texts on a sheet never lie on each other, and what they leave is used again", () => {
  const plan = new SheetPlan(100, 50);
  const take = (width: number, height: number) => {
    const room = plan.take(width, height);
    return room && [room.x, room.y];
  };
  const [first, second] = [plan.take(40, 20), plan.take(50, 20)];
  // 10 × 30 would need a row from y 40 to 70 on a sheet 50 high; 10 × 20 still fits right of x 90.
  expect([take(20, 20), take(20, 20), take(10, 30), take(10, 20)]).toEqual([[0, 20], [20, 20], null, [90, 0]]);
  for (const room of [second, first]) if (room) plan.giveBack(room);
  // The joined gap reaches from 0 to 90; the second row has just 60 left.
  expect([take(90, 20), take(61, 20)]).toEqual([[0, 0], null]);
});

test("an empty sheet takes texts of any height", () => {
  const plan = new SheetPlan(100, 50);
  const rooms = [20, 30].map((height) => plan.take(100, height));
  expect(plan.take(10, 20)).toBeNull();
  for (const room of rooms) if (room) plan.giveBack(room);
  // The upper row goes only once the lower one is empty too.
  expect(plan.isEmpty).toBe(true);
  expect(plan.take(100, 50)).not.toBeNull();
});
