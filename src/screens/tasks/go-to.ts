import { floatText, type PanelPath, text } from "#runtime";
import { Button } from "#uikit";

/** The way from a task to where it can be done. */
export function goTo(way: PanelPath | undefined): boolean {
  const [panel, tab] = way ?? [];
  if (!panel) {
    floatText(text("task.nojump"));
    return false;
  }
  Button.gotoPanel(panel, tab);
  return true;
}
