import { text } from "#runtime";

const LISTED = 10;

/** The board names the first ten. */
export const placeText = (rank = 0) => (rank >= 1 && rank <= LISTED ? String(rank) : text("rank.noNameOnList"));
