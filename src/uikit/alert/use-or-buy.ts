import type { MessageHead, MessageName, MessageTypes } from "#protocol";
import { CfgHead } from "#protocol";
import { Drop, DropType, Prop } from "#rules";
import { Game, openPanel } from "#runtime";

/** What an action that takes one item costs: the item, or its price in the shop for who has none. */
export function priceOfUse(itemId: number): { haveCount: number; icon: string; count: number } {
  const haveCount = Prop.getPropItemCount(itemId);
  if (haveCount > 0) return { haveCount, icon: Drop.getDropIcon(DropType.Item, itemId), count: 1 };
  const offer = Game.ConfigData.getValue(
    CfgHead.shop_data,
    Game.ConfigData.getValue(CfgHead.item, itemId)?.shop_id ?? 0,
  );
  if (!offer) return { haveCount: 0, icon: "", count: 0 };
  return { haveCount: 0, icon: Drop.getDropIcon(offer.costType, offer.costID), count: offer.costValue };
}

/** Sends a request that takes one item. Who has none is offered one, and the purchase goes with the request. */
export function useOrBuy<N extends MessageName>(
  itemId: number,
  head: MessageHead<N>,
  fields: Partial<MessageTypes[N]>,
): void {
  const request = Game.getNewMsg(head, fields);
  if (Prop.getPropItemCount(itemId) > 0) request.send();
  else openPanel("game.ui.alert.BuyAndUseUI", {}, (offer) => offer.SetContent(null, itemId, head.id, request));
}
