import { kept, keptToday, type Player } from "../game/player";
import { row, rows } from "../game/tables";

/** A climb begins anew with each reset; what was reached and taken stays. */
export const towerOf = kept("tower", ({ isBeginner }) => ({
  /** Floors passed in this climb, and in the best one. */
  floor: isBeginner ? 0 : 12,
  best: isBeginner ? 0 : 12,
  /** Server time at which the running sweep began; 0 without one. */
  sweepStart: 0,
  /** Floors whose gift for the first visit was taken. */
  taken: [] as number[],
}));

export const towerToday = keptToday("tower-today", () => ({ lost: 0, triesBought: 0, resets: 0, resetsBought: 0 }));

export const towerRules = () => row("tower_base_data", 1);

export function triesLeft(player: Player): number {
  const { lost, triesBought } = towerToday(player);
  return (towerRules()?.freeFightNumber ?? 0) - lost + triesBought;
}

/** Floors that the running sweep has passed by now. */
export function sweptFloors(player: Player): number {
  const { floor, best, sweepStart } = towerOf(player);
  if (!sweepStart) return 0;
  const passed = Math.floor((player.world.now() - sweepStart) / (towerRules()?.sweepIntervalTime ?? 1));
  return Math.min(best - floor, Math.max(0, passed));
}

export const floorRow = (floor: number) => row("tower_stage_data", floor);
export const isTopReached = (player: Player) => towerOf(player).best >= rows("tower_stage_data").length;
