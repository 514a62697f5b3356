import { classByName } from "#engine";
import { type BaseControl, ModuleManager, type PanelValues } from "#framework";
import { floatText } from "./notices";

/**
 * Opens a panel by name with what it is to show; `prepare` may set more. While the game is being written, a way into a
 * feature that isn't there yet tells its name.
 */
export function openPanel<P extends BaseControl>(
  name: string,
  values: Pick<PanelValues, "data" | "panelType"> = {},
  prepare?: (panel: P) => void,
): void {
  if (!classByName(name)) {
    if (import.meta.env.DEV) floatText(name);
    return;
  }
  const panel: P = ModuleManager.Ins.GetModule(name);
  panel.SetValues(values);
  prepare?.(panel);
  panel.Load();
}
