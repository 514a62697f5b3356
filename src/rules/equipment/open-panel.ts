import { Console } from "#framework";
import type { EquipPos } from "#protocol";
import { openPanel } from "#runtime";
import { getTeamSpiritArray } from "../spirits/lists";

/** The position of the first spirit in the line-up. */
export function getFirstPosition(): number {
  const pos = getTeamSpiritArray()[0]?.pos ?? 0;
  if (!pos) Console.log("change equip error . cannot find defult spirit");
  return pos;
}

/** Opens the equipment screen at a slot of a position; without one, of the first spirit's. */
export function openPanelEquip(slot: EquipPos, pos = getFirstPosition()): void {
  openPanel("game.ui.equip.EquipPanelUI", { panelType: [slot], data: pos });
}
