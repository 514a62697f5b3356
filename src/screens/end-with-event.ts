import { type BaseControl, Dates } from "#framework";
import { MsgHead } from "#protocol";
import { ActivityRegistry } from "#rules";
import { floatText, Game, text } from "#runtime";

const LOOK_MS = 1000;

/** When the event of a group ends. The days of some travel as a window of their own. */
function endOf(group: number): number {
  const windows = Game.GameData.getValue(MsgHead.DsePushTblOpt)?.datalist ?? [];
  const window = windows.find(({ id }) => ActivityRegistry.getGroupId(id) === group);
  return Number(ActivityRegistry.getActOpenTimeItem(group)?.endtime ?? window?.endTime ?? 0);
}

/** Whether the event of a group is over; then its panel closes with a word. What costs something asks before it is sent. */
export function closedWithEvent(panel: BaseControl, group: number): boolean {
  if (endOf(group) > Dates.GetServerTime()) return false;
  panel.Release();
  floatText(text("activity.activityEnd"));
  return true;
}

/** An event may end while its panel is open. What is just being shown there is shown to its end. */
export function endWithEvent(panel: BaseControl, group: number, isBusy = () => false): void {
  panel.every(LOOK_MS, () => isBusy() || closedWithEvent(panel, group));
}
