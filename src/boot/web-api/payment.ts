import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";
import type { Edition } from "../editions/edition";
import { query, send } from "./reply";

export type Offer = TableRow<"recharge_data">;

/** An order as the payment service knows it. */
export interface SignedOrder {
  billno: string;
  sign: string;
  time: number;
}

/** What the shops sell under this id; nothing when it isn't for sale. */
export function findOffer(id: string): Offer | undefined {
  const offer = Game.ConfigData.getValue(CfgHead.recharge_data, id);
  return offer && offer.channelid > 0 ? offer : undefined;
}

/** Registers an order; nothing when the service refuses. */
export async function signOrder(
  { uid = "", openid, channel, region, payUrl }: Edition,
  { id: itemid, name_l: productName, amount: money }: Offer,
  path: string,
  publisher: { appid?: string } = {},
): Promise<SignedOrder | null> {
  const values = query({ uid, ...publisher, openid, channel, itemid, region, productName, money });
  const reply = await send<SignedOrder>(`${payUrl + path}?${values}`, null, "post");
  return reply.code === 0 ? reply.content : null;
}
