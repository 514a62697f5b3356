/*
 * Measures a player's overall progress as plain numbers, each found under a word. Nothing is
 * stored here: every count is worked out from the state of other modules at the moment of asking.
 * Small factories turn a condition or a value into such a count, so an entry mostly states what
 * fits.
 */
import { isElite } from "#rules/stages/stage-id";
import type { Player } from "../game/player";
import { awakenOf } from "./awaken";
import { codex } from "./collection";
import { equipmentOf, type Piece } from "./equipment";
import { guardiansOf } from "./guardians";
import { recordOf } from "./record";
import { researchOf } from "./research";
import { type Spirit, spiritsOf } from "./spirits";
import { stagesOf } from "./stages";
import { powerOf } from "./strength";
import { towerOf } from "./tower";

export type Count = (player: Player) => number;

export const spirits =
  (fits: (spirit: Spirit) => boolean): Count =>
  (player) =>
    spiritsOf(player).list.filter(fits).length;

/**
 * Counts stages, not plays: each id in `stars` adds one at most, however often it was passed.
 */
const stages =
  (fits: (id: number, star: number) => boolean): Count =>
  (player) =>
    Object.entries(stagesOf(player).stars).filter(([id, star]) => fits(Number(id), star)).length;

/**
 * The 0 is the answer for a player without pieces; `Math.max` of nothing would be -Infinity.
 */
const highest =
  (value: (piece: Piece) => number): Count =>
  (player) =>
    Math.max(0, ...equipmentOf(player).pieces.map(value));

/** How far a player has come, by the words of the table `challenge_task`. */
export const feats = {
  level: (player) => recordOf(player).level,
  power: powerOf,
  spirits: spirits(() => true),
  level20: spirits(({ level, reformed }) => level >= 20 || reformed > 0),
  level40: spirits(({ level, reformed }) => level >= 40 || reformed > 0),
  brokenThrough: spirits(({ breakthrough, upgraded }) => breakthrough >= 3 || upgraded > 0),
  starred: spirits(({ star }) => star >= 3),
  stages: stages((id) => !isElite(id)),
  eliteStages: stages(isElite),
  threeStars: stages((id, star) => !isElite(id) && star === 3),
  awaken: (player) => Object.keys(awakenOf(player).stars).length,
  enhanced: highest(({ enhanceLevel }) => enhanceLevel),
  refined: highest(({ refineLevle }) => refineLevle),
  // Counts activated entries, not found ones. Asking through `codex` also enters newly come
  // spirits among the found.
  codex: (player) => codex(player).active.length,
  guardians: (player) => Object.keys(guardiansOf(player).owned).length,
  floor: (player) => towerOf(player).best,
  research: (player) => Object.values(researchOf(player).levels).reduce((sum, level) => sum + level, 0),
} satisfies Record<string, Count>;
