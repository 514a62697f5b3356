/*
 * Comparators for `Array.sort`, chained with `||`: a tie is 0, which is falsy, so the next one
 * decides. An unknown quality gives NaN, which passes on in the same way.
 */
import type { SpiritData } from "./data";

/** Sort orders: a negative result puts the first spirit in front. */
type Order = (a: SpiritData, b: SpiritData) => number;

export const compareAwakened: Order = (a, b) => b.data.awakened - a.data.awakened;
export const compareUpgraded: Order = (a, b) => b.data.upgraded - a.data.upgraded;
export const compareBreakthrough: Order = (a, b) => b.data.breakthrough - a.data.breakthrough;
export const compareQuality: Order = (a, b) => b.config.curQuality - a.config.curQuality;
/** Unlike the others lower first. */
export const compareLevel: Order = (a, b) => a.data.level - b.data.level;

export const compareTo: Order = (a, b) =>
  compareAwakened(a, b) ||
  compareUpgraded(a, b) ||
  compareBreakthrough(a, b) ||
  compareQuality(a, b) ||
  compareLevel(a, b);

/**
 * Quality outranks growth here; its second turn inside `compareTo` can't decide anything more.
 */
export const compareTo1: Order = (a, b) => compareQuality(a, b) || compareTo(a, b);
