/*
 * Gives one gift a day for visiting, out of a round of seven. The day of the round follows from
 * the tallied days, while a flag kept for today stops a second claim and puts out the dot. Every
 * answer carries the day, whether or not something was claimed.
 */
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { EverydayLogin } from "#protocol/requests/welfare";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row } from "../../game/tables";
import { answer } from "../../own/answers";
import { lightWhen } from "../../own/events";
import { tallyOf } from "../../own/tally";
import { gift, type Thing } from "../../own/things";

const WEEK = 7;

const today = keptToday("everyday-login", () => ({ isTaken: false }));
/**
 * Day 7 gives 7 and day 8 starts again at 1; a tally of 0 counts as day 1.
 */
const dayOf = (player: Player) => ((Math.max(1, tallyOf(player).days) - 1) % WEEK) + 1;

lightWhen(EventGroup.DailyVisits, (player) => !today(player).isTaken);

function claim(player: Player): Thing[] {
  if (today(player).isTaken) refuse(Refusal.AlreadyTaken);
  // Set before the gift is handed back, so a second claim today is refused.
  today(player).isTaken = true;
  return gift(row("continue_online_reward", dayOf(player))?.giftId);
}

export default {
  fills: {
    DseEverydayLoginOpt: { day: "always", droplist: [2] },
  },
  on: {
    DceEverydayLoginOpt(player, { type }) {
      const act = () => (type === EverydayLogin.Claim ? claim(player) : []);
      answer(player, "DseEverydayLoginOpt", { type }, act, (droplist) => ({ day: dayOf(player), droplist }));
    },
  },
} satisfies Feature;
