/*
 * Sells an item for currency and trades items for goods while its event runs. The event's calendar
 * row holds the settings by position: the price, the type of goods to list and the item for sale.
 * Everything passes the check for the running event first, and purchases also the check of the
 * count, before either way of buying takes payment and returns what was bought.
 */
import { Refusal } from "#protocol/requests/common";
import { EventGroup, SuitExchange } from "#protocol/requests/events";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { groupOf, isRunning, keptDuring } from "../../own/events";
import { pay, type Thing, thing } from "../../own/things";

const takenOf = keptDuring(EventGroup.SuitExchange, "suit-exchange", () => ({ counts: {} as Record<number, number> }));
/**
 * Without a calendar row or its param this is an empty list, and whatever is read from it is
 * undefined.
 */
const settings = () =>
  rows("event_calendar")
    .find(({ id }) => groupOf(id) === EventGroup.SuitExchange)
    ?.param?.map(Number) ?? [];

function buyGift(player: Player, count: number): Thing[] {
  const [price, , item] = settings();
  pay(player, [thing(DropType.RechargeCash, 0, price * count)]);
  return [thing(DropType.Item, item, count)];
}

function exchange(player: Player, id: number, count: number): Thing[] {
  const { limittimes, costitemid, costcount, itemtype, itemid } = row("suit_exchange", id) ?? refuse(Refusal.Invalid);
  const { counts } = takenOf(player);
  // The total is checked before the payment and stored after it, so a refusal on the way leaves
  // the count as it was. With a limit of 5 and 3 taken, 2 more pass and 3 more do not. A negative
  // limit means there is none.
  const taken = (counts[id] ?? 0) + count;
  if (limittimes >= 0 && taken > limittimes) refuse(Refusal.NoPurchasesLeft);
  pay(player, [thing(DropType.Item, costitemid, costcount * count)]);
  counts[id] = taken;
  return [thing(itemtype, itemid, count)];
}

export default {
  fills: {
    DseSuitExchangeOpt: { exchangelist: "always", droplist: [2, 3] },
  },
  on: {
    DceSuitExchangeOpt(player, { type, param, count }) {
      const act = () => {
        if (!isRunning(player, EventGroup.SuitExchange)) refuse(Refusal.ActivityOver);
        if (type === SuitExchange.List) return [];
        // The count multiplies prices and costs further on, so zero or less has to stop here.
        if (count < 1) refuse(Refusal.Invalid);
        return type === SuitExchange.BuyGift ? buyGift(player, count) : exchange(player, param, count);
      };
      answer(player, "DseSuitExchangeOpt", { type, param, count }, act, (droplist) => ({
        exchangelist: rows("suit_exchange")
          .filter((good) => good.type === settings()[1])
          .map(({ id }) => ({ id, count: takenOf(player).counts[id] ?? 0 })),
        droplist,
      }));
    },
  },
} satisfies Feature;
