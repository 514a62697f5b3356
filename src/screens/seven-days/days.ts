import { Dates } from "#framework";
import { CfgHead, type DseSevenDayGoals, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import type { SevenDayGoals } from "#protocol/requests/welfare";
import { ActivityRegistry } from "#rules";
import { Game, keepWhenRefused, send } from "#runtime";

/** Of the event, in thousands. */
const IDS = 22;
export const DAYS = [1, 2, 3, 4, 5, 6, 7];

keepWhenRefused(MsgHead.DseSevenDayGoals, "activeness", "awardgroup", "complete", "reddotdaylist");

/** The event of the first seven days, if it is on. Its last digit is the cycle. */
export function sevenDays() {
  const event = ActivityRegistry.getActOpenTimeItem(EventGroup.SevenDays);
  return event && Math.floor(event.id / 1000) === IDS ? event : undefined;
}

export const cycle = () => (sevenDays()?.id ?? 1) % 10;

/** Later cycles go on counting. */
export const nameOf = (day: number) => DAYS.length * (cycle() - 1) + day;

/** The day of the event, from 1. A new one begins at the server's midnight. */
export const today = () => Dates.GetServerOffDay(Number(sevenDays()?.starttime ?? Dates.GetServerTime())) + 1;

export const ask = (
  type: SevenDayGoals,
  day: number,
  param?: number,
  told?: (answer: DseSevenDayGoals) => void,
): boolean => send(MsgHead.DceSevenDayGoals, { type, day, param }, told);

/** The boxes of the cycle, for how much has been done in all. */
export function boxes() {
  const { activeness = 0, awardgroup = [] } = Game.GameData.getValue(MsgHead.DseSevenDayGoals) ?? {};
  return Game.ConfigData.getTableArray(CfgHead.sevendays_points)
    .filter(({ circle }) => circle === cycle())
    .sort((a, b) => a.rank - b.rank)
    .map(({ id, points, giftid }) => ({
      id,
      goal: points,
      gift: giftid,
      isTaken: awardgroup.includes(id),
      isReady: activeness >= points && !awardgroup.includes(id),
    }));
}
