/** About 24 days. The runtime's own timers take a longer time for none at all. */
const MOST_MS = 2 ** 31 - 1;

/** A timer for any time. The result cancels the call. */
export function later(ms: number, call: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const wait = (rest: number) => {
    timer = setTimeout(() => (rest > MOST_MS ? wait(rest - MOST_MS) : call()), Math.min(rest, MOST_MS));
  };
  wait(ms);
  return () => clearTimeout(timer);
}
