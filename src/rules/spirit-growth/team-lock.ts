import { CfgHead } from "#protocol";
import { Option } from "#protocol/requests/options";
import { Game, text } from "#runtime";

const SLOTS = 7;

/** A slot of the line-up, and the player level that opens it. */
export interface TeamSlotLock {
  des: string;
  num: number;
  isActive: boolean;
  openLevelStr: string;
}

const optionOf = (slot: number) => Game.ConfigData.getValue(CfgHead.global_options, Option.FirstPlaceLevel + slot);

export function getTeamLockArray(playerLevel: number): TeamSlotLock[] {
  return Array.from({ length: SLOTS }, (_, slot) => {
    const { Des_l = "", Num = 0 } = optionOf(slot) ?? {};
    const openLevelStr = text("spirit.lineupItemActive", Num);
    return { des: Des_l, num: Num, isActive: getTeamLockByPos(playerLevel, slot), openLevelStr };
  });
}

/** Whether the slot, 0 to 6, is open. */
export function getTeamLockByPos(playerLevel: number, slot: number): boolean {
  const option = optionOf(slot);
  return !!option && option.Num <= playerLevel;
}
