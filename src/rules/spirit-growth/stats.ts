import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";

// The server works out the stats of spirits. These are its formulas, to show what growth will bring. Rates per level are
// hundredths of a point; initial rates and talents are ten-thousandths.

const reformOf = (step: number) => Game.ConfigData.getValue(CfgHead.spirits_reform, step);

/** A stat at a level. Reformed spirits keep the levels of the steps before, each with its power. */
export function getSpiritProperty(
  reformed: number,
  level: number,
  rate: number,
  initialRate: number,
  initial: number,
  talentPlus: number,
): number {
  const perLevel = rate / 100;
  let growth = reformed ? 0 : (level - 1) * perLevel;
  for (let step = 0; reformed && step <= reformed; step++) {
    const reform = reformOf(step);
    if (!reform) continue;
    const levels = step === reformed ? level : reform.Level - (step ? 0 : 1);
    growth += levels * perLevel * reform.Power;
  }
  return Math.floor((initial * (1 + initialRate / 10000) + growth) * (1 + talentPlus / 10000));
}

/** What a level adds, not rounded. */
export function getAddRateSpiritProperty(
  _reformed: number,
  _level: number,
  rate: number,
  _initialRate: number,
  _initial: number,
  talentPlus: number,
  power: number,
): number {
  return (rate / 100) * power * (1 + talentPlus / 10000);
}

/** What the next level will add; at the cap of its step that is the first one after the next reform. */
export function getSpiritLevelupAddProperty(
  reformed: number,
  level: number,
  levelCap: number,
  power: number,
  rate: number,
  talentPlus: number,
): number {
  const nextPower = levelCap > level ? power : (reformOf(reformed + 1)?.Power ?? 0);
  return Math.floor((rate / 100) * nextPower * (1 + talentPlus / 10000));
}

export function getSpiritSpeed(speed: number, speedRate: number, coefficient: number): number {
  return Math.floor(speed + speedRate * (1 + coefficient / 10000));
}

export function getBreakthroughProperty(
  initial: number,
  level: number,
  rate: number,
  power: number,
  talentPlus: number,
): number {
  return Math.round((initial + (((level - 1) * rate) / 100) * power) * (1 + talentPlus / 10000));
}

/** Attack, defence and hit points, and what the next level adds to each. */
export interface BaseProperty {
  attNum: number;
  defNum: number;
  hpNum: number;
  levelupAttNum: number;
  levelupDefNum: number;
  levelupHpNum: number;
}

/** The stats at any level and stage of growth; nothing at a stage that the tables don't know. */
export function getBaseProperty(
  reformed: number,
  level: number,
  breakthrough: number,
  upgraded: number,
  awakened: number,
  talentId: number,
  attack: number,
  defence: number,
  hp: number,
): Partial<BaseProperty> {
  const { ConfigData } = Game;
  const rates = ConfigData.getValue(CfgHead.break_rate, 1000 + 100 * awakened + 10 * upgraded + breakthrough);
  const talent = ConfigData.getValue(CfgHead.talent, talentId);
  return rates && talent ? baseProperty(reformed, level, rates, talent, attack, defence, hp) : {};
}

export function baseProperty(
  reformed: number,
  level: number,
  { ATKRate, DEFRate, HPRate, InitialRate }: TableRow<"break_rate">,
  { AttackPlus, DefensePlus, BloodPlus }: TableRow<"talent">,
  attack: number,
  defence: number,
  hp: number,
): BaseProperty {
  const { Level = 0, Power = 0 } = reformOf(reformed) ?? {};
  const now = (rate: number, initial: number, plus: number) =>
    getSpiritProperty(reformed, level, rate, InitialRate, initial, plus);
  const next = (rate: number, plus: number) => getSpiritLevelupAddProperty(reformed, level, Level, Power, rate, plus);
  return {
    attNum: now(ATKRate, attack, AttackPlus),
    defNum: now(DEFRate, defence, DefensePlus),
    hpNum: now(HPRate, hp, BloodPlus),
    levelupAttNum: next(ATKRate, AttackPlus),
    levelupDefNum: next(DEFRate, DefensePlus),
    levelupHpNum: next(HPRate, BloodPlus),
  };
}
