import { State } from "#framework";
import { CfgHead, type ChamptionShipsPlayer, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { isRobot } from "./robots";

/** A computer opponent's row: their ids are those of their rows. */
export const npcOf = (uid: string): TableRow<"champtionships_npc"> | undefined =>
  isRobot(uid) ? Game.ConfigData.getValue(CfgHead.champtionships_npc, uid) : undefined;

export const nameOf = ({ uid, name }: Pick<ChamptionShipsPlayer, "uid" | "name">): string => npcOf(uid)?.name_l ?? name;

export const gradeRow = (grade: number = State.JinBiaoSai.curtGrade): TableRow<"champtionships_grade"> | undefined =>
  Game.ConfigData.getValue(CfgHead.champtionships_grade, grade);

export const gradePicture = (name: string | undefined) => (name ? `assets/ui/champtionships/${name}.png` : null);
