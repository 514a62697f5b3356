import type { PlayerCurrency } from "#protocol";
import { kept } from "../game/player";
import { row } from "../game/tables";

/** Seconds until a point of stamina comes back. */
const STAMINA_TIME = 360;

type Purse = Record<Exclude<keyof PlayerCurrency, "gold">, number> & { gold: number };

/** Who the player is, and the money. */
export const recordOf = kept("record", ({ account, isBeginner, world }) => ({
  name: account,
  isNamed: !isBeginner,
  level: isBeginner ? 1 : 45,
  exp: 0,
  /** Premium currency bought so far: it makes the VIP level. */
  bought: isBeginner ? 0 : 2000,
  head: 101,
  frame: 1,
  suit: 1,
  isRevealed: !isBeginner,
  purse: {
    rechargecash: isBeginner ? 0 : 1000,
    cash: isBeginner ? 100 : 20000,
    gold: isBeginner ? 5000 : 5000000,
    vitality: isBeginner ? 101 : 145,
    friendship: isBeginner ? 0 : 1200,
    decree: isBeginner ? 0 : 3000,
    refine_point: isBeginner ? 0 : 2000,
    arena_point: isBeginner ? 0 : 800,
    guild_point: isBeginner ? 0 : 600,
    action_power: 100,
    deviltower_point: isBeginner ? 0 : 900,
    incanter_exp: isBeginner ? 0 : 20000,
    incanter_remould: isBeginner ? 0 : 1000,
    champtionships_point: isBeginner ? 0 : 500,
  } as Purse,
  /** When the last point of stamina came back. */
  restedAt: world.now(),
}));

type RecordPart = ReturnType<typeof recordOf>;

export function vipLevel({ bought }: RecordPart): number {
  let level = 0;
  while (bought >= (row("vip_level", level + 1)?.exp ?? Infinity)) level++;
  return level;
}

/** Each new level brings stamina for some more stages. */
const LEVEL_STAMINA = 20;

export function gainExp(record: RecordPart, exp: number): void {
  record.exp += exp;
  for (let next = needed(record); record.exp >= next; next = needed(record)) {
    record.exp -= next;
    record.level++;
    record.purse.vitality += LEVEL_STAMINA;
  }
}

/** Experience to the next level; the last one has none. */
function needed({ level }: RecordPart): number {
  const exp = row("level_data", level)?.exp ?? -1;
  return exp > 0 ? exp : Infinity;
}

export const staminaLimit = ({ level }: RecordPart) => row("level_data", level)?.vitalityLimit ?? 100;

/** Stamina comes back with time, but not above its limit. */
export function rest(record: RecordPart, now: number): void {
  const missing = staminaLimit(record) - record.purse.vitality;
  const points = Math.floor((now - record.restedAt) / STAMINA_TIME);
  if (missing <= 0) record.restedAt = now;
  else if (points > 0) {
    record.purse.vitality += Math.min(points, missing);
    record.restedAt += points * STAMINA_TIME;
  }
}

/** When stamina will be full again; 0 when it is. */
export function restedFrom(record: RecordPart): number {
  const missing = staminaLimit(record) - record.purse.vitality;
  return missing > 0 ? record.restedAt + missing * STAMINA_TIME : 0;
}
