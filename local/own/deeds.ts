/*
 * Answers how much a player did today, for each kind of deed the daily tasks can ask about. Some
 * answers come from the counters kept here, which start at zero; others are read from the day's
 * state that stages, awakening, ventures and chat keep themselves, so those deeds need no second
 * counter.
 */
import { isElite } from "#rules/stages/stage-id";
import { keptToday, type Player } from "../game/player";
import { awakenToday } from "./awaken";
import { saidToday } from "./chat-allowance";
import type { Count } from "./feats";
import { todayOf } from "./stages";
import { beastsToday } from "./ventures";

/** What counts for the tasks of the day and for nothing else. */
export const deedsToday = keptToday("deeds", () => ({
  summoned: 0,
  enhanced: 0,
  grown: 0,
  explored: 0,
  bought: 0,
  researched: 0,
  gifts: 0,
  donated: 0,
}));

/**
 * Adds up the times, not the distinct stages: two wanted ids with times 3 and 2 give 5. The keys
 * of an object are strings, so each id becomes a number before the test.
 */
const stagesPassed = (player: Player, isWanted: (id: number) => boolean) =>
  Object.entries(todayOf(player).times).reduce((sum, [id, times]) => sum + (isWanted(Number(id)) ? times : 0), 0);

/** What a player did today, by the words of the table `everyday_task_reward`. */
export const deeds = {
  login: () => 1,
  stages: (player) => stagesPassed(player, (id) => !isElite(id)),
  eliteStages: (player) => stagesPassed(player, isElite),
  summoned: (player) => deedsToday(player).summoned,
  enhanced: (player) => deedsToday(player).enhanced,
  grown: (player) => deedsToday(player).grown,
  explored: (player) => deedsToday(player).explored,
  bought: (player) => deedsToday(player).bought,
  researched: (player) => deedsToday(player).researched,
  gifts: (player) => deedsToday(player).gifts,
  donated: (player) => deedsToday(player).donated,
  awaken: (player) => awakenToday(player).tries,
  beasts: (player) => beastsToday(player).fights,
  said: (player) => saidToday(player).lines,
} satisfies Record<string, Count>;
