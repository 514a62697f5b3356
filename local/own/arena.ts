import { kept } from "../game/player";

export const arenaOf = kept("arena", ({ world, isBeginner }) => ({
  rank: isBeginner ? 240 : 120,
  /** When time last passed for the player. */
  seen: world.now(),
  /** The day up to which the rank is paid. */
  day: world.day(),
}));
