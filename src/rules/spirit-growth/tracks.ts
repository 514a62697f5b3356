import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { User } from "../player/record";
import type { SpiritData } from "../spirits/data";

// A spirit grows by levels, which reforms open; by breakthroughs, on a base track and, once advanced, on another one.

/** Where a stage stands in `break_rate`, awakened or not. */
export function trackKey(upgraded: number, breakthrough: number): number {
  return 1000 + 10 * upgraded + breakthrough;
}

const keyOf = ({ data }: SpiritData) => trackKey(data.upgraded, data.breakthrough);
const hasNext = (spirit: SpiritData) => Game.ConfigData.contains(CfgHead.break_rate, keyOf(spirit) + 1);

/** The row so many places behind the spirit's own. */
export function getRateNext(spirit: SpiritData, step = 1): TableRow<"break_rate"> | undefined {
  const rows = Game.ConfigData.getTableArray(CfgHead.break_rate);
  const key = keyOf(spirit);
  const place = rows.findIndex(({ id }) => id === key);
  return place < 0 ? undefined : rows[place + step];
}

/** There is a further breakthrough on the base track. */
export function isBreakthrough(spirit: SpiritData): boolean {
  return spirit.data.upgraded === 0 && hasNext(spirit);
}

/** There is the advance, or a further step after it. */
export function isUpgraded(spirit: SpiritData): boolean {
  return spirit.config.data?.IfAdvance === 1 && (spirit.data.upgraded === 0 || hasNext(spirit));
}

/** The player level that a step needs. */
export function getBreakRateNeedLevel(needLevels: readonly number[], grade: number): number {
  return needLevels[grade <= 3 ? 0 : 1];
}

/** The spirit has come to the last level before its next reform. */
export function getIsReformed({ data, config }: SpiritData): boolean {
  return !!config.reform && data.level >= config.reform.Level;
}

/** Spirits don't rise above the player. */
export function getIsLevelup({ data, config }: SpiritData): boolean {
  return !!config.reform && data.level < config.reform.Level && data.level < User().info.level;
}
