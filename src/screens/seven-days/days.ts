import { Dates } from "#framework";
import { MsgHead } from "#protocol";
import type { SevenDayGoals } from "#protocol/requests/welfare";
import { ActivityRegistry } from "#rules";
import { send } from "#runtime";

const GROUP = 2;

/** The event of the first seven days, if it is on. Its last digit is the cycle. */
export const sevenDays = () => ActivityRegistry.getActOpenTimeItem(GROUP);

export const cycle = () => (sevenDays()?.id ?? 1) % 10;

/** The day of the event, from 1. A new one begins at the server's midnight. */
export const today = () => Dates.GetServerOffDay(Number(sevenDays()?.starttime ?? Dates.GetServerTime())) + 1;

export const ask = (type: SevenDayGoals, day: number, param?: number) =>
  send(MsgHead.DceSevenDayGoals, { type, day, param });
