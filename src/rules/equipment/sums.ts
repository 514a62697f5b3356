// How equipment is reckoned. The local server goes by the same sums.

/** The refine levels that switch on the piece's four further bonuses. */
export const MILESTONES = [3, 6, 9, 12];

/** Gold for an enhancement: the price of the level by the coefficients of slot and quality, rounded down. */
export const enhancementCost = (upCost: number, bySlot: number, byQuality: number) =>
  Math.floor(upCost * bySlot * byQuality);

/** What a piece adds to its stat, refinement left out. */
export const mainValue = (row: { basicValue: number; upgradeValue: number }, enhanceLevel: number) =>
  row.basicValue + (enhanceLevel - 1) * row.upgradeValue;

/** The quality that is shown: every three refinements lift it, up to orange. */
export const refinedQuality = (refineLevel: number, quality: number) =>
  quality && Math.max(quality, Math.min(5, 1 + Math.floor(refineLevel / 3)));
