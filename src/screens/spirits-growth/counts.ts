import type { Label, TextRun } from "#engine";
import { type BaseControl, Color, Maths } from "#framework";

const { q_green, q_red } = Color.ColorKeywords;

/** "12/30": green when there is enough, else red. */
export function countRuns(owned: number, needed: number): TextRun[] {
  const color = owned >= needed ? q_green : q_red;
  return [{ text: Maths.short(owned), color }, { text: `/${Maths.short(needed)}` }];
}

interface CountUp {
  sign?: string;
  /** Before it begins to run, in ms. */
  wait?: number;
}

/** A number runs from one value to another. */
export function countUp(
  panel: Pick<BaseControl, "tween">,
  label: Label,
  from: number,
  to: number,
  { sign = "", wait = 0 }: CountUp = {},
): void {
  const shown = { value: from };
  const write = () => {
    label.text = sign + Math.round(shown.value);
  };
  write();
  panel.tween(shown, { onChange: write }).wait(wait).to({ value: to }, 500);
}
