import { DropType, Prop } from "#rules";
import { floatText, type PanelPath, text } from "#runtime";
import { Button } from "#uikit";

/** One of them turns the wheel of pine cones. */
const PINE_CONES = [1038, 1039, 1040];

/** The way from a task to where it can be done. */
export function goTo(way: PanelPath | undefined): boolean {
  const [panel, tab] = way ?? [];
  if (!panel) {
    floatText(text("task.nojump"));
    return false;
  }
  if (
    panel === "game.ui.songGuo.SongGuoPanel" &&
    !PINE_CONES.some((id) => Prop.getCacheItem(DropType.Item, id).count)
  ) {
    floatText(text("task.songguo"));
    return false;
  }
  Button.gotoPanel(panel, tab);
  return true;
}
