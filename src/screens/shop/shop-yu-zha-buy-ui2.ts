/*
 * Fills the common buying dialog with the pieces of one spirit, priced in decrees and bounded by
 * what the VIP level still allows today. Confirming closes the dialog and sends the order if the
 * decrees cover it.
 */
import { registered } from "#engine";
import { MsgHead } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { DecreeShopOpt } from "#protocol/requests/shop";
import { Currency, DropType, User } from "#rules";
import { floatError, send, text } from "#runtime";
import { BuyDialog, type Offer } from "./buy-dialog";
import { type FragmentGoodsData, piecesLeft } from "./pieces";

const FULL_ORDER = 2904;

/** Buys pieces of a spirit for decrees. */
@registered("game.ui.shop.ShopYuZhaBuyUI2")
export class ShopYuZhaBuyUI2 extends BuyDialog {
  declare data: FragmentGoodsData;
  protected override readonly fullOrder = FULL_ORDER;

  private get offer() {
    return this.data;
  }

  protected readOffer(): Offer {
    const { config, dropData } = this.offer;
    const left = piecesLeft(config);
    return {
      thing: dropData,
      name: config.name_l,
      costType: DropType.Currency,
      costId: Currency.Decree,
      price: config.discountCost,
      left,
      limit: Number.isFinite(left) ? text("shop.remainingNumber", left) : "",
    };
  }

  protected buy(count: number, total: number): void {
    this.Release();
    // The dialog offers at least one piece even to a player who can't pay. With 5 decrees and a
    // price of 10 the total is 10, so the notice appears and nothing is sent.
    if (User.getValueByDropType(DropType.Currency, Currency.Decree) < total) floatError(Notice.TooLittleDecree);
    else send(MsgHead.DceNewDecreeShopOpt, { type: DecreeShopOpt.Buy, index: this.offer.config.id, count });
  }
}
