/*
 * Turns config rows into ready display strings for two views: what a breakthrough brings, and what
 * the bond with a partner gives. The first picks one `break_buff` row by spirit and track key,
 * then follows its ids and flags into the buff, skill and model tables. The second reads the bond
 * lists of the spirit itself. Both leave the number format to `buffValueText`, so percent and
 * plain values look alike in either view.
 */
import { Strings } from "#framework";
import { CfgHead } from "#protocol";
import { Game, text } from "#runtime";
import { buffValueText } from "../buff-value";
import { rowsBy } from "../lookup";
import { getSpiritNameColor } from "../quality-color";
import { getSkillConfigData } from "../skill";
import { getSpiritDataByTid, type SpiritData } from "../spirits/data";
import { getSpiritDataBySource, SpiritSource } from "./preview";
import { trackKey } from "./tracks";

const BONUS_COLOR = 0xf85e9f;

/** What a breakthrough brings beside its growth. */
export interface BreakBonus {
  buffData?: {
    value: number;
    depict_l: string;
    valueStr: string;
    pic: string;
    /** For the whole team. */
    isAll: boolean;
  };
  /** The passive skill that awakes. */
  passiveData?: { depict_l: string };
  /** The awakened look. */
  skinData?: { depict_l: string };
}

/** The name of a bonus and its value. */
export function getCommonBuffDepict(buffId: number, value: number): [depict: string, value: string] {
  const buff = Game.ConfigData.getValue(CfgHead.buff_depict, buffId);
  return [buff?.depict_l ?? "", buffValueText(buff, value)];
}

export function getBuffDepictArray(tid: number, breakthrough: number, upgraded: number): BreakBonus {
  const { ConfigData } = Game;
  const key = trackKey(upgraded, breakthrough);
  // Several rows can share a key, and the last one wins: with two rows for 1001 whose values are 1
  // and 150, the 150 is shown.
  const row = rowsBy(CfgHead.break_buff, "SpiritsID", tid).findLast(({ SpiritsCoe }) => SpiritsCoe === key);
  if (!row) return {};

  const bonus: BreakBonus = {};
  // A row may carry only a skin or a passive; its buff id then finds nothing and `buffData` stays
  // absent.
  const buff = ConfigData.getValue(CfgHead.buff_depict, row.BuffID);
  if (buff) {
    bonus.buffData = {
      value: row.BuffValue,
      depict_l: buff.depict_l,
      valueStr: `+${buffValueText(buff, row.BuffValue)}`,
      pic: `assets/ui/spirits_develop/${buff.Pic}.png`,
      isAll: row.ToAll > 0,
    };
  }
  const spirit = ConfigData.getValue(CfgHead.spirits_data, tid);
  // The row holds just a flag; which skill awakes comes from the spirit's own row.
  const passive = row.IsPassive && spirit ? getSkillConfigData(spirit.PassiveSkill).data : undefined;
  if (passive) bonus.passiveData = { depict_l: passive.SkillName_l };
  const skin = row.IsSkin && spirit ? ConfigData.getValue(CfgHead.spirits_model, spirit.AwakSpiritsModelId) : undefined;
  if (skin) bonus.skinData = { depict_l: skin.SpiritsModelName_1 };
  return bonus;
}

const newcomer = (tid: number) => getSpiritDataBySource(tid, SpiritSource.Newcomer);

function colouredName(spirit: SpiritData | undefined): string {
  if (!spirit?.config.data) return "";
  return Strings.getColorHtmlStr(spirit.config.data.Name_l, getSpiritNameColor(spirit.config.curQuality));
}

/** What the bond of a spirit with a partner gives. */
export function getSpiritFateActiveStr(tid: number, partnerId: number): string {
  const owner = getSpiritDataByTid(tid) ?? newcomer(tid);
  const { FateID = [], FateBuff = [], FateValue = [] } = owner?.config.data ?? {};
  // The three lists run parallel. A partner listed twice, as in [8, 9, 8], takes the later place
  // 2; one not listed gives -1, which is raised to 0.
  const place = Math.max(0, FateID.lastIndexOf(partnerId));
  const bonus = getCommonBuffDepict(FateBuff[place], FateValue[place]).join("+");
  const name = colouredName(owner);
  return text(
    "common.fateTip",
    name,
    colouredName(newcomer(partnerId)),
    name,
    Strings.getColorHtmlStr(bonus, BONUS_COLOR),
  );
}
