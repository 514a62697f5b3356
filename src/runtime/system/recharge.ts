import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { RechargeKind } from "#protocol/requests/recharge";
import { configData } from "../config/game-config-data";
import { edition } from "../edition";
import { onMessage } from "../game-message";
import { text } from "../language";
import { confirm, floatText } from "../notices";

/** So soon after its order, a payment is surely on its way. */
const PAYING = 15_000;
const currenciesForMoney: readonly number[] = [RechargeKind.Cash, RechargeKind.RechargeCash];
/** One order is made at a time. */
let isOrdering = false;
/**
 * When things were ordered that can be had only once. Few tills tell how a payment has ended, and the goods may take long:
 * later on, only the player knows whether he has paid.
 */
const orders = new Map<number, number>();
onMessage(MsgHead.DseRechargeResult, () => orders.clear());

/** Starts the payment of a row of `recharge_data`. */
export async function recharge(id: number | string): Promise<void> {
  const row = configData.getValue(CfgHead.recharge_data, id);
  if (!row) {
    console.error("no recharge has the id", id);
    return;
  }
  const orderedAt = orders.get(row.id);
  if (orderedAt === undefined) await order(row);
  else if (Date.now() - orderedAt < PAYING) floatText(text("recharge.pending"));
  else confirm({ text: text("recharge.payAgain"), yes: () => order(row) });
}

async function order({ id, type, amount, channelid }: TableRow<"recharge_data">): Promise<void> {
  if (isOrdering) return;
  isOrdering = true;
  const isForOnce = !currenciesForMoney.includes(type);
  if (isForOnce) orders.set(id, Date.now());
  // a web server that never answers doesn't end all purchases
  const patience = setTimeout(() => {
    isOrdering = false;
  }, PAYING);
  try {
    const isBegun = await edition().pay?.(String(id), 1, amount, String(channelid));
    if (isBegun === false) orders.delete(id);
  } finally {
    clearTimeout(patience);
    isOrdering = false;
  }
}
