import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { getSpiritNameColor } from "../quality-color";
import { getSingleSoldierByPosInfo, getSpiritDataByTid } from "../spirits/data";

/** The name of the spirit at a position, in the colour of its quality; nothing without one. */
export function getWearer(pos: number): { text: string; color: number } | undefined {
  const tid = pos ? getSingleSoldierByPosInfo(pos)?.tid : undefined;
  if (!tid) return undefined;
  const name = Game.ConfigData.getValue(CfgHead.spirits_data, tid)?.Name_l ?? "";
  return { text: name, color: getSpiritNameColor(getSpiritDataByTid(tid)?.config.curQuality ?? 0) };
}
