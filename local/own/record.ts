import type { PlayerCurrency } from "#protocol";
import type { Gate } from "#protocol/requests/options";
import { kept, type Player } from "../game/player";
import { row } from "../game/tables";
import { researchBonus } from "./research";

/** What comes back with time, up to a limit: stamina for the road, and action power for the world map. */
export type Supply = "vitality" | "action_power";

/** Seconds until a point comes back. */
const RECOVERY: Record<Supply, number> = { vitality: 360, action_power: 600 };

const MOST_ACTION_POWER = 100;

type Purse = Record<Exclude<keyof PlayerCurrency, "gold">, number> & { gold: number };

/** Who the player is, and the money. */
export const recordOf = kept("record", ({ account, isBeginner, world }) => ({
  name: account,
  /** Who types a name has chosen it. A number is none: it stands for what a publisher's login gives. */
  isNamed: !/^\d+$/.test(account),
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
    action_power: MOST_ACTION_POWER,
    deviltower_point: isBeginner ? 0 : 900,
    incanter_exp: isBeginner ? 0 : 20000,
    incanter_remould: isBeginner ? 0 : 1000,
    champtionships_point: isBeginner ? 0 : 500,
  } as Purse,
  /** When the last point of each came back. */
  recovered: { vitality: world.now(), action_power: world.now() } as Record<Supply, number>,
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

export const supplyLimit = (player: Player, supply: Supply) =>
  supply === "vitality"
    ? (row("level_data", recordOf(player).level)?.vitalityLimit ?? 100)
    : MOST_ACTION_POWER + researchBonus(player, "actionPower");

/** How many there are by now, and when the last one came: one in so many seconds, up to the limit. */
export function comeBack([count, since]: [number, number], most: number, every: number, now: number): [number, number] {
  if (count >= most) return [count, now];
  const back = Math.max(0, Math.floor((now - since) / every));
  return [Math.min(most, count + back), since + back * every];
}

/** Gives back what has recovered since the last look. */
export function recover(player: Player): void {
  const { purse, recovered } = recordOf(player);
  for (const supply of ["vitality", "action_power"] as const) {
    [purse[supply], recovered[supply]] = comeBack(
      [purse[supply], recovered[supply]],
      supplyLimit(player, supply),
      RECOVERY[supply],
      player.world.now(),
    );
  }
}

/** When it will be full again; 0 when it is. */
export function fullAt(player: Player, supply: Supply): number {
  const points = supplyLimit(player, supply) - recordOf(player).purse[supply];
  return points > 0 ? recordOf(player).recovered[supply] + points * RECOVERY[supply] : 0;
}

/** Whether the player's level opens a feature. */
export const mayUse = (player: Player, gate: Gate) =>
  recordOf(player).level >= (row("level_function", gate)?.Level ?? 0);
