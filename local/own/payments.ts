import { kept, type Player } from "../game/player";
import { row } from "../game/tables";
import { recordOf } from "./record";
import { did } from "./tally";
import { gain } from "./things";

/** What counts for the VIP level, for each 元. */
const POINTS = 10;
const MOST_OPEN = 20;

export const paymentsOf = kept("payments", () => ({
  last: 0,
  /** Goods by order number, until they are paid for. */
  open: {} as Record<string, number>,
  /** When the till will say that an order has been paid, by its number. */
  due: {} as Record<string, number>,
  /** Everything that has been bought at least once. */
  bought: [] as number[],
}));

/** The number of a new order; nothing when there are no such goods. */
export function openOrder(player: Player, goods: number): string | undefined {
  if (!row("recharge_data", goods)) return undefined;
  const payments = paymentsOf(player);
  const order = `${player.uid}-${++payments.last}`;
  payments.open = Object.fromEntries([...Object.entries(payments.open), [order, goods]].slice(-MOST_OPEN));
  player.world.keep(player);
  return order;
}

/** The till will say in so many seconds that an order has been paid, also when the servers start anew meanwhile. */
export function awaitPayment(player: Player, order: string, seconds: number): void {
  paymentsOf(player).due[order] = player.world.now() + seconds;
  player.world.keep(player);
  settleDue(player);
}

export function settleDue(player: Player): void {
  const { due } = paymentsOf(player);
  for (const [order, time] of Object.entries(due)) {
    if (time > player.world.now()) continue;
    delete due[order];
    settle(player, order);
  }
}

/** An order has been paid. Publishers may say so more than once; the goods come once. */
function settle(player: Player, order: string): void {
  const payments = paymentsOf(player);
  const offer = row("recharge_data", payments.open[order]);
  if (!offer) return;
  delete payments.open[order];
  const things = player.world.features.flatMap(({ sells }) => sells?.(player, offer) ?? []);
  payments.bought = [...new Set([...payments.bought, offer.id])];
  recordOf(player).bought += offer.amount * POINTS;
  did(player, "recharged", offer.amount * POINTS);
  const drops = gain(player, things);
  player.send("DseRechargeResult", { type: offer.type, list: { drops } });
  player.world.keep(player);
}
