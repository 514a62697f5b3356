/** A whole number, at least 0 and less than `end`. */
export const randomBelow = (end: number) => Math.floor(Math.random() * end);

/** One of them, each as likely as the others. */
export const anyOf = <T>(list: readonly T[]): T => list[randomBelow(list.length)];

export function shuffled<T>(list: readonly T[]): T[] {
  const mixed = [...list];
  for (let i = mixed.length - 1; i > 0; i--) {
    const other = randomBelow(i + 1);
    [mixed[i], mixed[other]] = [mixed[other], mixed[i]];
  }
  return mixed;
}
