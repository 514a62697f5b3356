import { Console } from "#framework";
import type { EquipPos } from "#protocol";
import { openPanel } from "#runtime";
import { getTeamSpiritArray } from "../spirits/lists";

/** Opens the equipment screen at a slot of a position; without one, of the first spirit's. */
export function openPanelEquip(slot: EquipPos, pos = getTeamSpiritArray()[0]?.pos): void {
  if (!pos) Console.log("change equip error . cannot find defult spirit");
  openPanel("game.ui.equip.EquipPanelUI", { panelType: [slot], data: pos });
}
