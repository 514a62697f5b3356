/*
 * Sells packs in steps, where the step is the index of both the price and the gift in the pack's
 * row. The list and the purchase both take the step from the same count, so the price shown is the
 * price charged. The start and the requests share one reply, which lists the packs as they stand
 * after a purchase.
 */
import type { RechargeBonusItem } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { RechargeBonus } from "#protocol/requests/events";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { lightBy } from "../../own/events";
import { gift, pay, type Thing, thing } from "../../own/things";

const WEEK = 7;
const UNLIMITED = -1;

/** By pack: the steps that were bought, and in which week. */
const packsOf = kept("discount-packs", () => ({
  bought: {} as Record<number, [count: number, week: number]>,
  seen: [] as number[],
}));

/**
 * Weeks are whole sevens of the world's day count: day 13 lies in week 1, day 14 in week 2.
 */
const weekOf = (player: Player) => Math.floor(player.world.day() / WEEK);

/**
 * Packs marked as unlimited start over each week: an entry of [3, 5] reads as 0 in week 6, though
 * it stays stored until the next purchase overwrites it. Other packs keep their count whatever the
 * week.
 */
function bought(player: Player, id: number): number {
  const [count, week] = packsOf(player).bought[id] ?? [0, 0];
  const begins = row("recharge_discount_group", id)?.limitBuy === UNLIMITED;
  return begins && week !== weekOf(player) ? 0 : count;
}

function packs(player: Player): RechargeBonusItem[] {
  const { world } = player;
  // On day 16 this asks for 7 - 2 = 5 days ahead, where day 21 opens the next week. On the first
  // day of a week it is 7, not 0.
  const monday = world.midnight(WEEK - (world.day() % WEEK));
  return rows("recharge_discount_group").map(({ id, buyNumber }) => {
    const buypos = bought(player, id);
    return { bonusid: id, buypos, costnum: buyNumber[buypos] ?? 0, nextresettime: String(monday) };
  });
}

function buy(player: Player, id: number): Thing[] {
  const pack = row("recharge_discount_group", id) ?? refuse(Refusal.Invalid);
  const step = bought(player, id);
  // A step beyond the last price finds nothing, and that is what ends the sale of a pack.
  const price = pack.buyNumber[step] ?? refuse(Refusal.NoPurchasesLeft);
  pay(player, [thing(DropType.RechargeCash, 0, price)]);
  packsOf(player).bought[id] = [step + 1, weekOf(player)];
  return gift(pack.giftId[step]);
}

lightBy((player) =>
  rows("recharge_discount_group").map(({ id, redpot }) => ({
    group: redpot / 10_000,
    ifnew: !packsOf(player).seen.includes(id),
  })),
);

function tell(player: Player, type: number, bonusid = 0): void {
  const act = () => (type === RechargeBonus.Buy ? buy(player, bonusid) : []);
  answer(player, "DseRechargeBonusOpt", { type, bonusid }, act, (reward) => ({
    reward,
    bonusinfo: { bonuslist: packs(player) },
  }));
}

export default {
  start: (player) => tell(player, RechargeBonus.List),
  fills: {
    DseRechargeBonusOpt: { bonusinfo: "always", reward: [2] },
  },
  on: {
    DceRechargeBonusOpt(player, { type, bonusid }) {
      if (type === RechargeBonus.Seen) packsOf(player).seen.push(bonusid);
      tell(player, type, bonusid);
    },
  },
} satisfies Feature;
