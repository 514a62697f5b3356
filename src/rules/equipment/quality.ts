/*
 * Looks up slot and quality in the config row of a tid; without a row both are 0, which
 * refinedQuality passes on unlifted.
 */
import { CfgHead, type EquipPos } from "#protocol";
import { Game } from "#runtime";
import { refinedQuality } from "./sums";

const rowOf = (tid: number) => Game.ConfigData.getValue(CfgHead.equipment, tid);

/** The quality that it is made with. */
export function getQualityByid(tid: number): number {
  return rowOf(tid)?.Quality ?? 0;
}

export function getEquipposByid(tid: number): EquipPos {
  return (rowOf(tid)?.Type ?? 0) as EquipPos;
}

export { refinedQuality as getQualityBrefineLevle } from "./sums";

/**
 * Refine level 9 shows quality 2 as 4, since 1 + 9 / 3 = 4.
 */
export function getLastQualityByid(tid: number, refineLevel: number): number {
  return refinedQuality(refineLevel, getQualityByid(tid));
}
