import { kept, type Player } from "../game/player";
import { row } from "../game/tables";
import { type Bonus, bonuses } from "./bonus";

/** Stars by guardian, and the one that fights along; 0 for none. */
export const guardiansOf = kept("guardians", ({ isBeginner }) => ({
  owned: (isBeginner ? {} : { 10500: 3, 10900: 1 }) as Record<number, number>,
  fighting: isBeginner ? 0 : 10500,
}));

/** What the fighting guardian gives to a spirit of some type: its strength, its halo, and what its stars bring. */
export function guardianBonuses(player: Player, type: number): Bonus[] {
  const { owned, fighting } = guardiansOf(player);
  const data = row("guardian_data", fighting);
  if (!data) return [];
  const star = owned[fighting] ?? 0;
  const grown = (basic: number, growth: number[]) => (star ? growth[star - 1] : basic);
  const given: Bonus[] = [
    [1, grown(data.BasicValue_1, data.Attribute_Growth_1)],
    [3, grown(data.BasicValue_2, data.Attribute_Growth_2)],
    [5, grown(data.BasicValue_3, data.Attribute_Growth_3)],
    ...bonuses(data.HaloType, data.HaloValue),
  ];
  // for all types it says 0 here, and -1 there
  if (star >= 5 && [0, type].includes(data.targetType)) given.push([data.BuffType_1, data.BuffValue_1]);
  if (star >= 10 && [-1, type].includes(data.targetTenType)) given.push([data.BuffType_2, data.BuffValue_2]);
  return given;
}
