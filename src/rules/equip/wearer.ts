import type { TextRun } from "#engine";
import { getSpiritNameColor } from "../quality-color";
import { getSpiritConfigData } from "../spirits/config";
import { getSingleSoldierByPosInfo, getSpiritDataByTid } from "../spirits/data";

/** The name of the spirit at a position, in the colour of its quality; nothing without one. */
export function getWearer(pos: number): (TextRun & { color: number }) | undefined {
  const tid = pos ? getSingleSoldierByPosInfo(pos)?.tid : undefined;
  if (!tid) return undefined;
  const config = getSpiritDataByTid(tid)?.config ?? getSpiritConfigData(tid);
  return { text: config.data?.Name_l ?? "", color: getSpiritNameColor(config.curQuality) };
}
