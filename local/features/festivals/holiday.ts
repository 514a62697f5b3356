/*
 * Serves the holiday event's single request: claiming gifts for recharges and tasks, buying from
 * the sale, exchanging event items and noting which parts were opened. act picks the operation,
 * and what it yields becomes the reward of the reply, whose lists are read from the same counters
 * that act changes. Purchases are counted by table row id, for the whole event or for the day. The
 * daily record of opened parts also steers the red dots and the event's light.
 */
import type { IntegrationUnit } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { Holiday, HolidayPart } from "#protocol/requests/festivals";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { during, EventGifts, isRunning, keptDuring, lightWhen, progress } from "../../own/events";
import { recordOf, vipLevel } from "../../own/record";
import { gift, owned, pay, type Thing, thing } from "../../own/things";

/** In a table's limit: there is none, or another one goes. */
const NONE = -1;

const recharged = (player: Player) => during(player, EventGroup.Holiday, "recharged");
const recharges = new EventGifts(EventGroup.Holiday, "integration_recharge", {
  count: recharged,
  goal: ({ recharge }) => recharge,
  gift: ({ rechargegift }) => rechargegift,
});
/**
 * Progress is capped at the goal: with times 5, a progress of 8 counts as 5.
 */
const tasks = new EventGifts(EventGroup.Holiday, "integration_challenge", {
  count: (player, { counts, times }) => Math.min(times, progress(player, EventGroup.Holiday, counts)),
  goal: ({ times }) => times,
  gift: ({ reawardid }) => reawardid,
});

type Counts = Record<number, number>;
/**
 * Counts by row id for the length of the event. An id that was never bought is absent and has to
 * be read as 0.
 */
const boughtOf = keptDuring(EventGroup.Holiday, "holiday-bought", () => ({
  goods: {} as Counts,
  exchanges: {} as Counts,
}));
const todayOf = keptToday("holiday-today", () => ({ goods: {} as Counts, seen: [] as HolidayPart[] }));

/** What has been bought of a good of the sale, of how many: each day anew, or once and for all. */
function saleOf(player: Player, id: number) {
  const { totaltimes, everytimes } = row("integration_sale", id) ?? refuse(Refusal.Invalid);
  // buy raises the count through the object returned here, so this must hand out the kept record
  // itself and not a copy.
  return totaltimes === NONE
    ? { counts: todayOf(player).goods, most: everytimes }
    : { counts: boughtOf(player).goods, most: totaltimes };
}

function buy(player: Player, id: number): Thing[] {
  const { counts, most } = saleOf(player, id);
  const { costdiamonds, salegoods, viplevel } = row("integration_sale", id) ?? refuse(Refusal.Invalid);
  // The refusals stand before the payment and the count goes up after it, so a refused purchase
  // uses up nothing of the limit.
  if (vipLevel(recordOf(player)) < viplevel) refuse(Refusal.ConditionMissing);
  if ((counts[id] ?? 0) >= most) refuse(Refusal.NoPurchasesLeft);
  pay(player, [thing(DropType.Cash, 0, costdiamonds)]);
  counts[id] = (counts[id] ?? 0) + 1;
  return gift(salegoods);
}

/**
 * A price has up to two parts. The token is a row id of the activity item table, and that row's
 * type is the item to pay with. A part without an amount or without such a row drops out, so
 * amounts of 3 and 0 give a price of one thing.
 */
function priceOf(id: number): Thing[] {
  const one = row("integration_exchange", id) ?? refuse(Refusal.Invalid);
  return [
    { token: one.activityitem1, amount: one.activityitemcounts1 },
    { token: one.activityitem2, amount: one.activityitemcounts2 },
  ].flatMap(({ token = 0, amount = 0 }) => {
    const item = amount && row("integration_activityitem", token)?.type;
    return item ? [thing(DropType.Item, item, amount)] : [];
  });
}

function exchange(player: Player, id: number): Thing[] {
  const { exchangeitem, itemid, scale, countlimit } = row("integration_exchange", id) ?? refuse(Refusal.Invalid);
  const { exchanges } = boughtOf(player);
  if (countlimit !== NONE && (exchanges[id] ?? 0) >= countlimit) refuse(Refusal.NoPurchasesLeft);
  pay(player, priceOf(id));
  exchanges[id] = (exchanges[id] ?? 0) + 1;
  return [thing(exchangeitem, itemid, scale)];
}

function act(player: Player, optype: Holiday, part: HolidayPart, id: number): Thing[] {
  if (!isRunning(player, EventGroup.Holiday)) refuse(Refusal.ActivityOver);
  if (optype === Holiday.Claim) return (part === HolidayPart.Recharge ? recharges : tasks).claim(player, id);
  // Buy serves both shops, and part alone decides which table the id belongs to: whatever is not
  // the sale goes to the exchange.
  if (optype === Holiday.Buy) return part === HolidayPart.Sale ? buy(player, id) : exchange(player, id);
  // Opening a part twice adds it twice, which does no harm, as seen is only asked whether it
  // includes a part.
  if (optype === Holiday.Opened) todayOf(player).seen.push(part);
  return [];
}

const unseen = (player: Player, part: HolidayPart) => !todayOf(player).seen.includes(part);
/** The exchange calls for those who can afford something. */
const canExchange = (player: Player) =>
  rows("integration_exchange").some(({ id }) => priceOf(id).every((price) => owned(player, price) >= price.amount));
const dots = (player: Player) => ({
  discountreddot: unseen(player, HolidayPart.Sale),
  exchangereddot: unseen(player, HolidayPart.Exchange) && canExchange(player),
});

lightWhen(EventGroup.Holiday, (player) => Object.values(dots(player)).includes(true));

/**
 * State 2 marks a row as used up: with a limit of 3, a count of 3 gives 2 and a count of 2 gives
 * 0. A limit of -1 is never met, as counts start at 0 and go up. Rows without a count arrive as
 * undefined and take the default.
 */
const unit = (id: number, count = 0, most = NONE): Required<IntegrationUnit> => ({
  id,
  state: count === most ? 2 : 0,
  param: count,
});

export default {
  fills: {
    DseIntegrationOpt: {
      rechargelist: "always",
      tasklist: "always",
      discountlist: "always",
      exchangelist: "always",
      totalrecharge: "always",
      discountreddot: "always",
      exchangereddot: "always",
      reward: [Holiday.Claim, Holiday.Buy],
    },
  },
  on: {
    DceIntegrationOpt(player, { optype, acttype, param, count }) {
      const asked = { optype, acttype, param, count };
      answer(
        player,
        "DseIntegrationOpt",
        asked,
        () => act(player, optype, acttype, param),
        (reward) => ({
          rechargelist: recharges.tasks(player).map(({ taskid, state, param }) => ({ id: taskid, state, param })),
          tasklist: tasks.tasks(player).map(({ taskid, state, param }) => ({ id: taskid, state, param })),
          discountlist: rows("integration_sale").map(({ id }) => {
            const { counts, most } = saleOf(player, id);
            return unit(id, counts[id], most);
          }),
          exchangelist: rows("integration_exchange").map(({ id, countlimit }) =>
            unit(id, boughtOf(player).exchanges[id], countlimit),
          ),
          totalrecharge: recharged(player),
          ...dots(player),
          reward,
        }),
      );
    },
  },
} satisfies Feature;
