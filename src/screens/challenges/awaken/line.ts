/*
 * Joins the configured stages of the awaken challenge with the progress the server last told, both
 * looked up by a line number that counts from 1.
 */
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { Game, text } from "#runtime";

export type AwakenStage = TableRow<"awaken_new_data">;

export const LINES = [1, 2, 3, 4];
export const awaken = () => Game.GameData.getValue(MsgHead.DseNewDugeonOpt);

export const nameOf = (line: number): string => text(`exerciseAwaken.type${line}`);
export const stagesOf = (line: number): AwakenStage[] =>
  Game.ConfigData.getTableArray(CfgHead.awaken_new_data).filter(({ type }) => type === line);
/** Stages passed on a line. */
export const passedOn = (line: number): number => awaken()?.process[line - 1] ?? 0;

export function starsOf({ type, id }: AwakenStage): number {
  // A line not told yet, or a stage missing from its list, gives 0 stars.
  return awaken()?.stagedata[type - 1]?.stagelist.find((stage) => stage.id === id)?.star ?? 0;
}
