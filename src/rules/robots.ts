const HIGHEST = 2_100_000_000;

/** Whether an id of the ladders is a computer opponent's. */
export const isRobot = (uid: string): boolean => Number(uid) <= HIGHEST;
