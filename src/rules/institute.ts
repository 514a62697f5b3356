import { classByName } from "#engine";
import { Console, Dates, later, Strings } from "#framework";
import { CfgHead, type DseInstituteOpt, MsgHead, type TableRow } from "#protocol";
import { GuildHelp } from "#protocol/requests/guild";
import { InstituteOpt } from "#protocol/requests/institute";
import { floatError, floatText, Game, onMessage, send, text } from "#runtime";
import { buffValueText, percentText } from "./buff-value";
import { getDropItem } from "./drop";
import { DropType } from "./drop-type";
import { rowsBy } from "./lookup";
import { User } from "./player/record";

// The institute researches bonuses, one at a time and level by level.

/** The `type` of requests. */
export { InstituteOpt };

/** On the bus: the running research is done. The body is its id. */
export const RESEARCH_COMPLETE = "RESEARCH_COMPLETE";

export interface StudyConfig {
  data: TableRow<"study_data">;
  icon: string;
}

export interface StudyData {
  id: number;
  config: StudyConfig;
  level: number;
}

export interface RunningStudy extends StudyData {
  /** Server seconds. */
  finishtime: number;
  /** With less time left than this it can be finished for nothing. */
  freesec: number;
  sendhelp: boolean;
}

/** 1 can be researched, 2 being researched, 3 locked, 4 at its highest level. */
export type StudyStatus = 1 | 2 | 3 | 4;

/** The last reply that was no refusal. */
export let dseInstituteOpt: DseInstituteOpt | undefined;
let levels = new Map<number, number>();

export function getStudyConfigData(id: number): StudyConfig | undefined {
  const data = Game.ConfigData.getValue(CfgHead.study_data, id);
  if (!data) {
    Console.error(`Connot find configuration from study_data !!! (id = ${id} )`);
    return undefined;
  }
  return { data, icon: `assets/icon/study/${data.Icon}.png` };
}

export function getStudyData(id: number): StudyData | undefined {
  const config = getStudyConfigData(id);
  return config && { id, config, level: getLevel(id) };
}

const getLevel = (id: number) => levels.get(id) ?? 0;

/** All research of a branch: 1 development, 2 economy, 3 hunting. */
export function getSudyDataArray(branch: number): StudyData[] {
  return rowsBy(CfgHead.study_data, "Type", branch)
    .map(({ id }) => getStudyData(id))
    .filter((study) => !!study);
}

/** What is being researched. */
export function getCurStudyData(): RunningStudy | undefined {
  const institute = dseInstituteOpt?.institute;
  const study = institute && institute.instituteid > 0 ? getStudyData(institute.instituteid) : undefined;
  if (!institute || !study) return undefined;
  const { finishtime, freesec, sendhelp } = institute;
  return { ...study, finishtime: Number.parseInt(finishtime, 10) || 0, freesec, sendhelp };
}

export function getStudyStatus(study: StudyData): StudyStatus {
  if (!isLevelup(study)) return 3;
  if (study.level >= study.config.data.Level) return 4;
  const running = dseInstituteOpt?.institute;
  return running?.instituteid === study.id && Number(running.finishtime) > Dates.GetServerTime() ? 2 : 1;
}

/** What the next level asks for is there. */
export function isLevelup({ config: { data }, level }: StudyData): boolean {
  return mayStudy(data, (slot) => (slot === 0 ? data.PreStudyLevel1 : data.PreStudyLevel2)?.[level]);
}

/** The first level may be researched. */
export function getActive({ config: { data } }: StudyData): boolean {
  return mayStudy(data, (slot) => [data.PreStudyLevel1, data.PreStudyLevel2, data.PreStudyLevel3][slot]?.[0]);
}

