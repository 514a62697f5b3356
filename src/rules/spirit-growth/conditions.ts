import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { getCount } from "../bag";
import { User } from "../player/record";
import type { SpiritData } from "../spirits/data";
import { getDseCollectOptByTid, getDseReformInfo } from "../spirits/lists";
import { getSpiritBreakthroughPropArray, getSpiritLevelupPropArray } from "../things";
import { getBreakRateNeedLevel, getIsLevelup, getIsReformed, isBreakthrough, isUpgraded } from "./tracks";

// Which steps of growth a spirit can take at once: those have a red dot.

const FATE_CARDS = 4;

export function satisfyTheConditionLevelup(spirit: SpiritData): boolean {
  return getIsLevelup(spirit) && getSpiritLevelupPropArray().some(({ count }) => count > 0);
}

/** Only one spirit at a time is reformed, and the last reform is the end. */
export function satisfyTheConditionReformed(spirit: SpiritData): boolean {
  const hasNext = Game.ConfigData.contains(CfgHead.spirits_reform, spirit.data.reformed + 1);
  return hasNext && getIsReformed(spirit) && !getDseReformInfo()?.endtime;
}

export function satisfyTheConditionBreakthrough(spirit: SpiritData): boolean {
  return isBreakthrough(spirit) && canPayNextStep(spirit);
}

export function satisfyTheConditionUpgraded(spirit: SpiritData): boolean {
  return isUpgraded(spirit) && canPayNextStep(spirit);
}

function canPayNextStep(spirit: SpiritData): boolean {
  const { breakRate, data } = spirit.config;
  if (!breakRate || User().info.level < getBreakRateNeedLevel(breakRate.NeedLevel, data.Grade)) return false;
  return getSpiritBreakthroughPropArray(spirit).every(({ count, data: needed }) => count >= needed);
}

export function satisfyTheConditionStar({ data }: SpiritData): boolean {
  const { ConfigData } = Game;
  const star = ConfigData.getValue(CfgHead.spirit_star_data, data.star + 1);
  // a reform starts the levels anew, but what was reached before still counts
  const before = data.reformed ? ConfigData.getValue(CfgHead.spirits_reform, data.reformed - 1)?.Level : 0;
  if (!star || Math.max(data.level, before ?? 0) < star.needLevel) return false;
  return star.costType.every((type, index) => getCount(type, star.costId[index]) >= star.costNumber[index]);
}

/** Whether a fate waits to be made active. */
export function spiritIsActive({ data, config }: SpiritData): boolean {
  const partners = config.data?.FateID.slice(0, FATE_CARDS) ?? [];
  return partners.some((partner) => !data.fate.includes(partner) && getDseCollectOptByTid(partner));
}
