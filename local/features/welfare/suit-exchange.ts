/*
 * Exchanges items for others at the rates of a table, up to a limit for each offer. The counts are
 * kept by offer id, and the handler reads them after the attempt, so the list it sends already
 * includes an exchange that has just succeeded.
 */
import { Refusal } from "#protocol/requests/common";
import { ShopRefusal } from "#protocol/requests/shop";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { gain, pay, type Thing, thing } from "../../own/things";

const EXCHANGE = 3;

const exchangedOf = kept("suit-exchange", () => ({ counts: {} as Record<number, number> }));

function exchange(player: Player, id: number, count: number): Thing[] {
  const { counts } = exchangedOf(player);
  const offer = row("suit_exchange", id) ?? refuse(Refusal.Invalid);
  const sum = (counts[id] ?? 0) + count;
  if (count < 1) refuse(Refusal.Invalid);
  // A negative limit means none. With a limit of 5 and 3 exchanged, 2 more make 5 and pass, while
  // 3 make 6 and are refused.
  if (offer.limittimes >= 0 && sum > offer.limittimes) refuse(ShopRefusal.SoldOut);
  // Payment comes before the count and the goods, so that a refusal here leaves both as they were.
  pay(player, [thing(DropType.Item, offer.costitemid, offer.costcount * count)]);
  counts[id] = sum;
  return gain(player, [thing(offer.itemtype, offer.itemid, count)]);
}

export default {
  on: {
    DceSuitExchangeOpt(player, { type, param, count }) {
      let drops: Thing[] = [];
      const res = attempt(() => {
        if (type === EXCHANGE) drops = exchange(player, param, count);
        else if (type !== 1) refuse(Refusal.ActivityOver);
      });
      const exchangelist = rows("suit_exchange").map(({ id }) => ({ id, count: exchangedOf(player).counts[id] ?? 0 }));
      player.send("DseSuitExchangeOpt", { res, type, param, exchangelist, droplist: { drops }, count });
    },
  },
} satisfies Feature;
