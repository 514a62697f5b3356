/*
 * Sells stamina and action power, and tells the client how long each takes to fill up. Both
 * supplies share one request and one message, told apart by type 1 or 2. Purchases of stamina are
 * counted per day and limited by VIP level, while action power is bought as a shop item and used
 * at once. A show sends fresh data whenever the moment of being full moves.
 */
import { ItemType } from "#protocol/requests/bag";
import { Refusal } from "#protocol/requests/common";
import { Option, OptionList, Privilege } from "#protocol/requests/options";
import { Currency, DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { option, optionList, privilege, row } from "../../game/tables";
import { fullAt, recordOf, recover, type Supply, vipLevel } from "../../own/record";
import { did } from "../../own/tally";
import { gain, gift, pay, thing } from "../../own/things";

const boughtToday = keptToday("stamina", () => ({ count: 0 }));

/** The numbers of the two in their messages. */
const supplies: Record<number, Supply> = { 1: "vitality", 2: "action_power" };

/** The number of today's purchases, and the seconds until there is as much as can be. */
function supplyData(player: Player, type: number) {
  // fullAt gives a moment, not a span: full at 1000 and now 940 makes 60 seconds. A moment already
  // past is held at 0.
  const seconds = Math.max(0, fullAt(player, supplies[type]) - player.world.now());
  return { vitalitycount: type === 1 ? boughtToday(player).count : 0, updatevitalitytime: String(seconds) };
}

function buy(player: Player): void {
  const today = boughtToday(player);
  if (today.count >= privilege(Privilege.StaminaPurchases, vipLevel(recordOf(player)))) refuse(Refusal.NoPurchasesLeft);
  const prices = optionList(OptionList.StaminaPrices);
  // The price rises with today's count and stays at the last entry: with three prices, the fifth
  // purchase (count is 4) reads index 2. The count goes up after paying and gaining, so a refusal
  // in either does not use up a purchase.
  pay(player, [thing(DropType.Cash, 0, prices[Math.min(today.count, prices.length - 1)])]);
  gain(player, [thing(DropType.Currency, Currency.Stamina, option(Option.StaminaBought))]);
  today.count++;
  did(player, "staminaBought");
}

/** Buys such an item, and uses it at once. */
function buyActionPower(player: Player, shopId: number): void {
  const offer = row("shop_data", shopId) ?? refuse(Refusal.Invalid);
  const item = row("item", offer.itemId);
  // An item missing from the table is refused here too, since its Type is then undefined. This
  // must stand before the payment.
  if (item?.Type !== ItemType.Provisions) refuse(Refusal.Invalid);
  pay(player, [thing(offer.costType, offer.costID, offer.costValue)]);
  gain(player, gift(item.RandomID));
}

export default {
  shows: [1, 2].map((type) =>
    show<number>((player, known) => {
      const full = fullAt(player, supplies[type]);
      // Compares the moment of being full, not the seconds left, which would differ at each look.
      // At the first look nothing is known, so the data is sent.
      if (known !== full) player.send("DseSupplyData", { res: 0, type, data: supplyData(player, type) });
      return full;
    }),
  ),
  pass: recover,
  fills: {
    DseSupplyData: { data: "always" },
  },
  on: {
    DceSupplyData(player, { type, param }) {
      const res = attempt(() => (type === 1 ? buy(player) : buyActionPower(player, param)));
      // Types other than 1 were handled as action power above, so they are read as 2 here, which
      // keeps the lookup in supplies valid. For those, param is the shop id.
      player.send("DseSupplyData", { res, type, param, data: res ? null : supplyData(player, type === 1 ? 1 : 2) });
    },
  },
} satisfies Feature;
