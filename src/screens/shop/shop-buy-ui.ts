import { registered } from "#engine";
import { MsgHead, type ShopUnit } from "#protocol";
import { ShopOpt } from "#protocol/requests/shop";
import { DropType, type Shop } from "#rules";
import { GlobalSystem, Purse, send, text } from "#runtime";
import { BuyDialog, type Offer } from "./buy-dialog";

/** The panel's value `data`. */
export interface ShopBuyData extends Shop.ShopData {
  AlreadyBuy: ShopUnit[];
}

/** `typeLimit` of an offer: what its limit counts for. */
enum Limit {
  Uncounted = 1,
  Day = 2,
  Ever = 3,
}

/** Buys what the shops and the arena sell. Who opened it hears the answer. */
@registered("game.ui.shop.ShopBuyUI")
export class ShopBuyUI extends BuyDialog {
  declare data: ShopBuyData;
  private get offer() {
    return this.data;
  }

  protected readOffer(): Offer {
    const { config, dropData, AlreadyBuy } = this.offer;
    const { costType, costID: costId, costValue: price, countLimit, typeLimit } = config;
    const name = dropData.name ?? "";
    const offer = { thing: dropData, name, costType, costId, price, left: Number.POSITIVE_INFINITY, limit: "" };
    if (countLimit === -1 || typeLimit === Limit.Uncounted) return offer;
    const bought = AlreadyBuy.find(({ shopid }) => shopid === config.id)?.count ?? 0;
    const left = countLimit - bought;
    const isFirst = typeLimit === Limit.Ever && !bought;
    const key = typeLimit === Limit.Day ? "remainingNumber" : isFirst ? "allLeftNumber" : "everyIdNumber";
    // whoever asks for more than there was is refused by the server
    return { ...offer, left: left > 0 ? left : offer.left, limit: text(`shop.${key}`, left) };
  }

  protected async buy(count: number, total: number): Promise<void> {
    const { id, costType } = this.offer.config;
    if (costType === DropType.Cash && !(await GlobalSystem.CostCheck(Purse.Cash, total))) return;
    this.Release();
    send(MsgHead.DceShopOpt, { type: ShopOpt.Buy, shopid: id, count });
  }
}
