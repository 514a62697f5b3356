import type { TableRow } from "#protocol";

/** 1250 hundredths of a percent as "12.5%". */
export const percentText = (value: number) => `${value / 100}%`;

/** The value of a bonus as its kind is written. */
export function buffValueText(buff: TableRow<"buff_depict"> | undefined, value: number): string {
  return buff?.Type ? percentText(value) : String(value);
}
