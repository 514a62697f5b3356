import { CfgHead, type EquipmentInfo, EquipPos } from "#protocol";
import { Game } from "#runtime";
import { getGold } from "../player/owned";
import { User } from "../player/record";
import type { SpiritData } from "../spirits/data";
import { getTeamSpiritArray } from "../spirits/lists";
import { EquipArr, getCurPosEquipbypos, getEquipbypos, getNowearEquip } from "./owned";
import { getEquipposByid, getLastQualityByid, getQualityByid } from "./quality";
import { enhancementCost } from "./sums";

const slots = [EquipPos.WEAPON, EquipPos.HEAD, EquipPos.CHEST, EquipPos.BOOT];

const shownQuality = ({ tid, refineLevle }: EquipmentInfo) => getLastQualityByid(tid, refineLevle);

/** What can be done for a slot at once: put on a better piece, or strengthen the one that is worn. */
export interface SlotReasons {
  wear: boolean;
  strengthen: boolean;
}

/** For each slot of a position, in their order. Spirits outside the formation wear nothing. */
export function getSlotReasons(pos: number): SlotReasons[] {
  const all = pos ? getEquipbypos(pos) : [];
  const free = pos ? getNowearEquip(EquipArr) : [];
  return slots.map((slot) => {
    const [worn] = getCurPosEquipbypos(all, slot);
    const others = getCurPosEquipbypos(free, slot);
    if (!worn) return { wear: others.length > 0, strengthen: false };
    return {
      wear: others.some((piece) => shownQuality(piece) > shownQuality(worn)),
      strengthen: canStrengthen(worn),
    };
  });
}

/** Whether the equipment of a position can be made better. */
export function AllSpiritsAreDot(pos: number): boolean {
  return getSlotReasons(pos).some(({ wear, strengthen }) => wear || strengthen);
}

function canStrengthen(piece: EquipmentInfo): boolean {
  const cost = getStrengthenCost(piece);
  return cost !== undefined && getGold() >= cost && piece.enhanceLevel < User().levelData.equipMaxLevel;
}

/** Gold for the next level; nothing is known beyond the last one. */
export function getStrengthenCost({ tid, enhanceLevel }: EquipmentInfo): number | undefined {
  const { ConfigData } = Game;
  const level = ConfigData.getValue(CfgHead.equip_strengthen, enhanceLevel);
  const type = ConfigData.getValue(CfgHead.equip_type_coefficient, getEquipposByid(tid));
  const quality = ConfigData.getValue(CfgHead.equip_quality_coefficient, getQualityByid(tid));
  return level && type && quality && enhancementCost(level.upCost, type.coefficient, quality.coefficient);
}

/** Gold for so many levels, each rounded on its own; those beyond the last one cost nothing. */
export function getStrengthenCosts(piece: EquipmentInfo, levels: number): number {
  let gold = 0;
  for (let i = 0; i < levels; i++) {
    gold += getStrengthenCost({ ...piece, enhanceLevel: piece.enhanceLevel + i }) ?? 0;
  }
  return gold;
}

export function SingleSpiritsAreDotZUI({ pos }: SpiritData): boolean {
  return AllSpiritsAreDot(pos);
}

export function AllSpiritsAreDotZUI(): boolean {
  return getTeamSpiritArray().some(SingleSpiritsAreDotZUI);
}
