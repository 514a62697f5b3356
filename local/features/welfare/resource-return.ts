/*
 * Lets the player buy back rewards of activities missed on earlier days. The pass looks back for
 * them, and the list prices each one by its kind. A request names either one line or all that are
 * left, and pays in gold or in cash. Whatever the operation, the answer carries the whole list
 * again, where lines bought back stay and are marked.
 */
import type { DceResourcesBack } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { ResourcesBack } from "#protocol/requests/welfare";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row } from "../../game/tables";
import { answer } from "../../own/answers";
import { lookBack, type Missed, missedOf } from "../../own/missed";
import { gift, pay, type Thing, thing, times } from "../../own/things";

/** A line of the list: what it gives back, and its prices. */
function offer({ on, kind, times: count, isBack }: Missed) {
  // Gift and prices in the table are for a single time, so both are multiplied by the times
  // missed.
  const { gift: id, gold, cash } = row("resources_back_type", kind) ?? refuse(Refusal.Invalid);
  const drops = times(gift(id), count);
  return { day: on, type: kind, droplist: { drops }, cost1: gold * count, cost2: cash * count, reward: isBack };
}

/**
 * Checks come first, then the payment, then the marks.
 */
function takeBack(player: Player, { type, day, param }: DceResourcesBack): Thing[] {
  if (type === ResourcesBack.List) return [];
  if (!(type in ResourcesBack)) refuse(Refusal.Invalid);
  // For one line, day and param together name it; for all, both are ignored.
  const isOne = type === ResourcesBack.OneForGold || type === ResourcesBack.OneForCash;
  const wanted = missedOf(player).filter(
    ({ on, kind, isBack }) => !isBack && (!isOne || (on === day && kind === param)),
  );
  // Nothing left to buy is refused here, before a payment of 0 could be made.
  if (wanted.length === 0) refuse(Refusal.AlreadyTaken);
  const offers = wanted.map(offer);
  const isForGold = type === ResourcesBack.OneForGold || type === ResourcesBack.AllForGold;
  // Two missed times at 100 gold and three at 50 make 350.
  const price = offers.reduce((sum, { cost1, cost2 }) => sum + (isForGold ? cost1 : cost2), 0);
  // Stands before the marks, so a payment that is refused leaves the lines open.
  pay(player, [thing(isForGold ? DropType.Gold : DropType.Cash, 0, price)]);
  // Marks the records themselves, which offer later reads as reward.
  for (const missed of wanted) missed.isBack = true;
  return offers.flatMap(({ droplist }) => droplist.drops);
}

export default {
  pass: lookBack,
  fills: {
    DseResourcesBack: { data: "always", awardlist: [2, 3, 4, 5] },
  },
  on: {
    DceResourcesBack(player, request) {
      const act = () => takeBack(player, request);
      answer(player, "DseResourcesBack", request, act, (awardlist) => ({
        data: missedOf(player).map(offer),
        awardlist,
      }));
    },
  },
} satisfies Feature;
