import { Dates } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import type { SevenDayGoals } from "#protocol/requests/welfare";
import { ActivityRegistry } from "#rules";
import { Game, keepWhenRefused, send } from "#runtime";

keepWhenRefused(MsgHead.DseSevenDayGoals, "activeness", "awardgroup", "complete", "reddotdaylist");

/** The event of the first seven days, if it is on. Its last digit is the cycle. */
export const sevenDays = () => ActivityRegistry.getActOpenTimeItem(EventGroup.SevenDays);

export const cycle = () => (sevenDays()?.id ?? 1) % 10;

/** The day of the event, from 1. A new one begins at the server's midnight. */
export const today = () => Dates.GetServerOffDay(Number(sevenDays()?.starttime ?? Dates.GetServerTime())) + 1;

export const ask = (type: SevenDayGoals, day: number, param?: number) =>
  send(MsgHead.DceSevenDayGoals, { type, day, param });

/** The boxes of the cycle, for how much has been done in all. */
export function boxes() {
  const { activeness = 0, awardgroup = [] } = Game.GameData.getValue(MsgHead.DseSevenDayGoals) ?? {};
  return Game.ConfigData.getTableArray(CfgHead.sevendays_points)
    .filter(({ circle }) => circle === cycle())
    .map(({ id, points, Gift }) => ({
      id,
      goal: points,
      gift: Gift,
      isTaken: awardgroup.includes(id),
      isReady: activeness >= points && !awardgroup.includes(id),
    }));
}
