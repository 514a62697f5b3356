import { Controller, PanelEvent } from "#framework";
import { openPanel, type PanelName } from "#runtime";
import { LoadingScene } from "#uikit";
import { showsScreen } from "../page";

/**
 * While developing, an address leads straight into a panel: `/?as=oldanna&open=game.ui.user.UserMain&tab=1`. Every reload
 * then ends where the work is. Gives the name to log in with.
 */
export function goStraightOn(): string | null {
  const query = new URLSearchParams(globalThis.location?.search);
  const panel = query.get("open");
  const tab = query.get("tab");
  const open = (name: PanelName) =>
    openPanel(name, tab === null ? {} : { panelType: [Number(tab)] }, (opened) =>
      opened.once(PanelEvent.Open, () => showsScreen(name)),
    );
  if (panel) Controller.once(LoadingScene.OpenDoorEvent, () => open(panel as PanelName));
  return query.get("as");
}
