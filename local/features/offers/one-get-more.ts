/*
 * Sets aside a return for each cash purchase until the player claims it. A sale raises the waiting
 * sum, a claim moves that sum to the taken one, and the reply reads both after the claim.
 */
import { Refusal } from "#protocol/requests/common";
import { OneGetMore } from "#protocol/requests/events";
import { Option } from "#protocol/requests/options";
import { RechargeKind } from "#protocol/requests/recharge";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { option } from "../../game/tables";
import { answer } from "../../own/answers";
import { type Thing, thing } from "../../own/things";

const returnsOf = kept("one-get-more", () => ({ waiting: 0, taken: 0, isKnown: false }));

function claim(player: Player): Thing[] {
  const returns = returnsOf(player);
  const { waiting } = returns;
  if (!waiting) refuse(Refusal.ConditionMissing);
  // The sum moves from waiting to taken as a whole, so a claim leaves the total of the two
  // unchanged and frees no room under the limit.
  returns.waiting = 0;
  returns.taken += waiting;
  return [thing(DropType.Cash, 0, waiting)];
}

/** Whatever currency is paid for comes back once more, until the offer is used up. */
export default {
  sells(player, { type, number }) {
    const returns = returnsOf(player);
    if (type === RechargeKind.Cash || type === RechargeKind.RechargeCash) {
      // Only what the limit leaves after the taken part may wait: with a limit of 1000, 600 taken
      // and 300 waiting, a purchase of 200 brings waiting to 400, not 500.
      returns.waiting = Math.min(returns.waiting + number, option(Option.MostReturned) - returns.taken);
    }
    return [];
  },
  fills: {
    DseOneGetMoreOpt: { getmoney: "always", summoney: "always", showed: "always", reward: [2] },
  },
  on: {
    DceOneGetMoreOpt(player, { optype }) {
      const act = () => (optype === OneGetMore.Claim ? claim(player) : []);
      answer(player, "DseOneGetMoreOpt", { optype }, act, (reward) => {
        const { waiting, taken, isKnown } = returnsOf(player);
        return { getmoney: taken, summoney: waiting, showed: isKnown, reward };
      });
      // its story is told with the first look
      if (optype === OneGetMore.Seen) returnsOf(player).isKnown = true;
    },
  },
} satisfies Feature;
