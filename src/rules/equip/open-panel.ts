import { Console, UIValueType } from "#framework";
import type { EquipPos } from "#protocol";
import { Game } from "#runtime";
import { getTeamSpiritArray } from "../spirits/lists";

/** Opens the equipment screen at a slot of a position; without one, of the first spirit's. */
export function openPanelEquip(slot: EquipPos, pos = getTeamSpiritArray()[0]?.pos): void {
  if (!pos) Console.log("change equip error . cannot find defult spirit");
  const panel = Game.Module.GetModule("game.ui.equip.EquipPanelUI");
  panel.SetValue(UIValueType.panelType, [slot]);
  panel.SetValue(UIValueType.data, pos);
  panel.Load();
}
