/*
 * Sends one `Spin` through three turns in a row, for each way of stopping, with the time stepped
 * by hand.
 */
import { expect, test } from "vitest";
import { Component } from "#framework";
import { createTestGame } from "#runtime/testing/index";
import { Spin } from "./spin";

test.each([false, true])("a light turns until its end is known, and stops there; seen all the way: %s", (isSeen) => {
  const { stage } = createTestGame();
  const shown: number[] = [];
  const spin = new Spin(stage.addChild(new Component()), { places: 12, speed: 1 / 30, draw: (at) => shown.push(at) });
  // The run-up lasts 90 + 420 ms, so 431 stops it before full speed. The hurried turn has 1100 of
  // its 1300 ms left, yet must end within 400.
  for (const [place, wait, isHurried] of [
    [5, 3000, false],
    [0, 700, true],
    [11, 431, false],
  ] as const) {
    let ends = 0;
    spin.start();
    stage.step(wait);
    expect(spin.isTurning).toBe(true);
    spin.stop(place, 1300, () => ends++, isSeen);
    stage.step(isHurried ? 200 : 1700);
    if (isHurried) spin.hurry();
    stage.step(isHurried ? 400 : 1200);
    expect([ends, spin.isTurning, shown.at(-1)]).toEqual([1, false, place]);
  }
});
