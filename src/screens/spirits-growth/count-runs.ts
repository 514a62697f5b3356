/*
 * Turns an owned and a needed count into coloured text.
 */
import type { TextRun } from "#engine";
import { Color, Maths } from "#framework";

const { q_green, q_red } = Color.ColorKeywords;

/** "12/30": green when there is enough, else red. */
export function countRuns(owned: number, needed: number): TextRun[] {
  // Equal counts are enough: 12/12 is green.
  const color = owned >= needed ? q_green : q_red;
  return [{ text: Maths.short(owned), color }, { text: `/${Maths.short(needed)}` }];
}
