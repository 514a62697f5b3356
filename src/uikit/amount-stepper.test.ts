/*
 * Taps through a stepper whose most is 12 and compares the amount, the text in the panel and the
 * refused wishes.
 */
import { expect, test } from "vitest";
import { Component, skinned } from "#framework";
import { createTestGame } from "#runtime/testing/index";
import { amountStepper } from "./amount-stepper";
import "./testing";

test("an amount stays between one and the most", () => {
  const { stage } = createTestGame();
  class Panel extends skinned(Component, "stepper_ten") {}
  const panel = stage.addChild(new Panel());
  const refused: number[] = [];
  const stepper = amountStepper(
    panel,
    () => 12,
    (wanted) => refused.push(wanted),
  );
  // The wishes are 0, 2, 12, 13, 2 and -8. The first and last are raised to 1; 13 is refused and
  // cut to 12.
  const buttons = ["minusBtn", "plusBtn", "plus10Btn", "plusBtn", "minus10Btn", "minus10Btn"] as const;
  const amounts = buttons.map((button) => {
    stage.tap(panel[button]);
    return [stepper.amount, panel.curNumberTxt.text];
  });
  expect(amounts).toEqual([1, 2, 12, 12, 2, 1].map((amount) => [amount, String(amount)]));
  expect(refused).toEqual([13]);
});
