import { kept, keptToday } from "../game/player";

/** How far the player has come in the tower, the practice grounds and the arena. */
export const venturesOf = kept("ventures", ({ isBeginner }) => ({
  /** The highest floor whose condition was met. */
  floor: isBeginner ? 0 : 12,
  /** The highest step by kind of ground, those of the older ladder from 10 on. */
  steps: {} as Record<number, number>,
  arenaRank: 200,
}));

/** Fights and damage of the day against the great beasts: 1 to 3, and 0 for the one that comes twice a day. */
export const beastsToday = keptToday("beasts", () => ({
  fights: 0,
  damage: [0, 0, 0, 0],
  /** Hundredths of a percent that inspiration adds. */
  inspiration: 0,
}));
