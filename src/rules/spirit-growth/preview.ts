import { CfgHead, type DseSingleSpiritInfo, messageType, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { getSpiritConfigData } from "../spirits/config";
import { getSpiritDataByTid, type SpiritData } from "../spirits/data";
import { getOtherSpiritDataByTid } from "../spirits/lists";
import { type BaseProperty, baseProperty, getAddRateSpiritProperty, getSpiritSpeed } from "./stats";
import { getRateNext, isBreakthrough, isUpgraded } from "./tracks";

/** The stats of a spirit and what each kind of growth will bring. What can't come, or isn't in the tables, is absent. */
export interface SpiritProperties extends Partial<BaseProperty> {
  speedNum?: number;
  reformPower?: number;
  /** What a level adds now, after the next breakthrough, and after the advance. */
  rateAttNum?: number;
  rateDefNum?: number;
  rateHpNum?: number;
  breakAttNum?: number;
  breakDefNum?: number;
  breakHpNum?: number;
  breakSpeedNum?: number;
  advanceAttNum?: number;
  advanceDefNum?: number;
  advanceHpNum?: number;
  advanceSpdNum?: number;
}

export function getSpiritProperties(spirit: SpiritData): SpiritProperties {
  const { data, config } = spirit;
  const { data: row, talent, reform } = config;
  const rates = getRateNext(spirit, 0);
  if (!row || !talent || !reform || !rates) return {};

  const perLevel = (rate: number, plus: number) =>
    Math.floor(getAddRateSpiritProperty(data.reformed, data.level, rate, 0, 0, plus, reform.Power));
  const growth = ({ ATKRate, DEFRate, HPRate, SpeedRate }: TableRow<"break_rate">, plus: TableRow<"talent">) => ({
    attack: perLevel(ATKRate, plus.AttackPlus),
    defence: perLevel(DEFRate, plus.DefensePlus),
    hp: perLevel(HPRate, plus.BloodPlus),
    speed: getSpiritSpeed(row.Speed, SpeedRate, row.SpeedCoe),
  });

  const now = growth(rates, talent);
  const properties: SpiritProperties = {
    ...baseProperty(data.reformed, data.level, rates, talent, row.InitialATK, row.InitialDEF, row.InitialHP),
    speedNum: now.speed,
    reformPower: reform.Power,
    rateAttNum: now.attack,
    rateDefNum: now.defence,
    rateHpNum: now.hp,
  };
  const nextRates = getRateNext(spirit);
  if (nextRates && isBreakthrough(spirit)) {
    const { attack, defence, hp, speed } = growth(nextRates, talent);
    Object.assign(properties, { breakAttNum: attack, breakDefNum: defence, breakHpNum: hp, breakSpeedNum: speed });
  }
  const nextTalent = Game.ConfigData.getValue(CfgHead.talent, config.talentDescArray[1]);
  if (nextRates && nextTalent && isUpgraded(spirit)) {
    const { attack, defence, hp, speed } = growth(nextRates, nextTalent);
    Object.assign(properties, {
      advanceAttNum: attack,
      advanceDefNum: defence,
      advanceHpNum: hp,
      advanceSpdNum: speed,
    });
  }
  return properties;
}

/** A spirit as it would join the player. `getSpiritDataByTid` takes the record for one that he doesn't have. */
export function getCommonSpiritInfo(tid: number): DseSingleSpiritInfo {
  const { data, talent, curTalentId } = getSpiritConfigData(tid);
  const info = messageType("DseSingleSpiritInfo").create({ tid, level: 1, incanterlimit: 2 });
  const rates = Game.ConfigData.getValue(CfgHead.break_rate, 1000);
  if (!data || !rates) return info;
  const stats = baseProperty(0, 1, rates, talent, data.InitialATK, data.InitialDEF, data.InitialHP);
  return Object.assign(info, {
    attack: stats.attNum,
    defence: stats.defNum,
    maxhp: stats.hpNum,
    speed: data.Speed,
    power: data.InitialPower,
    talent: curTalentId,
    skin: data.SpiritsModelId,
    skin_unlocked: [data.SpiritsModelId],
  });
}

/** Whose spirit a view shows: one as it would join the player, the player's own, or that of the player asked for last. */
export enum SpiritSource {
  Newcomer = 0,
  Own = 1,
  Other = 2,
}

export function getSpiritDataBySource(tid: number, source: SpiritSource): SpiritData | undefined {
  if (source === SpiritSource.Own) return getSpiritDataByTid(tid);
  if (source === SpiritSource.Other) return getOtherSpiritDataByTid(tid);
  return getSpiritDataByTid(tid, getCommonSpiritInfo(tid));
}
