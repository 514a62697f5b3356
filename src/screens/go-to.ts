import { DropType, Prop, type SpiritData, Spirits } from "#rules";
import { floatText, Game, type PanelPath, text } from "#runtime";
import { Button } from "#uikit";

/** One of them turns the wheel of pine cones. */
const PINE_CONES = [1038, 1039, 1040];

const GROWTH = "game.ui.spiritsSystem.spiritsDevelop.SpiritDevelopMain";
/** Who can grow at once, by the growth screen's tabs. */
const canGrow: Record<number, (spirit: SpiritData) => boolean> = {
  1: Spirits.satisfyTheConditionLevelup,
  2: Spirits.satisfyTheConditionStar,
  3: Spirits.satisfyTheConditionBreakthrough,
  4: Spirits.satisfyTheConditionUpgraded,
};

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
  if (panel === GROWTH)
    Game.Module.GetModule(GROWTH).data = Spirits.getTeamSpiritArray().find(canGrow[Number(tab)])?.data.tid ?? null;
  Button.gotoPanel(panel, tab);
  return true;
}
