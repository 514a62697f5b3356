/*
 * Checks that a cut or restart stops waiters due in the same tick, and that only a restart lets
 * later waits settle.
 */
import { beforeEach, expect, test } from "vitest";
import { Tween } from "#engine";
import { createTestStage, type TestStage } from "#engine/testing/index";
import { FightTime } from "./time";

let stage: TestStage;
beforeEach(() => {
  stage = createTestStage();
});

test.each(["cut", "restart"] as const)("whoever was to go on in the tick of a %s comes no further", async (end) => {
  const time = new FightTime();
  const went: string[] = [];
  const walk = async () => {
    await time.wait(100);
    went.push("on");
    await time.wait(100);
    went.push("further");
  };
  // Its wait starts before the ending tween's, so "on" is reached, but the second wait begins
  // while time stands still.
  walk();
  Tween.of({})
    .wait(100)
    .call(() => time[end]());
  const goOn = () => time.wait(50).then(() => went.push("anew"));
  for (let ms = 0; ms < 500; ms += 50) {
    await stage.wait(50);
    if (ms === 250) goOn();
  }
  expect(went).toEqual(end === "cut" ? ["on"] : ["on", "anew"]);
});
