import { DAY, Dates } from "#framework";
import { CfgHead, type ChamptionShipsPlayer, type DseChamptionShipsOpt, MsgHead, type TableRow } from "#protocol";
import { ChampionshipOpt, SEASON_DAYS } from "#protocol/requests/championship";
import { Game, onMessage } from "#runtime";
import { isRobot } from "./robots";

export const season = {
  /** The main screen and the challenge hub offer the championship. */
  isopen: false,
  /** Its start in seconds. */
  startTime: null as string | null,
  /** The day it has come to. */
  get startDay(): number {
    return dayOf(this.startTime);
  },
  /** The player's group as the championship's panel has it, and its grade; the grade that the hub shows. */
  ranklist: [] as readonly ChamptionShipsPlayer[],
  curtGrade: 1,
  tiaoZhanCurtGrade: 1,
  /** The last answer that the championship's panel has drawn. */
  upJinBiaoMsg: null as DseChamptionShipsOpt | null,
};

const dayOf = (starttime: string | null): number =>
  Math.ceil((Math.round(Dates.GetServerTime()) - Number(starttime)) / DAY);

onMessage(MsgHead.DseChamptionShipsOpt, (_id, { type, res, champtionships }) => {
  if (type !== ChampionshipOpt.Refresh) return;
  const starttime = champtionships?.starttime ?? "0";
  season.isopen = res === 0 && dayOf(starttime) <= SEASON_DAYS;
  if (!season.isopen) return;
  season.startTime = starttime;
  season.tiaoZhanCurtGrade = champtionships?.groupinfo?.grade ?? 1;
});

/** A computer opponent's row: their ids are those of their rows. */
export const npcOf = (uid: string): TableRow<"champtionships_npc"> | undefined =>
  isRobot(uid) ? Game.ConfigData.getValue(CfgHead.champtionships_npc, uid) : undefined;

export const nameOf = ({ uid, name }: Pick<ChamptionShipsPlayer, "uid" | "name">): string => npcOf(uid)?.name_l ?? name;

export const gradeRow = (grade: number = season.curtGrade): TableRow<"champtionships_grade"> | undefined =>
  Game.ConfigData.getValue(CfgHead.champtionships_grade, grade);

export const gradePicture = (name: string | undefined) => (name ? `assets/ui/champtionships/${name}.png` : null);
