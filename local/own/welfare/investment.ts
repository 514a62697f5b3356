/*
 * Sells the investment once and pays it back in gifts as its goals are met, next to a free gift
 * that needs no investment. `goals` compares the player's feats with the table each time it is
 * asked; `fundsOf` stores only what was bought and taken.
 */
import { Refusal, TaskState } from "#protocol/requests/common";
import { DailyActivityOpt, INVESTMENT_PRICE, WelfareRefusal } from "#protocol/requests/welfare";
import { DropType } from "#rules/drop-type";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { type Count, feats } from "../feats";
import { recordOf } from "../record";
import { taskState } from "../states";
import { gift, pay, type Thing, thing } from "../things";
import { fundsOf } from "./bought";
import type { WelfarePage } from "./page";

function goals(player: Player) {
  const { invested } = fundsOf(player);
  return rows("spirit_investment_data").map(({ id, Counts, Count }) => {
    // Counts names the function in `feats` that does the counting. A name that isn't there counts
    // as 0, so its goal stays open for any Count above 0.
    const isDone = ((feats as Record<string, Count>)[Counts]?.(player) ?? 0) >= Count;
    return { id, status: taskState(invested.includes(id), isDone) };
  });
}

function invest(player: Player): Thing[] {
  const funds = fundsOf(player);
  if (funds.hasInvested) refuse(Refusal.AlreadyTaken);
  // Refuses whoever can't pay, so the flag is set only after it.
  pay(player, [thing(DropType.RechargeCash, 0, INVESTMENT_PRICE)]);
  funds.hasInvested = true;
  return [];
}

function claim(player: Player, id: number): Thing[] {
  const { hasInvested, invested } = fundsOf(player);
  // An id without a row has no status, and is refused with the same code as a goal whose status is
  // falsy.
  const status = goals(player).find((one) => one.id === id)?.status;
  if (!status) refuse(Refusal.ConditionMissing);
  if (!hasInvested) refuse(WelfareRefusal.NotInvested);
  if (status === TaskState.Claimed) refuse(Refusal.AlreadyTaken);
  invested.push(id);
  return gift(row("spirit_investment_data", id)?.gift);
}

function claimFreeGift(player: Player): Thing[] {
  const funds = fundsOf(player);
  if (funds.hasFreeGift) refuse(Refusal.AlreadyTaken);
  // The flag belongs to the player's lasting funds, not to the day, so the gift comes once.
  funds.hasFreeGift = true;
  return gift(rows("spirit_investment_base")[0].giftId);
}

export const investment: WelfarePage = {
  state: (player) => ({
    isinvest: fundsOf(player).hasInvested,
    investfreegift: fundsOf(player).hasFreeGift,
    investdata: goals(player),
  }),
  on: {
    [DailyActivityOpt.Invest]: invest,
    [DailyActivityOpt.ClaimInvestment]: claim,
    [DailyActivityOpt.ClaimFreeGift]: claimFreeGift,
  },
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILY_SPIRITINVEST]: (player) => {
      const { hasInvested, hasFreeGift } = fundsOf(player);
      // Below the opening level there is no dot. From there on the free gift lights it for anybody
      // who hasn't taken it, a finished goal only for those who invested.
      const isOpen = recordOf(player).level >= rows("spirit_investment_base")[0].openLevel;
      return isOpen && (!hasFreeGift || (hasInvested && goals(player).some(({ status }) => status === TaskState.Done)));
    },
  },
};
