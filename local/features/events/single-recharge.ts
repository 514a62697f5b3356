/*
 * Gives a gift for each payment of a certain amount, a limited number of times per tier. `sells`
 * counts payments while the event runs, `units` sets them against the limit and the gifts already
 * taken, and `claim` takes one gift at a time. The light and the answer use `units` too, so they
 * agree with what can be claimed.
 */
import { Refusal } from "#protocol/requests/common";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { isRunning, keptDuring, lightWhen } from "../../own/events";
import { gift, type Thing } from "../../own/things";

/** By tier: how often its amount was paid, and how often its gift was taken. */
const countsOf = keptDuring(EventGroup.SingleRecharge, "single-recharge", () => ({
  paid: {} as Record<number, number>,
  taken: {} as Record<number, number>,
}));

function units(player: Player) {
  const { paid, taken } = countsOf(player);
  return rows("single_recharge_data").map(({ id, getNumber }) => {
    const rewardtimes = taken[id] ?? 0;
    // Paid 3 times with a limit of 2 and one gift taken leaves 1; further payments are counted but
    // add nothing.
    return { id, rewardtimes, cangettimes: Math.min(paid[id] ?? 0, getNumber) - rewardtimes };
  });
}

// Lights up while some tier has a gift to claim.
lightWhen(EventGroup.SingleRecharge, (player) => units(player).some(({ cangettimes }) => cangettimes > 0));

function claim(player: Player, tier: number): Thing[] {
  if (!isRunning(player, EventGroup.SingleRecharge)) refuse(Refusal.ActivityOver);
  const { cangettimes, rewardtimes } = units(player).find(({ id }) => id === tier) ?? refuse(Refusal.Invalid);
  if (cangettimes === 0) refuse(Refusal.ConditionMissing);
  // Raises the count by one, so a tier paid twice needs two claims.
  countsOf(player).taken[tier] = rewardtimes + 1;
  return gift(row("single_recharge_data", tier)?.giftId);
}

export default {
  sells(player, offer) {
    // Payments outside the event don't count towards it.
    if (!isRunning(player, EventGroup.SingleRecharge)) return [];
    const { paid } = countsOf(player);
    // Several tiers may name the same offer, and each of them counts the payment.
    for (const { id, rechargeId } of rows("single_recharge_data"))
      if (rechargeId === offer.id) paid[id] = (paid[id] ?? 0) + 1;
    // The purchase itself adds nothing here; its gift waits for a claim.
    return [];
  },
  fills: {
    DseSingleRecharge: { rewardlist: "always", droplist: [2] },
  },
  on: {
    DceSingleRecharge(player, { type, param }) {
      const act = () => (type === EventOpt.Claim ? claim(player, param) : []);
      answer(player, "DseSingleRecharge", { type, param }, act, (droplist) => ({
        rewardlist: units(player),
        droplist,
      }));
    },
  },
} satisfies Feature;
