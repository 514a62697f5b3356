import { kept } from "../game/player";

/** The demon set: pages found and whether each is lit, and the rewards taken. */
export const pagesOf = kept("demon-set", ({ isBeginner }) => ({
  pages: (isBeginner ? {} : { 1: true, 2: true, 3: true, 4: false, 5: false, 6: false, 9: false }) as Record<
    number,
    boolean
  >,
  spirits: [] as number[],
  chapters: [] as number[],
}));
