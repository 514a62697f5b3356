/*
 * Decides whether a red dot belongs on the equipment of a formation position. Each of the four
 * slots is checked for a better free piece or an affordable next level, and one hit is enough. The
 * ZUI variants ask the same for one spirit or the whole team.
 */
import { CfgHead, type EquipmentInfo, EquipPos } from "#protocol";
import { Game } from "#runtime";
import type { SpiritData } from "../spirits/data";
import { getTeamSpiritArray } from "../spirits/lists";
import { getGold } from "../user/owned";
import { User } from "../user/record";
import { EquipArr, getCurPosEquipbypos, getEquipbypos, getNowearEquip } from "./owned";
import { getEquipposByid, getLastQualityByid, getQualityByid } from "./quality";

const slots = [EquipPos.WEAPON, EquipPos.HEAD, EquipPos.CHEST, EquipPos.BOOT];

const shownQuality = ({ tid, refineLevle }: EquipmentInfo) => getLastQualityByid(tid, refineLevle);

/** Whether the equipment of a position can be made better: by a free piece, or with gold. */
export function AllSpiritsAreDot(pos: number): boolean {
  // spirits outside the formation wear nothing
  if (!pos) return false;
  const all = getEquipbypos(pos);
  const free = getNowearEquip(EquipArr);
  return slots.some((slot) => {
    const [worn] = getCurPosEquipbypos(all, slot);
    const others = getCurPosEquipbypos(free, slot);
    // With the slot empty, a free piece of whatever quality will do.
    if (!worn) return others.length > 0;
    // Compares refined qualities strictly, so an equal piece gives no dot.
    return others.some((piece) => shownQuality(piece) > shownQuality(worn)) || canStrengthen(worn);
  });
}

function canStrengthen(piece: EquipmentInfo): boolean {
  const cost = getStrengthenCost(piece);
  // All three must hold: a known cost, enough gold and a level still below the player's limit.
  return cost !== undefined && getGold() >= cost && piece.enhanceLevel < User().levelData.equipMaxLevel;
}

/** Gold for the next level; nothing is known beyond the last one. */
export function getStrengthenCost({ tid, enhanceLevel }: EquipmentInfo): number | undefined {
  const { ConfigData } = Game;
  const level = ConfigData.getValue(CfgHead.equip_strengthen, enhanceLevel);
  const type = ConfigData.getValue(CfgHead.equip_type_coefficient, getEquipposByid(tid));
  const quality = ConfigData.getValue(CfgHead.equip_quality_coefficient, getQualityByid(tid));
  // An absent row ends the chain with undefined. Otherwise 101 × 1.1 × 1 = 111.1 is rounded down
  // to 111.
  return level && type && quality && Math.floor(level.upCost * type.coefficient * quality.coefficient);
}

export function SingleSpiritsAreDotZUI({ pos }: SpiritData): boolean {
  return AllSpiritsAreDot(pos);
}

export function AllSpiritsAreDotZUI(): boolean {
  return getTeamSpiritArray().some(SingleSpiritsAreDotZUI);
}
