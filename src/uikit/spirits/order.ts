import type { SpiritData } from "#rules/spirits/data";

/** Sort orders for cards and whatever else holds a spirit: a negative result puts the first one in front. */
type Order = (a: Holder, b: Holder) => number;
interface Holder {
  spiritData: SpiritData | null;
}

const REFORM_LEVELS = 50;

const rank = ({ spiritData }: Holder) => spiritData?.config.data?.Rank ?? 0;
const power = ({ spiritData }: Holder) => spiritData?.data.power ?? 0;
function level({ spiritData }: Holder): number {
  const { level = 0, reformed = 0 } = spiritData?.data ?? {};
  return level + REFORM_LEVELS * reformed;
}

export const compareToConfigRank: Order = (a, b) => rank(a) - rank(b);
export const compareLevel: Order = (a, b) => level(b) - level(a);
export const comparePower: Order = (a, b) => power(b) - power(a);

export const compareToQuality = compareToConfigRank;
export const compareToLevel: Order = (a, b) => compareLevel(a, b) || compareToConfigRank(a, b);
export const compareToPower: Order = (a, b) => comparePower(a, b) || compareToLevel(a, b);