/** The player's level only counts for research that needs other research. */
function mayStudy(
  { PreStudy, ReqLevel }: TableRow<"study_data">,
  levelNeeded: (slot: number) => number | undefined,
): boolean {
  return PreStudy.every((id, slot) => {
    return id === -1 || (getLevel(id) >= (levelNeeded(slot) ?? 0) && User().info.level >= ReqLevel);
  });
}

/** What the research gives at a level. */
export function getStudyDevelopBuffStr(id: number, level: number): string | undefined {
  const data = findStudy(id);
  return data && bonusText(data, level, bonusValues(data)[level]);
}

/** What the next level adds. Percentages and numbers are told as the next level has them, the others as a difference. */
export function getStudyDevelopBuffAddedStr(id: number, level: number): string | undefined {
  const data = findStudy(id);
  if (!data) return undefined;
  const values = bonusValues(data);
  const isDifference = data.Type === 1 || data.BonusType === 3;
  return bonusText(data, level, values[level + 1] - (isDifference ? values[level] : 0));
}

function findStudy(id: number): TableRow<"study_data"> | undefined {
  const data = Game.ConfigData.getValue(CfgHead.study_data, id);
  if (!data) Console.error("CfgHead.study_data is null");
  return data;
}

const bonusValues = (data: TableRow<"study_data">) => (data.Type === 1 ? data.DevelopBuffValue : data.AdditionNumber);

function bonusText(data: TableRow<"study_data">, level: number, value: number): string | undefined {
  // there is no such level
  if (!Number.isFinite(value)) return undefined;
  if (data.Type === 1) {
    const buff = Game.ConfigData.getValue(CfgHead.buff_depict, data.DevelopBuffType);
    return buff && `${buff.depictAll_l}+${buffValueText(buff, value)}`;
  }
  if (data.BonusType === 1) return Strings.Format(data.Remarks_l, percentText(value));
  if (data.BonusType === 2) return Strings.Format(data.Remarks_l, value);
  const type = data.BonusType === 3 ? data.AdditionItem[level] : undefined;
  if (type !== DropType.Item && type !== DropType.Currency) return undefined;
  const { name, count } = getDropItem(type, data.AdditionType[level], value);
  return Strings.Format(data.Remarks_l, `${name}x${count}`);
}

const ask = () => send(MsgHead.DceInstituteOpt, { type: InstituteOpt.InstituteOptData });
onMessage(MsgHead.DseMainScreenReady, ask);
// whoever helps shortens it
onMessage(MsgHead.DseGuildHelpNotify, ask);

const SECOND = 1000;
/** The server's clock may be a little behind. */
const PATIENCE = 5;
let stopWaiting = () => {};

/** Nobody tells when a research is done. */
function awaitEnd(): void {
  stopWaiting();
  const running = getCurStudyData();
  if (!running) return;
  stopWaiting = later(Math.max(PATIENCE, running.finishtime - Dates.GetServerTime() + 1) * SECOND, ask);
}

onMessage(MsgHead.DseInstituteOpt, (_id, reply) => {
  if (reply.res !== 0) {
    floatError(reply.res, MsgHead.DseInstituteOpt);
    return;
  }
  const running = dseInstituteOpt?.institute?.instituteid ?? 0;
  dseInstituteOpt = reply;
  const items = reply.institute?.allinstitute.flatMap(({ institutelist }) => institutelist) ?? [];
  levels = new Map(items.map(({ id, level }) => [id, level]));
  if (running > 0 && running !== reply.institute?.instituteid) finished(running);
  else if (reply.type === InstituteOpt.InstituteOptUpgrade) floatText(text("study.studyStart"));
  awaitEnd();
  classByName("game.ui.study.StudyManager")?.refreshStudyMain();
});

function finished(id: number): void {
  const study = Game.ConfigData.getValue(CfgHead.study_data, id);
  if (!study) return;
  send(MsgHead.DceGuildHelp, { type: GuildHelp.List });
  floatText(text("study.studySuccess", study.Name_l));
  Game.Controll.SendName(RESEARCH_COMPLETE, id);
}
