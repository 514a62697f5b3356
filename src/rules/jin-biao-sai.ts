/*
 * Turns a championship reply of type 2 into the state that tells whether the season is open and,
 * if so, its start, day and grade.
 */
import { Dates, State } from "#framework";
import { MsgHead } from "#protocol";
import { onMessage } from "#runtime";

const SEASON_DAYS = 25;

/** The championship, as the main screen and the challenge hub offer it. */
onMessage(MsgHead.DseChamptionShipsOpt, (_id, { type, res, champtionships }) => {
  if (type !== 2) return;
  const { JinBiaoSai } = State;
  const starttime = champtionships?.starttime ?? "0";
  // A started day counts in full: 86400 seconds after the start is day 1, 86401 is day 2.
  const day = Math.ceil((Math.round(Dates.GetServerTime()) - Number(starttime)) / 86400);
  JinBiaoSai.isopen = res === 0 && day <= SEASON_DAYS;
  JinBiaoSai.isOpenJinbiaoSai = JinBiaoSai.isopen;
  if (!JinBiaoSai.isopen) return;
  JinBiaoSai.startTime = starttime;
  JinBiaoSai.startDay = day;
  JinBiaoSai.tiaoZhanCurtGrade = champtionships?.groupinfo?.grade ?? 1;
});
