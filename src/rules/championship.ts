import { State } from "#framework";
import { CfgHead, type ChamptionShipsPlayer, type TableRow } from "#protocol";
import { Game } from "#runtime";

/** Computer opponents have shorter ids, those of their rows in the tables. */
const LONGEST_NPC_ID = 8;

/** A computer opponent's row. */
export const npcOf = (uid: string): TableRow<"champtionships_npc"> | undefined =>
  uid.length > LONGEST_NPC_ID ? undefined : Game.ConfigData.getValue(CfgHead.champtionships_npc, uid);

export const nameOf = ({ uid, name }: Pick<ChamptionShipsPlayer, "uid" | "name">): string => npcOf(uid)?.name_l ?? name;

export const gradeRow = (grade: number = State.JinBiaoSai.curtGrade): TableRow<"champtionships_grade"> | undefined =>
  Game.ConfigData.getValue(CfgHead.champtionships_grade, grade);

export const gradePicture = (name: string | undefined) => (name ? `assets/ui/champtionships/${name}.png` : null);
