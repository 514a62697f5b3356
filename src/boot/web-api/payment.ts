import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";
import type { Edition } from "../editions/edition";
import { query, send } from "./reply";

/** What is to be paid for, and the number under which the payment service knows it. */
export interface SignedOrder {
  billno: string;
  sign: string;
  time: number;
  offer: TableRow<"recharge_data">;
}

/** Registers an order; nothing when there is nothing to sell, or the service refuses. */
export async function signOrder(edition: Edition, id: string, appid = ""): Promise<SignedOrder | null> {
  const offer = Game.ConfigData.getValue(CfgHead.recharge_data, id);
  if (!offer || offer.channelid <= 0) return null;
  const { uid = "", openid, channel, region, payUrl } = edition;
  const { name_l: productName, amount: money } = offer;
  const values = query({ uid, appid, openid, channel, itemid: id, region, productName, money });
  const reply = await send<Omit<SignedOrder, "offer">>(`${payUrl}/marlux/sign?${values}`, null, "post");
  return reply.code === 0 ? { ...reply.content, offer } : null;
}
