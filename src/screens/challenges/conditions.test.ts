/*
 * Checks the wording through a stage row: 5000 reads as 50%, and kind 4 has no words.
 */
import { expect, test } from "vitest";
import { createTestGame } from "#runtime/testing/index";
import { getIdByTextCondition } from "./conditions";
import "../testing";

test.each([
  [1, 0, "取得胜利"],
  [2, 8, "8回合内取得胜利"],
  [3, 5000, "剩余生命高于50%取得胜利"],
  [4, 10, ""],
])("condition %i with %i", (conditionsType, coefficient, told) => {
  createTestGame({ tower_stage_data: { 7: { conditionsType, coefficient } } });
  expect(getIdByTextCondition(7)).toBe(told);
});
