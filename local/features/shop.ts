/*
 * Sells goods from two shops, a general one with daily, weekly or lasting limits and one where
 * spirit pieces are paid for with decrees. A purchase goes through its checks first, then the
 * payment, then the count against the limit, and returns the goods for the handler's helper to
 * hand out. Both handlers answer with the counts as they stand after the attempt. A request of any
 * other type buys nothing and just gets those counts.
 */
import { Refusal } from "#protocol/requests/common";
import { DecreeShopOpt, MOST_AT_ONCE, ShopOpt, ShopRefusal } from "#protocol/requests/shop";
import { Currency, DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import { kept, keptToday, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import { answer, tryToGain } from "../own/answers";
import { dayOf } from "../own/events";
import { recordOf, vipLevel } from "../own/record";
import { did } from "../own/tally";
import { gift, pay, type Thing, thing, times } from "../own/things";

/** How long a purchase counts against its limit: `typeLimit` of an offer. */
const A_DAY = 2;
const A_WEEK = 4;

/** By offer: the count, and which of the player's days or weeks it belongs to; 0 for good. */
const boughtOf = kept("shop", () => ({ offers: {} as Record<number, { count: number; period: number }> }));

function period(player: Player, shopId: number): number {
  const limit = row("shop_data", shopId)?.typeLimit;
  if (limit === A_DAY) return dayOf(player);
  // Days 1 to 7 fall into week 1 and day 8 opens week 2. Any other limit type gets 0, which never
  // changes, so its count is never reset.
  return limit === A_WEEK ? Math.ceil(dayOf(player) / 7) : 0;
}

function countOf(player: Player, shopId: number): number {
  const bought = boughtOf(player).offers[shopId];
  // A count from an earlier day or week reads as 0. Nothing has to clear old entries; the next
  // purchase overwrites them.
  return bought?.period === period(player, shopId) ? bought.count : 0;
}

function buy(player: Player, shopId: number, count: number): Thing[] {
  const offer = row("shop_data", shopId) ?? refuse(Refusal.Invalid);
  const record = recordOf(player);
  const bought = countOf(player, shopId) + count;
  // The price and the goods are both multiplied by the count, so it must be at least 1 before
  // either is worked out.
  if (count < 1 || count > MOST_AT_ONCE) refuse(Refusal.Invalid);
  if (record.level < offer.reqLevel) refuse(Refusal.LevelTooLow);
  if (vipLevel(record) < offer.reqVIPLevel) refuse(Refusal.VipTooLow);
  // A limit of 0 means none. With a limit of 5 and 3 already bought, 2 more pass and 3 more are
  // refused.
  if (offer.countLimit > 0 && bought > offer.countLimit) refuse(ShopRefusal.SoldOut);
  pay(player, [thing(offer.costType, offer.costID, offer.costValue * count)], ShopRefusal.TooDear);
  did(player, "bought", count);
  // Written only after the payment, so a purchase that is too dear uses up nothing of the limit.
  boughtOf(player).offers[shopId] = { count: bought, period: period(player, shopId) };
  const goods = offer.giftId ? gift(offer.giftId) : [thing(offer.itemType, offer.itemId, offer.itemCount)];
  return times(goods, count);
}

/** Pieces bought today, by spirit. */
const piecesOf = keptToday("decree-shop", () => ({ bought: {} as Record<number, number> }));

function buyPieces(player: Player, spirit: number, count: number): Thing[] {
  const offer = row("decree_shop_new", spirit) ?? refuse(Refusal.Invalid);
  if (count < 1 || count > MOST_AT_ONCE) refuse(Refusal.Invalid);
  const { bought } = piecesOf(player);
  // The tally counts purchases, not what they contain: an offer of 5 pieces bought 3 times adds 3
  // here and hands out 15.
  const total = (bought[spirit] ?? 0) + count;
  // The limit depends on the VIP level, which serves as the index into the list; -1 stands for no
  // limit.
  const most = offer.vipnumDay[vipLevel(recordOf(player))];
  if (most !== -1 && total > most) refuse(ShopRefusal.SoldOut);
  pay(player, [thing(DropType.Currency, Currency.Decree, offer.discountCost * count)], ShopRefusal.TooDear);
  bought[spirit] = total;
  return [thing(offer.type, offer.id, offer.count * count)];
}

export default {
  fills: {
    DseNewDecreeShopOpt: { reward: [1] },
    DseShopOpt: { buylist: "always", droplist: [2] },
  },
  on: {
    DceNewDecreeShopOpt(player, { type, index, count }) {
      const { res, gained } = tryToGain(player, () =>
        type === DecreeShopOpt.Buy ? buyPieces(player, index, count) : [],
      );
      const decreeshop = Object.entries(piecesOf(player).bought).map(([id, times]) => ({ id: Number(id), times }));
      player.send("DseNewDecreeShopOpt", { type, index, count, res, reward: gained, decreeshop });
    },
    DceShopOpt(player, { type, shopid, count }) {
      answer(
        player,
        "DseShopOpt",
        { type, shopid, count },
        () => (type === ShopOpt.Buy ? buy(player, shopid, count) : []),
        (droplist) => {
          // Going through countOf leaves out offers whose day or week is over, although their
          // entries are still stored.
          const buylist = Object.keys(boughtOf(player).offers)
            .map((id) => ({ shopid: Number(id), count: countOf(player, Number(id)) }))
            .filter((offer) => offer.count > 0);
          return { buylist, droplist };
        },
      );
    },
  },
} satisfies Feature;
