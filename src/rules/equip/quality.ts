import { CfgHead, type EquipPos } from "#protocol";
import { Game } from "#runtime";

const rowOf = (tid: number) => Game.ConfigData.getValue(CfgHead.equipment, tid);

/** The quality that it is made with. */
export function getQualityByid(tid: number): number {
  return rowOf(tid)?.Quality ?? 0;
}

export function getEquipposByid(tid: number): EquipPos {
  return (rowOf(tid)?.Type ?? 0) as EquipPos;
}

/** The quality that is shown: every three refinements lift it, up to orange. */
export function getQualityBrefineLevle(refineLevel: number, quality: number): number {
  return quality && Math.max(quality, Math.min(5, 1 + Math.floor(refineLevel / 3)));
}

export function getLastQualityByid(tid: number, refineLevel: number): number {
  return getQualityBrefineLevle(refineLevel, getQualityByid(tid));
}
