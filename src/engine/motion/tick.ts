/** Milliseconds from one tick of the clock to the next: motions advance by it, so they stand still while the clock does. */
export const TICK = 1000 / 60;
