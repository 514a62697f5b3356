import { type BaseControl, Dates } from "#framework";
import { ActivityRegistry } from "#rules";
import { floatText, text } from "#runtime";

const LOOK_MS = 1000;

/** Whether the event of a group is over; then its panel closes with a word. What costs something asks before it is sent. */
export function closedWithEvent(panel: BaseControl, group: number): boolean {
  const { endtime = 0 } = ActivityRegistry.getActOpenTimeItem(group) ?? {};
  if (Number(endtime) > Dates.GetServerTime()) return false;
  panel.Release();
  floatText(text("activity.activityEnd"));
  return true;
}

/** An event may end while its panel is open. What is just being shown there is shown to its end. */
export function endWithEvent(panel: BaseControl, group: number, isBusy = () => false): void {
  panel.every(LOOK_MS, () => isBusy() || closedWithEvent(panel, group));
}
