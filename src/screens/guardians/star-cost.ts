import { CfgHead } from "#protocol";
import { Drop, type DropDescriptor, Guardian, User } from "#rules";
import { Game } from "#runtime";

export interface Material {
  drop: DropDescriptor;
  owned: number;
  needed: number;
}

/** What the next star of a guardian costs. */
export function starCost({ id, data }: Guardian.GuardianData): Material[] {
  const row = Game.ConfigData.getValue(CfgHead.guardian_consumption, id);
  if (!row || data.star >= Guardian.GUARDIAN_UP_START_MAX) return [];
  const costs = [
    { type: row.type_1, item: row.item_1, needed: row.number_1[data.star] },
    { type: row.type_2, item: row.item_2, needed: row.number_2[data.star] },
  ];
  return costs
    .filter(({ needed }) => needed > 0)
    .map(({ type, item, needed }) => ({
      drop: Drop.getDropItem(type, item, 0, false),
      owned: User.getValueByDropType(type, item),
      needed,
    }));
}

/** The first thing that the next star still lacks, for the text of a refusal. */
export function missingFor(guardian: number): string | undefined {
  const data = Guardian.getGuardianData(guardian);
  return data && starCost(data).find(({ owned, needed }) => owned < needed)?.drop.name;
}

export const isCovered = (cost: readonly Material[]) => cost.every(({ owned, needed }) => owned >= needed);

/** Whether the player can light the next star at once. */
export function canRiseStar(guardian: Guardian.GuardianData): boolean {
  return guardian.isActive && guardian.data.star < Guardian.GUARDIAN_UP_START_MAX && isCovered(starCost(guardian));
}
