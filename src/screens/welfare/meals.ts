interface Meal {
  startTime: number[];
  endTime: number[];
}

export type Clock = [hour: number, minute: number];

const minutes = ([hour, minute]: readonly number[]) => 60 * hour + minute;

export const isServed = ({ startTime, endTime }: Meal, now: Clock) =>
  minutes(now) >= minutes(startTime) && minutes(now) <= minutes(endTime);

/** The three meals as they lie on the table: the one before, the one that is served or comes next, and the one after. */
export function tableAt<M extends Meal>(meals: readonly M[], now: Clock, isEaten: (meal: M) => boolean) {
  const served = meals.filter((meal) => isServed(meal, now));
  const coming = meals.find(({ endTime }) => now[0] < endTime[0]) ?? meals[0];
  const middle = served.find((meal) => !isEaten(meal)) ?? served[0] ?? coming;
  const place = meals.indexOf(middle);
  const at = (step: number) => meals[(place + step + meals.length) % meals.length];
  return { last: at(-1), now: middle, next: at(1) };
}
