import type { PanelValues } from "#framework";
import { Game } from "#runtime";

/** Opens a panel of another feature with what it is to show. */
export function openPanel(name: string, values: Pick<PanelValues, "data" | "panelType"> = {}): void {
  const panel = Game.Module.GetModule(name);
  panel.SetValues(values);
  panel.Load();
}
