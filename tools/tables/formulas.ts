/** The curves of the game. Everything that grows follows one of these, so that costs and strength keep pace. */

export const MAX_LEVEL = 100;
export const STAGES = 360;
export const CHAPTER_STAGES = 36;

/** Rounds to two leading digits: 1234 becomes 1200. */
export function tidy(value: number): number {
  const step = 10 ** Math.max(0, Math.floor(Math.log10(Math.max(value, 1))) - 1);
  return Math.round(value / step) * step;
}

/** Experience from a player level to the next. The first fights of the tutorial each bring a level or half of one. */
export function playerExp(level: number): number {
  return level === 1 ? 60 : tidy(60 + 26 * (level - 1) ** 1.6) + (level === 2 ? 14 : 0);
}

/** The level at which a player meets the n-th stage of the road, n from 1. */
export function levelAtStage(n: number): number {
  return 1 + 66 * (n / STAGES) ** 0.82;
}

/**
 * A stage takes and brings one portion, from the third chapter on two. The curves of stages tell what is in a portion, and
 * never fall: no stage brings less for its stamina than the one before.
 */
export const stagePortions = (chapter: number) => (chapter < 3 ? 1 : 2);
export const PORTION_STAMINA = 6;

/**
 * In the first chapter half of what a stage's stretch of levels takes, later an eighth; tasks, exploration and whatever
 * else a day has bring the rest.
 */
export function stageExp(n: number): number {
  if (n < 1) return 60;
  const stretch = levelAtStage(n) - levelAtStage(n - 1);
  const share = n <= CHAPTER_STAGES ? 1 / 2 : 1 / 8;
  const exp = playerExp(Math.floor(levelAtStage(n))) * stretch * share;
  return Math.max(stageExp(n - 1), Math.round(exp / 10) * 10);
}

/** What a sweep teaches of it: in the first chapters who walks on learns more than who stands still. */
export const sweepShare = (chapter: number) => Math.min(1, chapter / 3);

export function stageGold(n: number): number {
  return tidy(400 + 30 * n);
}

/** Experience of a spirit from a level to the next; each reform makes the same levels dearer. */
export function spiritExp(reform: number, level: number): number {
  return tidy((40 + 50 * level ** 1.5) * (1 + reform / 2));
}

/**
 * Experience for spirits: what one of them takes for its stretch of levels. There is never enough for all, so that players
 * choose whom to teach.
 */
export function stageLessons(n: number): number {
  if (n < 1) return 0;
  const level = levelAtStage(n);
  return Math.max(stageLessons(n - 1), spiritExp(0, level) * (level - levelAtStage(n - 1)));
}

/** Level caps of a spirit by reforms. */
export const REFORM_LEVELS = [50, 55, 60, 65, 70, 72, 75, 80, 85, 90, 95];

/** Gold for the next level of a piece of equipment of the plainest kind. */
export function enhanceCost(level: number): number {
  return tidy(60 + 14 * level ** 1.25);
}

/** A value that is 1 for the plainest kind and doubles every three steps. */
export function byQuality(quality: number): number {
  return Math.round(2 ** ((quality - 1) / 3) * 100) / 100;
}
