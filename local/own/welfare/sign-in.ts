/*
 * Gives a player one reward a day from the calendar of the current month, and tells the page its
 * state and its dot. The daily record blocks a second claim, while the monthly count points at the
 * next reward. That count is read through `monthOf`, which starts it over once the month has
 * changed.
 */
import { Refusal } from "#protocol/requests/common";
import { DailyActivityOpt, DaySigned } from "#protocol/requests/welfare";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import { kept, keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { recordOf, vipLevel } from "../record";
import { type Thing, thing } from "../things";
import type { WelfarePage } from "./page";

const today = keptToday("sign-in", () => ({ signed: DaySigned.No }));

/** How many days of a month have been signed. */
const signedOf = kept("signed-days", () => ({ month: 0, count: 0 }));

function monthOf(player: Player) {
  const month = new Date(player.now() * 1000).getMonth() + 1;
  const signed = signedOf(player);
  return signed.month === month ? signed : Object.assign(signed, { month, count: 0 });
}

const calendar = (player: Player) => rows("month_sign_data").filter(({ month }) => month === monthOf(player).month);

function sign(player: Player): Thing[] {
  if (today(player).signed) refuse(Refusal.AlreadyTaken);
  const month = monthOf(player);
  // The count is the index of the next row: after 3 signed days it is row 3, the fourth reward,
  // whatever the date. Past the last row the claim is refused before today is marked.
  const day = calendar(player)[month.count] ?? refuse(Refusal.NoneLeftToday);
  // A row with level 0 doubles for nobody.
  const isTwice = day.vipLevel > 0 && vipLevel(recordOf(player)) >= day.vipLevel;
  today(player).signed = isTwice ? DaySigned.Twice : DaySigned.Once;
  month.count++;
  return [thing(day.type, day.Item_id, day.Item_num * (isTwice ? 2 : 1))];
}

export const signIn: WelfarePage = {
  state: (player) => ({ monthsignindex: monthOf(player).count, monthsignstate: today(player).signed }),
  on: { [DailyActivityOpt.SignIn]: sign },
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILY_MONTHSIGN]: (player) =>
      !today(player).signed && monthOf(player).count < calendar(player).length,
  },
};
