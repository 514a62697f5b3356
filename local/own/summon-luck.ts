import type { TableRow } from "#protocol";

type Rates = TableRow<"summon_rate">;

/** The rates count in hundredths of a percent. */
const ALL = 10_000;

/**
 * The grade of the next spirit, 0 for pieces alone. `luck.dry` counts the draws without one of the promised grade.
 */
export function nextGrade(rates: Rates, luck: { dry: number }, random = Math.random): number {
  const { grade1, grade2, grade3, grade4, grade5, sureGrade, sureAfter } = rates;
  let left = random() * ALL;
  let grade = [grade1, grade2, grade3, grade4, grade5].findIndex((rate) => {
    left -= rate;
    return left < 0;
  });
  grade++;
  if (!sureGrade) return grade;
  if (grade < sureGrade && luck.dry >= sureAfter) grade = sureGrade;
  luck.dry = grade < sureGrade ? luck.dry + 1 : 0;
  return grade;
}
