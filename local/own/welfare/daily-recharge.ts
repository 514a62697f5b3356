/*
 * Offers gifts for what was recharged today, in tiers of the plan whose turn it is. Page, red dot
 * and claim all read the same `tiers`, so they agree on what can be taken.
 */
import { GiftState, Refusal } from "#protocol/requests/common";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import { keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { giftState } from "../states";
import { doneToday } from "../tally";
import { gift, type Thing } from "../things";
import type { WelfarePage } from "./page";

const today = keptToday("recharge-tiers", () => ({ taken: [] as number[] }));

const planOf = (player: Player) => {
  const plans = rows("recharge_daily_sum");
  // Plans take turns by day: with three of them, day 7 gets index 1, the second.
  return plans[player.world.day() % plans.length];
};

function tiers(player: Player): GiftState[] {
  const paid = doneToday(player, "recharged");
  // `taken` holds positions in the plan, not sums of money, and the same position finds the gift
  // in `claim`.
  return planOf(player).money.map((money, i) => giftState(today(player).taken.includes(i), paid >= money));
}

function claim(player: Player, tier: number): Thing[] {
  // A tier outside the plan has no state and is refused.
  const state = tiers(player)[tier] ?? refuse(Refusal.Invalid);
  if (state !== GiftState.Waiting) refuse(state === GiftState.Taken ? Refusal.AlreadyTaken : Refusal.ConditionMissing);
  today(player).taken.push(tier);
  return gift(planOf(player).gift[tier]);
}

export const dailyRecharge: WelfarePage = {
  state: (player) => ({
    dailyrechargeid: planOf(player).id,
    dailyrechargeprogress: doneToday(player, "recharged"),
    dailyrechargestate: tiers(player),
  }),
  on: { [DailyActivityOpt.ClaimRecharge]: claim },
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILYTOTALRECHARGE]: (player) => tiers(player).includes(GiftState.Waiting),
  },
};
