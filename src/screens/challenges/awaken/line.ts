import { State } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { Drop } from "#rules";
import { Game, text } from "#runtime";
import { tellsToday } from "../../challenge-today";

export type AwakenStage = TableRow<"awaken_new_data">;

export const LINES = [1, 2, 3, 4];
export const awaken = () => Game.GameData.getValue(MsgHead.DseNewDugeonOpt);

export const stagesOf = (line: number): AwakenStage[] =>
  Game.ConfigData.getTableArray(CfgHead.awaken_new_data).filter(({ type }) => type === line);
/** Stages passed on a line. */
export const passedOn = (line: number): number => awaken()?.process[line - 1] ?? 0;

export function starsOf({ type, id }: AwakenStage): number {
  return awaken()?.stagedata[type - 1]?.stagelist.find((stage) => stage.id === id)?.star ?? 0;
}

tellsToday("game.ui.challengeAwaken.ChallengeAwaken", () => {
  if (!awaken()) return undefined;
  const { remainingTimes } = State.ChallengeAwaken;
  // the line that has fallen behind
  const [line] = LINES.toSorted((a, b) => passedOn(a) - passedOn(b));
  const next = stagesOf(line)[passedOn(line)];
  return {
    left: remainingTimes > 0 ? text("challenge.today", remainingTimes) : text("challenge.today_done"),
    isDone: remainingTimes <= 0,
    next: next ? text("exerciseAwaken.fightProgress", text(`exerciseAwaken.line${line}`), next.levelNum) : undefined,
    gives: next && Drop.getGiftDropItem(next.giftid),
  };
});
