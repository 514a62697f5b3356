/** A stat by its number in `buff_depict`, and what is added to it: points, or ten-thousandths. */
export type Bonus = [stat: number, value: number];

/** The bonuses of two columns that belong together. */
export const bonuses = (stats: readonly number[], values: readonly number[]): Bonus[] =>
  stats.map((stat, i) => [stat, values[i]]);
