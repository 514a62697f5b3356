import { kept } from "../game/player";

/** Stars by guardian, and the one that fights along; 0 for none. */
export const guardiansOf = kept("guardians", ({ isBeginner }) => ({
  owned: (isBeginner ? {} : { 10500: 3, 10900: 1 }) as Record<number, number>,
  fighting: isBeginner ? 0 : 10500,
}));
