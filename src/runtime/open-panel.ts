import { type ClassMap, classByName } from "#engine";
import { ModuleManager, type PanelValues } from "#framework";
import type { PanelName } from "../generated/classes";
import { floatText } from "./notices";

export type { PanelName, PanelPath } from "../generated/classes";

// biome-ignore lint/suspicious/noExplicitAny: a panel that is still to come
type PanelOf<N extends PanelName> = N extends keyof ClassMap ? ClassMap[N] : any;

/**
 * Opens a panel by name with what it is to show; `prepare` may set more. While the game is being written, a way into a
 * feature that isn't there yet tells its name.
 */
export function openPanel<N extends PanelName>(
  name: N,
  values: Pick<PanelValues, "data" | "panelType"> = {},
  prepare?: (panel: PanelOf<N>) => void,
): void {
  if (!classByName(name)) {
    if (import.meta.env.DEV) floatText(name);
    return;
  }
  const panel = ModuleManager.Ins.GetModule(name as string);
  panel.SetValues(values);
  prepare?.(panel);
  panel.Load();
}
