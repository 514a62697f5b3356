import type { BaseControl } from "#framework";
import { confirm, GlobalSystem, Purse, type Question } from "#runtime";
import { withdraw } from "#runtime/notices";

/** A question that goes with the panel that asks it. */
export function askIn(panel: Pick<BaseControl, "own">, question: Question): void {
  confirm(question);
  panel.own(() => withdraw(question.text), "question");
}

/** Whether the player can pay and wants to. The question goes with the panel that asks it. */
export function paysIn(
  panel: Pick<BaseControl, "own">,
  price: number,
  question: string,
  purse = Purse.Cash,
): Promise<boolean> {
  const answer = GlobalSystem.CostCheck(purse, price, question);
  panel.own(() => withdraw(question), "question");
  return answer;
}
