import { type ClassMap, classByName } from "#engine";
import { Controller, ModuleManager, PanelEvent, Scenes } from "#framework";
import type { PanelName, PlaceName } from "../generated/classes";
import { text } from "./language";
import { floatText } from "./notices";

export type { PanelName, PanelPath, PlaceName } from "../generated/classes";

// what fails to open has closed itself
for (const failed of [PanelEvent.Failed, Scenes.SceneFailedEvent])
  Controller.Add(failed, () => floatText(text("common.cantOpen")));

/** The type that a panel declares for its `data`; none where it declares nothing. */
type DataOf<P> = P extends { data: infer D } ? (unknown extends D ? undefined : D | null) : undefined;

/** The tabs that a panel has, if it declares them as the type of its `wantedTab`. */
export type TabOf<N extends PlaceName> = ClassMap[N] extends { wantedTab: infer T } ? T : number;

/** What a panel is opened with. */
export interface Opening<N extends PanelName> {
  panelType?: readonly [tab?: TabOf<N>, ...more: unknown[]] | null;
  data?: DataOf<ClassMap[N]>;
}

/** Opens a panel by name with what it is to show; `prepare` may set more. What isn't there yet says so. */
export function openPanel<N extends PanelName>(
  name: N,
  values: Opening<N> = {},
  prepare?: (panel: ClassMap[N]) => void,
): void {
  if (!classByName(name)) {
    if (import.meta.env.DEV) console.info(`${name} isn't there yet`);
    floatText(text("common.comingSoon"));
    return;
  }
  const panel = ModuleManager.Ins.GetModule(name as string);
  panel.SetValues(values);
  prepare?.(panel);
  panel.Load();
}
