/*
 * Lets the player choose how many of one exchange row to buy, then closes and sends the purchase.
 * The opener passes the row, the stock left, the player's score and the row's place. These bound a
 * stepper whose callback updates the price and says why the amount cannot rise. The reply is left
 * to whoever listens for it.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { MsgHead, type TableRow } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { PineconeExchange } from "#protocol/requests/games";
import { Drop, Prop } from "#rules";
import { floatError, floatText, send, text } from "#runtime";
import { amountStepper, Dialog } from "#uikit";

const MOST = 99;

export interface ExchangeChoice {
  row: TableRow<"pinecone_exchange_data">;
  left: number;
  score: number;
  place: number;
}

/** How many of them. */
@registered("game.ui.songGuo.SongGuoQueRenUI")
export class SongGuoQueRenUI extends skinned(Dialog, "ui_pinecone_exchange_buy") {
  declare data: ExchangeChoice;
  override OnLoad(): void {
    super.OnLoad();
    const { row, left, score, place } = this.data;
    const item = Drop.getDropItem(row.Type, row.Item, row.Count);
    this.itemComp0.SetData(item);
    this.itemName.text = item.name ?? "";
    if (item.nameColor !== undefined) this.itemName.color = item.nameColor;
    this.nowGetNumberTxt.text = text("shop.haveNumber", Prop.getPropItemCount(row.Item));
    this.ownNumber.text = String(score);
    const affordable = Math.floor(score / row.Score);
    const limit = row.Limits < 0 ? MOST : Math.min(left, MOST);
    // At least 1, even when nothing is affordable. With score 250, Score 100 and left 5,
    // affordable is 2 and so is most.
    const most = Math.max(1, Math.min(affordable, limit));
    let before = 1;
    const stepper = amountStepper(
      this,
      () => most,
      undefined,
      (amount, wanted) => {
        this.costNumber.text = String(amount * row.Score);
        const isShort = affordable <= before;
        const isEnd = wanted >= most && most > 1 && (row.Limits >= 0 || wanted > affordable);
        // Speaks up just on a rise. In a limited row with affordable 10 and left 3, going from 2
        // to 3 already counts as the end and shows NoMoreToBuy, because 10 differs from most.
        if (wanted > before && (isShort || isEnd || before === MOST)) {
          if (isShort || affordable === most) floatText(text("activity.songguobuzu"));
          else floatError(Notice.NoMoreToBuy);
        }
        before = amount;
      },
    );
    this.onTap(this.btnClose0, () => this.Release());
    this.onTap(this.confirmBtn, () => {
      const count = stepper.amount;
      this.Release();
      // place starts at 0, the id sent at 1.
      send(MsgHead.DcePineconeExchangeOpt, { type: PineconeExchange.Buy, exchangeid: place + 1, count });
    });
  }
}
