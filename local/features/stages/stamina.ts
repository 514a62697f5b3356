import { Refusal } from "#protocol/requests/common";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { option, privilege, row } from "../../game/tables";
import { recordOf, rest, restedFrom, vipLevel } from "../../own/record";
import { gain, gift, pay, thing } from "../../own/things";

/** Stamina that one purchase brings, and the privilege that limits purchases. */
const BOUGHT = 65;
const PURCHASES = 4;

const boughtToday = keptToday("stamina", () => ({ count: 0 }));

/** The number of today's purchases, and the seconds until stamina is full. */
function supply(player: Player) {
  const seconds = Math.max(0, restedFrom(recordOf(player)) - player.world.now());
  return { vitalitycount: boughtToday(player).count, updatevitalitytime: String(seconds) };
}

function buy(player: Player): void {
  const today = boughtToday(player);
  if (today.count >= privilege(PURCHASES, vipLevel(recordOf(player)))) refuse(Refusal.NoPurchasesLeft);
  const prices = row("global_options_array", 3)?.Num ?? refuse(Refusal.NoPurchasesLeft);
  pay(player, [thing(DropType.Cash, 0, prices[Math.min(today.count, prices.length - 1)])]);
  gain(player, [thing(DropType.Currency, 1, option(BOUGHT))]);
  today.count++;
}

/** Action power doesn't come back by itself. */
const provisions = { vitalitycount: 0, updatevitalitytime: "0" };

/** Buys an item that restores action power, and uses it at once. */
function buyActionPower(player: Player, shopId: number): void {
  const offer = row("shop_data", shopId) ?? refuse(Refusal.Invalid);
  const item = row("item", offer.itemId) ?? refuse(Refusal.Invalid);
  pay(player, [thing(offer.costType, offer.costID, offer.costValue)]);
  gain(player, gift(item.RandomID));
}

export default {
  shows: [
    show<number>((player, known) => {
      const full = restedFrom(recordOf(player));
      if (known !== full) player.send("DseSupplyData", { res: 0, type: 1, data: supply(player) });
      return full;
    }),
  ],
  start: (player) => player.send("DseSupplyData", { res: 0, type: 2, data: provisions }),
  pass: (player) => rest(recordOf(player), player.world.now()),
  on: {
    DceSupplyData(player, { type, param }) {
      const res = attempt(() => (type === 1 ? buy(player) : buyActionPower(player, param)));
      player.send("DseSupplyData", { res, type, param, data: type === 1 ? supply(player) : provisions });
    },
  },
} satisfies Feature;
