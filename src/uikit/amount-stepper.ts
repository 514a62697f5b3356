import type { SkinParts } from "#engine/skin/format";
import type { Component } from "#framework";

type StepperParts = SkinParts["stepper_ten"];

const steps = { minusBtn: -1, plusBtn: 1, minus10Btn: -10, plus10Btn: 10 } as const;

export interface AmountStepper {
  readonly amount: number;
  choose(amount: number): void;
}

/**
 * Lets the player choose a number from 1 to `most()` in a panel that takes the piece `stepper_ten` in; 0 stands there
 * when there is nothing to choose from. `tooMany` hears of wishes beyond it, `chosen` of each number that
 * stands there, and of the wish that led to it.
 */
export function amountStepper(
  panel: Component & StepperParts,
  most: () => number,
  tooMany?: (wanted: number) => void,
  chosen?: (amount: number, wanted: number) => void,
): AmountStepper {
  let amount = 1;
  const choose = (wanted: number) => {
    if (wanted > most()) tooMany?.(wanted);
    amount = wanted < 1 ? 1 : Math.min(wanted, most());
    panel.curNumberTxt.text = String(amount);
    chosen?.(amount, wanted);
  };
  for (const name of Object.keys(steps) as (keyof typeof steps)[]) {
    panel.onTap(panel[name], () => choose(amount + steps[name]));
  }
  choose(1);
  return {
    get amount() {
      return amount;
    },
    choose,
  };
}
