import type { DseSingleSpiritInfo } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { kept, type Player, workedOut } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import { equipmentShares, equipmentValues } from "./equipment";
import { guardiansOf } from "./guardians";
import { openSlots } from "./incanters";
import { researchBuff } from "./research";

export interface Spirit {
  tid: number;
  level: number;
  exp: number;
  totalexp: number;
  reformed: number;
  breakthrough: number;
  upgraded: number;
  awakened: number;
  star: number;
  skin: number;
  fate: number[];
}

export const spiritsOf = kept("spirits", ({ isBeginner }) => ({ list: isBeginner ? [newSpirit(30200)] : veterans() }));

/** The line-up: spirits by position, 1 to 7. */
export const lineUpOf = kept("line-up", ({ isBeginner }) => ({
  places: (isBeginner
    ? { 2: 30200 }
    : { 1: 31000, 2: 30100, 3: 31300, 4: 31400, 5: 31200, 6: 30900, 7: 32700 }) as Record<number, number>,
}));

/** The places from the front to the back, in which most people fill them. */
export const FROM_THE_FRONT = [3, 2, 4, 1, 5, 6, 7];

/** The one reform that runs; without a spirit none does. */
export const reformOf = kept("reform", () => ({ tid: 0, endsAt: 0 }));

export function newSpirit(tid: number): Spirit {
  const skin = row("spirits_data", tid)?.SpiritsModelId ?? tid;
  const growth = { reformed: 0, breakthrough: 0, upgraded: 0, awakened: 0, star: 0 };
  return { tid, level: 1, exp: 0, totalexp: 0, ...growth, skin, fate: [] };
}

function veterans(): Spirit[] {
  const grown = (tid: number, level: number, breakthrough: number, star: number) => ({
    ...newSpirit(tid),
    level,
    totalexp: level * 400,
    breakthrough,
    star,
  });
  return [
    grown(31000, 45, 5, 5),
    grown(30100, 44, 4, 4),
    grown(31300, 42, 4, 3),
    grown(31400, 40, 3, 3),
    grown(31200, 40, 3, 2),
    grown(30900, 36, 2, 2),
    grown(32700, 32, 2, 1),
    grown(30200, 20, 1, 0),
    grown(30600, 15, 1, 0),
    grown(31700, 12, 0, 0),
    ...[32400, 33800, 33900, 34000, 32800, 30300].map(newSpirit),
  ];
}

/** An owned spirit; others are refused. */
export function spiritOf(player: Player, tid: number): Spirit {
  return spiritsOf(player).list.find((spirit) => spirit.tid === tid) ?? refuse(Refusal.Invalid);
}

export function placeOf(player: Player, tid: number): number {
  const [place = 0] = Object.entries(lineUpOf(player).places).find((entry) => entry[1] === tid) ?? [];
  return Number(place);
}

/** Attack, defence and health in `buff_depict`, as values and as shares. */
const VALUES = [1, 3, 5];
const SHARES = [2, 4, 6];
const SPEED = 7;

/** The spirit as its player's client knows it: with all that its growth, gear and guardian give. */
export function spiritInfo(player: Player, spirit: Spirit): DseSingleSpiritInfo {
  const { tid, awakened } = spirit;
  const data = row("spirits_data", tid) ?? refuse(Refusal.Invalid);
  const rates = ratesOf(spirit);
  const place = placeOf(player, tid);
  const gear = place ? equipmentValues(player, place) : [0, 0, 0];
  const guardian = place ? guardianValues(player) : [0, 0, 0];
  const shares = place ? equipmentShares(player, place) : [0, 0, 0];
  const values = ownValues(spirit).map((value, i) =>
    Math.floor(
      (value + gear[i] + guardian[i] + researchBuff(player, VALUES[i])) *
        (1 + (shares[i] + researchBuff(player, SHARES[i])) / 10000),
    ),
  );
  const growth = ownValues(newSpirit(tid)).reduce((sum, initial, i) => sum + values[i] / initial, 0) / values.length;
  return {
    ...spirit,
    isCaptain: false,
    talent: talentOf(spirit),
    attack: values[0],
    defence: values[1],
    maxhp: values[2],
    speed: Math.floor(data.Speed + rates.SpeedRate * (1 + data.SpeedCoe / 10000)) + researchBuff(player, SPEED),
    power: Math.round(data.InitialPower * growth),
    skin_unlocked: awakened ? [data.SpiritsModelId, data.AwakSpiritsModelId] : [data.SpiritsModelId],
    incanterlimit: openSlots(player),
  };
}

/** What the spirit's stage of growth gives, and what the next one costs. */
export const ratesOf = ({ awakened, upgraded, breakthrough }: Spirit) =>
  row("break_rate", 1000 + 100 * awakened + 10 * upgraded + breakthrough) ?? refuse(Refusal.Invalid);

function talentOf({ tid, upgraded }: Spirit): number {
  const talents = String(row("spirits_data", tid)?.Talent).split("|").map(Number);
  return talents[upgraded] ?? talents[0];
}

/** Attack, defence and health without what the spirit wears. */
function ownValues(spirit: Spirit): number[] {
  const data = row("spirits_data", spirit.tid) ?? refuse(Refusal.Invalid);
  const rates = ratesOf(spirit);
  const talent = row("talent", talentOf(spirit));
  const stars = row("spirit_star_data", spirit.star)?.buffNumber ?? [0, 0, 0];
  const levels = grownLevels(spirit);
  const value = (initial: number, rate: number, plus = 0) =>
    Math.floor((initial * (1 + rates.InitialRate / 10000) + (levels * rate) / 100) * (1 + plus / 10000));
  return [
    value(data.InitialATK, rates.ATKRate, talent?.AttackPlus) + stars[0],
    value(data.InitialDEF, rates.DEFRate, talent?.DefensePlus) + stars[1],
    value(data.InitialHP, rates.HPRate, talent?.BloodPlus) + stars[2],
  ];
}

/** Levels gained, each with the power of the reform it was gained after. */
function grownLevels({ level, reformed }: Spirit): number {
  if (reformed === 0) return level - 1;
  let levels = 0;
  for (let step = 0; step <= reformed; step++) {
    const { Level = 0, Power = 1 } = row("spirits_reform", step) ?? {};
    levels += (step === reformed ? level : step === 0 ? Level - 1 : Level) * Power;
  }
  return levels;
}

function guardianValues(player: Player): number[] {
  const { owned, fighting } = guardiansOf(player);
  const data = row("guardian_data", fighting);
  if (!data) return [0, 0, 0];
  const star = owned[fighting] ?? 0;
  const grown = (basic: number, growth: number[]) => (star ? growth[star - 1] : basic);
  return [
    grown(data.BasicValue_1, data.Attribute_Growth_1),
    grown(data.BasicValue_2, data.Attribute_Growth_2),
    grown(data.BasicValue_3, data.Attribute_Growth_3),
  ];
}

/** Strength of the line-up. */
export const powerOf = workedOut((player) => {
  const fielded = new Set(Object.values(lineUpOf(player).places));
  const fighters = spiritsOf(player).list.filter(({ tid }) => fielded.has(tid));
  return fighters.reduce((sum, spirit) => sum + spiritInfo(player, spirit).power, 0);
});
