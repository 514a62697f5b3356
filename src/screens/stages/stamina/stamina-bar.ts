import type { Image, Label } from "#engine";
import { Dates, Maths } from "#framework";

interface StaminaBar {
  power: Label;
  progressImg: Image;
  powerFull: Label;
}

/** How much there is, and how long until it is full. */
export function drawStamina(bar: StaminaBar, { curValue, maxValue }: Stamina, secondsLeft: number): void {
  bar.power.text = `${curValue}/${maxValue}`;
  bar.progressImg.percentWidth = Maths.numPrecentage(curValue, maxValue, 100);
  bar.powerFull.text = Dates.Format1(curValue >= maxValue ? 0 : secondsLeft);
}

interface Stamina {
  curValue: number;
  maxValue: number;
}
