import { kept } from "../game/player";

/** Suits and head frames. */
export const looksOf = kept("looks", ({ isBeginner }) => ({
  suits: isBeginner ? [1] : [1, 2],
  frames: isBeginner ? [1] : [1, 2, 3],
}));
