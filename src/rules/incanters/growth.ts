/*
 * Works out how far an incanter can grow and when a red dot is due. The checks join table rows,
 * found through the incanter's tid, with the player's level and currencies and with the list of
 * owned incanters. No result is kept, so a later call sees the newest state.
 */
import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { User } from "../player/record";
import type { SpiritData } from "../spirits/data";
import { getIncanterConfig } from "./config";
import { allIncanterInfoArray, type IncanterData } from "./owned";
import { getSpiritIncanterData } from "./slots";

/** The highest level that the player's own level allows. */
export function getLevelMax(): number {
  // Below level 40 the floor turns negative: level 39 gives 20 - 5 = 15, level 59 gives 20 + 5 =
  // 25.
  return 20 + 5 * Math.floor((User().info.level - 40) / 10);
}

/** What an incanter of that type gives at a level. */
export function getIncanterBaseProperty(level: number, growthGroup: number, type: number): number {
  // Group and level share one key: group 3 at level 2 reads row 3002.
  const row = Game.ConfigData.getValue(CfgHead.incanter_growup, 1000 * growthGroup + level);
  return row?.[`startBuff_${type}`] ?? 0;
}

/** Experience for the next levels. */
export function getLevelUpExp(level: number, expGroup: number, levels: number): number {
  let sum = 0;
  for (let next = level; next < level + levels; next++) {
    // expGroup counts from 1, the array from 0. A level without a row adds nothing.
    sum += Game.ConfigData.getValue(CfgHead.incanter_exp_data, next)?.exp[expGroup - 1] ?? 0;
  }
  return sum;
}

export function incanterIsLevelup({ data }: IncanterData): boolean {
  const { config, typeCfg } = getIncanterConfig(data.tid);
  if (!config || !typeCfg) return false;
  // A levelMax of -1 leaves only the player's level as the cap.
  const cap = typeCfg.levelMax === -1 ? getLevelMax() : Math.min(getLevelMax(), typeCfg.levelMax);
  return data.level < cap && User().currency.incanter_exp >= getLevelUpExp(data.level, config.exp, 1);
}

export function incanterIsRefining({ data }: IncanterData): boolean {
  const { typeCfg, colorCfg } = getIncanterConfig(data.tid);
  // The current refinement picks the price of the next one; past the end of the list there is
  // none, which counts as not refinable.
  const cost = typeCfg?.remouldCostPoint[data.remouldlevel];
  if (!colorCfg || cost === undefined) return false;
  return data.remouldlevel < colorCfg.limitLevel && User().currency.incanter_remould >= cost;
}

export function redpointIncanter(incanter: IncanterData): boolean {
  return incanterIsLevelup(incanter) || incanterIsRefining(incanter);
}

/** Whether a spirit has an open slot and there is a free incanter of a type that it doesn't wear. */
export function repointIncanterOn({ data }: SpiritData): boolean {
  const worn = getSpiritIncanterData(data.tid).filter((incanter) => incanter !== undefined);
  if (worn.length >= data.incanterlimit) return false;
  const typeOf = (tid: number) => getIncanterConfig(tid).config?.incanterType;
  const types = new Set(worn.map((incanter) => typeOf(incanter.data.tid)));
  return allIncanterInfoArray.some(({ pos, tid }) => pos === 0 && !types.has(typeOf(tid)));
}
