/*
 * Turns table rows, numbers and short strings into what screens can use.
 */
import { Strings } from "#framework";
import { CfgHead } from "#protocol";
import { Game } from "#runtime";

/** The text of an error, its places filled. */
export function FormatErrCodeString(id: number, ...values: unknown[]): string | undefined {
  const row = Game.ConfigData.getValue(CfgHead.err_code, id);
  return row && Strings.Format(row.ErrorWords_l, ...values);
}

/**
 * Halves go up, also below zero: with one decimal 1.25 gives 1.3, but -1.25 gives -1.2.
 */
export function FormatFloat(value: number, decimals: number): number {
  const factor = 10 ** decimals;
  return Math.round(value * factor) / factor;
}

/** "12|30" as a point. */
export function FormatStringPoint(point: string | null | undefined): { x: number; y: number } {
  // "12" alone gives y as 0, and null or an empty string gives 0, 0.
  const [x = 0, y = 0] = point ? point.split("|").map(Number) : [];
  return { x, y };
}
