import { classNameOf } from "#engine";
import { type BaseControl, Dates } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { ActivityRegistry } from "#rules";
import { floatText, Game, text } from "#runtime";

const LOOK_MS = 1000;

/** The days of some events travel as windows of their own. */
const windows = () => Game.GameData.getValue(MsgHead.DsePushTblOpt)?.datalist ?? [];

/** When the event of a group ends. */
function endOf(group: number): number {
  const window = windows().find(({ id }) => ActivityRegistry.getGroupId(id) === group);
  return Number(ActivityRegistry.getActOpenTimeItem(group)?.endtime ?? window?.endTime ?? 0);
}

/** Whether the event of a group is over; then its panel closes with a word. What costs something asks before it is sent. */
export function closedWithEvent(panel: BaseControl, group: number): boolean {
  if (endOf(group) > Dates.GetServerTime()) return false;
  panel.Release();
  floatText(text("activity.activityEnd"));
  return true;
}

/** The event whose entry in the hub opens this panel with this tab. */
function eventBehind(panel: BaseControl): number | undefined {
  const leadsHere = (id: number) => {
    const [name, tab] = Game.ConfigData.getValue(CfgHead.funcswitch_client, id)?.PanelID ?? [];
    return name === classNameOf(panel) && (Number(tab) || 0) === panel.wantedTab;
  };
  return [...Object.values(ActivityRegistry.actOpenList), ...windows()]
    .filter(({ id }) => leadsHere(id))
    .map(({ id }) => ActivityRegistry.getGroupId(id))
    .sort((a, b) => endOf(b) - endOf(a))[0];
}

/**
 * An event may end while its panel is open. What is just being shown there is shown to its end. Without a group it is the
 * event that leads to the panel: the numbers of some are the server's own.
 */
export function endWithEvent(panel: BaseControl, group = eventBehind(panel), isBusy = () => false): void {
  if (group !== undefined) panel.every(LOOK_MS, () => isBusy() || closedWithEvent(panel, group));
}
