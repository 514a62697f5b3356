/** A request that can't be done, with the number of the text that says why. */
class Refusal extends Error {
  constructor(readonly code: number) {
    super(`refused: ${code}`);
  }
}

export function refuse(code: number): never {
  throw new Refusal(code);
}

/** The result of a request for its answer: 0, or the code it was refused with. */
export function attempt(act: () => void): number {
  try {
    act();
    return 0;
  } catch (error) {
    if (error instanceof Refusal) return error.code;
    throw error;
  }
}
