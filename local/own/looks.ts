import { kept } from "../game/player";

/** Suits and head frames, and the pages of the demon set with whether each is lit. */
export const looksOf = kept("looks", ({ isBeginner }) => ({
  suits: isBeginner ? [1] : [1, 2],
  frames: isBeginner ? [1] : [1, 2, 3],
}));
