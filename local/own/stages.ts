/*
 * Keeps which stages a player has passed and with how many stars, and builds from this the
 * chapters that the client shows. The normal and the elite line share one record of stars and one
 * of boxes; the stage's id tells the line. Progress is not stored but found from the passed
 * stages, so `passStage` alone moves the player on. Wins and resets of the day are kept apart from
 * the lasting stars.
 */
import { Refusal } from "#protocol/requests/common";
import { StageLine } from "#protocol/requests/stages";
import { chapterOf, isElite, sceneKey } from "#rules/stages/stage-id";
import { kept, keptToday, type Player, workedOut } from "../game/player";
import { refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import { did } from "./tally";

export const CHAPTERS = 10;
const SCENES = [1, 2, 3, 4, 5, 6];

export const stagesOf = kept("stages", ({ isBeginner }) => ({
  stars: (isBeginner ? {} : walked()) as Record<number, number>,
  /** Boxes taken: scenes of the normal line, chapters of the elite line. */
  boxes: isBeginner ? [] : [101, 102, 103, 1],
}));

/** Fights and bought resets of each stage. */
export const todayOf = keptToday("stages-today", () => ({
  times: {} as Record<number, number>,
  resets: {} as Record<number, number>,
}));

function walked(): Record<number, number> {
  const passed = [...rows("stage_data").filter(({ id }) => id <= 70106), ...rows("stage_special_data").slice(0, 24)];
  // The count runs on over both lists, and the 11th, 22nd and so on get 2 stars, so that some
  // scenes are not complete.
  return Object.fromEntries(passed.map(({ id }, i) => [id, i % 11 === 10 ? 2 : 3]));
}

const isInLine = (line: number) => (id: number) => isElite(id) === (line === StageLine.Elite);

/** The last stage of a line that the player has passed; 0 for none. */
export function lastStage(player: Player, line: number): number {
  const passed = Object.keys(stagesOf(player).stars).map(Number).filter(isInLine(line));
  // The 0 also keeps an empty list from giving -Infinity.
  return Math.max(0, ...passed);
}

/** -1 when everything is passed. */
export function nextStage(player: Player, line: number): number {
  const last = lastStage(player, line);
  // Stages are chained by what they require, not by their ids. Before the first win `last` is 0,
  // which finds the stage that requires 0.
  const next =
    line === StageLine.Elite
      ? rows("stage_special_data").find(({ reqSpecialStage }) => reqSpecialStage === last)
      : rows("stage_data").find(({ reqStage }) => reqStage === last);
  return next?.id ?? -1;
}

export function stageRow(id: number) {
  return (isElite(id) ? row("stage_special_data", id) : row("stage_data", id)) ?? refuse(Refusal.Invalid);
}

function stageRowsOf(line: number): readonly { id: number }[] {
  return line === StageLine.Elite ? rows("stage_special_data") : rows("stage_data");
}

/** -1 not earned yet, 0 waiting, 1 taken. */
function boxState(player: Player, box: number, stars: number, stages: number): number {
  if (stagesOf(player).boxes.includes(box)) return 1;
  // A box needs 3 stars from each stage: five stages need 15. Without the check for stages, an
  // empty scene would have 0 of 0 stars and its box would seem to wait.
  return stages > 0 && stars === 3 * stages ? 0 : -1;
}

export function stageInfo(player: Player, stageid: number) {
  const { times, resets } = todayOf(player);
  const star = stagesOf(player).stars[stageid] ?? 0;
  return { stageid, star, todaytimes: times[stageid] ?? 0, todaybuy: resets[stageid] ?? 0 };
}

/** How far the player has come: every chapter tells it. */
const progress = (player: Player, line: number) => ({
  nextstageid: nextStage(player, line),
  lastjuniorstageid: lastStage(player, StageLine.Normal),
});

/**
 * `reached` is the same for all chapters of a line, so whoever builds several works it out once
 * and passes it in.
 */
export function chapterInfo(player: Player, line: number, chapterid: number, reached = progress(player, line)) {
  const ids = stageRowsOf(line).flatMap(({ id }) => (chapterOf(id) === chapterid ? [id] : []));
  const scenelist = SCENES.map((sceneid) => {
    const stagelist = ids.filter((id) => sceneKey(id) % 100 === sceneid).map((id) => stageInfo(player, id));
    const scenestar = stagelist.reduce((sum, { star }) => sum + star, 0);
    // Scene boxes are numbered 100 times the chapter plus the scene, such as 203, and elite boxes
    // by the chapter alone. So both fit into one list without meeting.
    const awardstate =
      line === StageLine.Normal ? boxState(player, 100 * chapterid + sceneid, scenestar, stagelist.length) : -1;
    return { sceneid, scenestar, awardstate, stagelist };
  });
  const chapterStars = scenelist.reduce((sum, { scenestar }) => sum + scenestar, 0);
  const stages = scenelist.reduce((sum, { stagelist }) => sum + stagelist.length, 0);
  return {
    ...reached,
    chapterid,
    awardstate: line === StageLine.Elite ? boxState(player, chapterid, chapterStars, stages) : -1,
    scenelist,
  };
}

/** The chapters up to the one of the next stage, which comes last. */
export const allChapters = workedOut((player, line: number) => {
  const reached = progress(player, line);
  // With everything passed there is no next stage to take the chapter from, so all are shown.
  const last = reached.nextstageid === -1 ? CHAPTERS : chapterOf(reached.nextstageid);
  return Array.from({ length: last }, (_, i) => chapterInfo(player, line, i + 1, reached));
});

/** Notes a won fight. */
export function passStage(player: Player, id: number, star: number): void {
  const { stars } = stagesOf(player);
  // A worse repeat doesn't lower the stars. The entry itself marks the stage as passed, even with
  // 0 stars.
  stars[id] = Math.max(stars[id] ?? 0, star);
  const { times } = todayOf(player);
  times[id] = (times[id] ?? 0) + 1;
  did(player, isElite(id) ? "eliteWins" : "wins");
  // The tally gets the stars of this fight, also when the best result stays as it was.
  did(player, "stars", star);
}
