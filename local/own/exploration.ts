import { HOUR } from "#framework/time/seconds";
import { kept } from "../game/player";
import type { Thing } from "./things";

const SLOTS = 15;

interface Find {
  gettime: string;
  reward: Thing;
  spiritid: number;
  eventid: number;
}

/** Who explores and since when, and what was found. A free place of the troop holds 0. */
export const exploreOf = kept("exploration", ({ world, isBeginner }) => ({
  startedAt: world.now() - (isBeginner ? 0 : 3 * HOUR),
  troop: Array.from({ length: SLOTS }, () => 0),
  finds: [] as Find[],
}));
