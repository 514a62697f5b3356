/*
 * Turns skill ids into records ready for display, with parsed texts and picture paths. A spirit's
 * config gives its three skill ids, each looked up by `getSkillConfigData`. For a spirit that the
 * player owns, the normal skill's description is then written again with the bonus of its reforms.
 */
import type { TextRun } from "#engine";
import { HTMLParser, Strings } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import { Game, text } from "#runtime";
import { percentText } from "./buff-value";
import type { SpiritConfig } from "./spirits/config";
import type { SpiritData } from "./spirits/data";

/**
 * The numbers match `SkillType` in the table and also choose the background picture. The text keys
 * count from 0, so type 1 reads `l0`.
 */
export enum Type {
  NormalSkill = 1,
  ActiveSkill = 2,
  FurySkill = 3,
  PassiveSkill = 4,
}

/** How a skill is shown. One that no table knows has neither data nor texts. */
export interface SkillRecord {
  data?: TableRow<"skill_passive_data">;
  type: Type;
  iconImg: string;
  skillTypeImg: string;
  skillTypeNameStr: string;
  skillName_lStr: TextRun[] | null;
  skillMark_lStr: TextRun[] | null;
}

export function getSkillConfigData(id: number): SkillRecord {
  const skill = Game.ConfigData.getValue(CfgHead.skill_data, id);
  // Active skills are looked for first. An id found only in the passive table has no `SkillType`
  // and so counts as passive.
  const data = skill ?? Game.ConfigData.getValue(CfgHead.skill_passive_data, id);
  // An unknown id is logged, but the caller still gets a record, with an empty icon path.
  if (!data) console.error("config skill_data error: id =", id);
  const type = skill?.SkillType ?? Type.PassiveSkill;
  return {
    data,
    type,
    iconImg: data ? `assets/skill/${data.SkillIcon}.jpg` : "",
    skillTypeImg: `assets/ui/spirits/skill_logobackground_${type}.png`,
    skillTypeNameStr: text(`skillTypeNameStr.l${type - 1}`),
    skillName_lStr: HTMLParser.parse(data?.SkillName_l ?? ""),
    skillMark_lStr: markText(data, ""),
  };
}

function markText(skill: TableRow<"skill_passive_data"> | undefined, reformBonus: string): TextRun[] | null {
  return HTMLParser.parse(Strings.Format(skill?.SkillMark_l, reformBonus));
}

/** The normal, the fury and the passive skill. */
export function getSkillConfigDataArrayBySpiritData({ data }: SpiritConfig): SkillRecord[] {
  // `getSpiritSkillDataArray` relies on this order and takes the first entry as the normal skill.
  return data ? [data.NormalSkill, data.FurySkill, data.PassiveSkill].map(getSkillConfigData) : [];
}

/** The same as the spirit has them now: reforms strengthen its normal skill. */
export function getSpiritSkillDataArray({ data, config }: SpiritData): SkillRecord[] {
  const skills = getSkillConfigDataArrayBySpiritData(config);
  const reform = Game.ConfigData.getValue(CfgHead.spirits_reform_skill, data.tid);
  // Reforms count from 1 and the array from 0, so the second reform reads entry 1. With no reform
  // the index is -1, which gives undefined and leaves the text as it was.
  const bonus = reform?.EnemyDamage[data.reformed - 1];
  const [normal] = skills;
  // The records were newly built by this call, so the change reaches no other caller.
  if (normal && bonus) normal.skillMark_lStr = markText(normal.data, `+${percentText(bonus)}`);
  return skills;
}

/**
 * At breakthrough 2 the skill still sleeps, unless `upgraded` is above 0.
 */
const AWAKE_FROM = 3;

/** The passive skill sleeps until the third breakthrough. */
export const isPassiveAwake = ({ data }: SpiritData) => data.upgraded > 0 || data.breakthrough >= AWAKE_FROM;

export { getSpiritSkillDataArray as getSpiritCurSkillDataArray };
