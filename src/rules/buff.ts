import { classByName } from "#engine";
import { Strings } from "#framework";
import { CfgHead } from "#protocol";
import { Game, text } from "#runtime";
import { buffValueText, percentText } from "./buff-value";
import { getSpiritNameColor } from "./quality-color";
import { getSpiritConfigData } from "./spirits/config";
import { getDseCollectOptByTid } from "./spirits/lists";

/** What a buff does in a fight: kind 0 has a plain value, kind 1 hundredths of a percent. */
export function getBuff(buffId: number, kind: number, value: number, nameIndex = 0): string {
  const name = Game.ConfigData.getValue(CfgHead.fighting_buff_name, buffId)?.[`name_${nameIndex}_l`] ?? "";
  if (kind === 0) return `${name}:+${value}`;
  return kind === 1 ? `${name}:+${percentText(value)}` : "";
}

/** What the codex gives for a spirit that has just been summoned for the first time; else an empty text. */
export function getNewSpiritBuffInfo(spiritId: number, awakened = false): string {
  const isNew = classByName("game.ui.summon.SummonModel")?.Instance.checkCollectInfos(spiritId);
  if (!isNew || getDseCollectOptByTid(spiritId, awakened)) return "";
  return collectBuffText(10 * spiritId + (awakened ? 1 : 0));
}

/** What an entry of the codex gives to everybody. */
export function collectBuffText(entryId: number): string {
  const entry = Game.ConfigData.getValue(CfgHead.spirit_collect_data, entryId);
  const buff = entry && Game.ConfigData.getValue(CfgHead.buff_depict, entry.collectbuff);
  const { data, curQuality } = getSpiritConfigData(Math.floor(entryId / 10));
  if (!buff || !data) return "";
  const name = Strings.getColorHtmlStr(data.Name_l, getSpiritNameColor(curQuality));
  return text("spirit.illustrate", name, buff.depict_l, buffValueText(buff, entry.collectbuffvalue));
}
