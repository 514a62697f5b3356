/*
 * Turns a spirit's record into its fighting values and into one number for its power. Level,
 * reforms, star and talent give the grown values; statsOf then sums the bonuses by stat and
 * applies them, points before shares. spiritInfo measures the result against a new spirit of the
 * same kind, and powerOf adds that up over the fielded ones. A spirit without a row in
 * `spirits_data` is refused.
 */
import type { DseSingleSpiritInfo } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { type Player, workedOut } from "../game/player";
import { refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import { type Bonus, bonuses } from "./bonus";
import { codexBonuses } from "./collection";
import { equipmentBonuses } from "./equipment";
import { guardianBonuses } from "./guardians";
import { incanterBonuses, openSlots } from "./incanters";
import { researchBonuses } from "./research";
import { lineUpOf, newSpirit, placeOf, ratesOf, type Spirit, spiritsOf } from "./spirits";

/** Attack, defence and health in `buff_depict`, as points and as shares; then speed, and chances. */
const POINTS = [1, 3, 5];
const SHARES = [2, 4, 6];
const SPEED = 7;
const CHANCES = [8, 9, 10, 11];

/** All that panels promise to a spirit beside its own growth. Whoever isn't fielded wears nothing, and has no guardian. */
function bonusesOf(player: Player, spirit: Spirit): Bonus[] {
  const { tid, fate } = spirit;
  const { Type, FateID, FateBuff, FateValue } = row("spirits_data", tid) ?? refuse(Refusal.Invalid);
  // Without a place the three lists that hang on it stay empty. Fate pairs are matched to FateID
  // by position, so `bonuses` has to keep the order of its columns.
  const place = placeOf(player, tid);
  return [
    ...bonusesForAll(player),
    ...breakBonuses(spirit, false),
    ...bonuses(FateBuff, FateValue).filter((_, i) => fate.includes(FateID[i])),
    ...(place ? equipmentBonuses(player, place) : []),
    ...(place ? incanterBonuses(player, place) : []),
    ...(place ? guardianBonuses(player, Type) : []),
  ];
}

/**
 * Breakthroughs marked ToAll count from each spirit in the list, fielded or not.
 */
const bonusesForAll = workedOut((player): Bonus[] => [
  ...codexBonuses(player),
  ...researchBonuses(player),
  ...spiritsOf(player).list.flatMap((spirit) => breakBonuses(spirit, true)),
]);

/** What the breakthroughs of a spirit have brought to itself, or to everybody. */
function breakBonuses({ tid, upgraded, breakthrough }: Spirit, isForAll: boolean): Bonus[] {
  // Upgrades weigh ten breakthroughs: 2 upgrades and 3 breakthroughs make 1023, and each row of
  // this spirit up to 1023 counts, not just the last one.
  const reached = 1000 + 10 * upgraded + breakthrough;
  if (reached === 1000) return [];
  return rows("break_buff")
    .filter(({ SpiritsID, SpiritsCoe, ToAll }) => SpiritsID === tid && SpiritsCoe <= reached && !!ToAll === isForAll)
    .map(({ BuffID, BuffValue }) => [BuffID, BuffValue]);
}

/** What the spirit brings to a fight; chances are ten-thousandths by their stat. */
export function statsOf(player: Player, spirit: Spirit) {
  const data = row("spirits_data", spirit.tid) ?? refuse(Refusal.Invalid);
  const sums: Record<number, number> = {};
  // Several sources may raise the same stat, so their values are added before any share is
  // applied.
  for (const [stat, value] of bonusesOf(player, spirit)) sums[stat] = (sums[stat] ?? 0) + value;
  const bonus = (stat: number) => sums[stat] ?? 0;
  // Shares work on the points as well: a grown 1000 with 200 points and a share of 2500 gives 1200
  // * 1.25 = 1500.
  const [attack, defence, maxhp] = grownValues(spirit).map((value, i) =>
    Math.floor((value + bonus(POINTS[i])) * (1 + bonus(SHARES[i]) / 10000)),
  );
  // The speed bonus is added after rounding and isn't scaled: 100 + 15 * 1.5 is cut to 122, and a
  // bonus of 8 makes it 130.
  const speed = Math.floor(data.Speed + ratesOf(spirit).SpeedRate * (1 + data.SpeedCoe / 10000)) + bonus(SPEED);
  const chances = Object.fromEntries(CHANCES.map((stat) => [stat, bonus(stat)]));
  return { attack, defence, maxhp, speed, chances };
}

/** The spirit as its player's client knows it. */
export function spiritInfo(player: Player, spirit: Spirit): DseSingleSpiritInfo {
  const { tid, awakened } = spirit;
  const data = row("spirits_data", tid) ?? refuse(Refusal.Invalid);
  const { chances, ...stats } = statsOf(player, spirit);
  const initial = grownValues(newSpirit(tid));
  // The mean of three ratios, so that health with its own scale doesn't outweigh the rest: twice
  // the attack, twice the defence and five times the health make 3.
  const growth = [stats.attack, stats.defence, stats.maxhp].reduce((sum, value, i) => sum + value / initial[i] / 3, 0);
  // With a luck of 0.2 and a speed a fifth above the table's, the edge below is 1 + 0.4 / 4 = 1.1.
  const luck = CHANCES.reduce((sum, stat) => sum + chances[stat] / 10000, 0);
  // speed and luck win fights, too, but fewer
  const edge = 1 + (stats.speed / data.Speed - 1 + luck) / 4;
  return {
    ...spirit,
    ...stats,
    isCaptain: false,
    talent: talentOf(spirit),
    power: Math.round(data.InitialPower * growth * edge),
    skin_unlocked: awakened ? [data.SpiritsModelId, data.AwakSpiritsModelId] : [data.SpiritsModelId],
    incanterlimit: openSlots(player),
  };
}

function talentOf({ tid, upgraded }: Spirit): number {
  // The column may hold one number or several parted by "|"; String lets both take the same way.
  // An upgrade beyond the list gets the first talent.
  const talents = String(row("spirits_data", tid)?.Talent).split("|").map(Number);
  return talents[upgraded] ?? talents[0];
}

/** Attack, defence and health that the spirit's own growth gives. */
export function grownValues(spirit: Spirit): number[] {
  const data = row("spirits_data", spirit.tid) ?? refuse(Refusal.Invalid);
  const rates = ratesOf(spirit);
  const talent = row("talent", talentOf(spirit));
  const stars = row("spirit_star_data", spirit.star)?.buffNumber ?? [0, 0, 0];
  const levels = grownLevels(spirit);
  const value = (initial: number, rate: number, star: number, plus = 0) => {
    // Growth and star are rounded down apart: with a plus of 5000, 101 and 11 give 151 + 16 = 167,
    // where their sum would give 168.
    const talented = (points: number) => Math.floor(points * (1 + plus / 10000));
    return talented(initial * (1 + rates.InitialRate / 10000) + (levels * rate) / 100) + talented(star);
  };
  return [
    value(data.InitialATK, rates.ATKRate, stars[0], talent?.AttackPlus),
    value(data.InitialDEF, rates.DEFRate, stars[1], talent?.DefensePlus),
    value(data.InitialHP, rates.HPRate, stars[2], talent?.BloodPlus),
  ];
}

/** Levels gained, each with the power of the reform it was gained after. */
function grownLevels({ level, reformed }: Spirit): number {
  // The first level isn't a gained one. The loop takes that one off only in a step before the
  // last, so a spirit without reforms needs its own case.
  if (reformed === 0) return level - 1;
  let levels = 0;
  // Finished steps count their full Level, the last one the present level. With Levels 30 and 40,
  // Powers 1, 1.5 and 2, and level 10 after two reforms: 29 + 60 + 20 = 109.
  for (let step = 0; step <= reformed; step++) {
    const { Level = 0, Power = 1 } = row("spirits_reform", step) ?? {};
    levels += (step === reformed ? level : step === 0 ? Level - 1 : Level) * Power;
  }
  return levels;
}

/** Strength of the line-up. */
export const powerOf = workedOut((player) => {
  // Going through the owned spirits means that a place whose value matches none of them adds
  // nothing.
  const fielded = new Set(Object.values(lineUpOf(player).places));
  const fighters = spiritsOf(player).list.filter(({ tid }) => fielded.has(tid));
  return fighters.reduce((sum, spirit) => sum + spiritInfo(player, spirit).power, 0);
});
