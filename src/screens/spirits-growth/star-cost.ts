import type { TableRow } from "#protocol";

/** What a thing of the price needs, and what stands in for it. */
export interface StarCost {
  needed: number;
  /** What counts as there, replacements included. */
  owned: number;
  /** Replacements that fill the gap, or could if they were wanted. */
  replaced: number;
  isMissing: boolean;
}

export interface StarPrice {
  costs: StarCost[];
  /** All that replacements would have to fill. */
  shortfall: number;
  isCovered: boolean;
}

/**
 * One kind of item may stand in for what is missing of every cost but the first.
 * @param pool how many of them there are
 */
export function starPrice(
  { costType, costId, costNumber }: TableRow<"spirit_star_data">,
  count: (type: number, id: number) => number,
  pool: number,
  isReplacing: boolean,
): StarPrice {
  let shortfall = 0;
  let left = pool;
  const costs = costType.map((type, place): StarCost => {
    const needed = costNumber[place];
    const own = count(type, costId[place]);
    const missing = place === 0 ? 0 : Math.max(0, needed - own);
    const replaced = Math.min(missing, left);
    shortfall += missing;
    left -= replaced;
    return { needed, owned: own + (isReplacing ? replaced : 0), replaced, isMissing: missing > 0 };
  });
  return { costs, shortfall, isCovered: costs.every(({ owned, needed }) => owned >= needed) };
}
