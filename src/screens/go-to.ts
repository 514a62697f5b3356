import { DropType, Equip, Prop, type SpiritData, Spirits } from "#rules";
import { floatText, Game, type PanelPath, text } from "#runtime";
import { Button } from "#uikit";

/** One of them turns the wheel of pine cones. */
const PINE_CONES = [1038, 1039, 1040];

const GROWTH = "game.ui.spiritsSystem.spiritsDevelop.SpiritDevelopMain";
const TEAM = "game.ui.spiritsSystem.SpiritsMain";
const GEAR = 12;

/** By the growth screen's tabs: how far a spirit has come there, and whether it can go on at once. */
const growth: Record<number, [reached: (spirit: SpiritData) => number, canGrow: (spirit: SpiritData) => boolean]> = {
  1: [({ data }) => 100 * data.reformed + data.level, Spirits.satisfyTheConditionLevelup],
  2: [({ data }) => data.star, Spirits.satisfyTheConditionStar],
  3: [({ data }) => 10 * data.upgraded + data.breakthrough, Spirits.satisfyTheConditionBreakthrough],
  4: [({ data }) => 10 * data.upgraded + data.breakthrough, Spirits.satisfyTheConditionUpgraded],
};

/** Whoever lacks least until the goal, and without one whoever has come least far; first those who can go on at once. */
function nextToGrow(tab: number, goal: number): SpiritData | undefined {
  const [reached, canGrow] = growth[tab] ?? growth[1];
  const way = (spirit: SpiritData) => Math.abs(goal - reached(spirit));
  return Spirits.getTeamSpiritArray()
    .filter((spirit) => !goal || reached(spirit) < goal)
    .sort((a, b) => Number(canGrow(b)) - Number(canGrow(a)) || way(a) - way(b))[0];
}

/** The place of whoever has most to put on, then to strengthen; 0 if there is nothing to do. */
function nextToDress(onlyStrengthens: boolean): number {
  const worth = onlyStrengthens ? 0 : 10;
  const gains = Spirits.getTeamSpiritArray().map(({ pos }) => {
    const slots = Equip.getSlotReasons(pos);
    return {
      pos,
      gain: slots.reduce((sum, { wear, strengthen }) => sum + Number(wear) * worth + Number(strengthen), 0),
    };
  });
  const [first] = gains.sort((a, b) => b.gain - a.gain);
  return first?.gain ? first.pos : 0;
}

/** Whether somebody in the line-up wears nothing, though something lies in the bag. */
export const isSomebodyBare = (): boolean =>
  Spirits.getTeamSpiritArray().some(
    ({ pos }) => !Equip.getEquipbypos(pos).length && Equip.getSlotReasons(pos).some(({ wear }) => wear),
  );

/** The panel as it will open: one that has never been open isn't known by its name yet. */
function panelToBe<N extends typeof GROWTH | typeof TEAM>(name: N) {
  const panel = Game.Module.GetModule(name);
  Game.Module.RegisterModule(panel);
  return panel;
}

/** Growth and gear will open with a spirit for whom there is something to do. */
export function chooseSpirit([panel, tab, goal]: PanelPath): void {
  if (panel === GROWTH) panelToBe(GROWTH).data = nextToGrow(Number(tab), Number(goal ?? 0))?.data.tid ?? null;
  else if (panel === TEAM && Number(tab) === GEAR) panelToBe(TEAM).index = nextToDress(!!goal) - 1;
}

/** The way from a task to where it can be done. */
export function goTo(way: PanelPath | undefined): boolean {
  if (!way?.[0]) {
    floatText(text("task.nojump"));
    return false;
  }
  const [panel, tab] = way;
  if (
    panel === "game.ui.songGuo.SongGuoPanel" &&
    !PINE_CONES.some((id) => Prop.getCacheItem(DropType.Item, id).count)
  ) {
    floatText(text("task.songguo"));
    return false;
  }
  chooseSpirit(way);
  Button.gotoPanel(panel, tab);
  return true;
}
