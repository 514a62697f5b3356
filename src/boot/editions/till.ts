import { registered, skinned } from "#engine";
import { floatText, openPanel, text } from "#runtime";
import { Dialog } from "#uikit";
import { query, send } from "../web-api/reply";

/** An order as the payment service has registered it. */
export interface Order {
  number: string;
  uid: string;
  subject: string;
  money: number;
}

/** How long a late payment takes. */
const LATE = 8;

/**
 * Stands in for the publisher's till on one's own machine: the player chooses how the payment ends. As with a real one,
 * the game server hears of the money from the till and not from the client.
 */
@registered("game.boot.Till")
export class Till extends skinned(Dialog, "payment_till") {
  declare data: Order;
  /** Hears whether it was paid, also when the till is taken away. */
  closed: ((isPaid: boolean) => void) | undefined;
  private isPaid = false;

  override OnLoad(): void {
    super.OnLoad();
    this.isPaid = false;
    this.own(() => this.closed?.(this.isPaid));
    const { subject, money } = this.data;
    this.goodsText.text = text("recharge.tillText", subject, money);
    this.onTap(this.btnPay, () => this.pay(0));
    this.onTap(this.btnLate, () => this.pay(LATE));
    this.onTap(this.btnRefuse, () => this.end("recharge.refused"));
    this.onTap(this.btnCancel, this.onTouchBtnClose);
  }

  override onTouchBtnClose(): void {
    this.end("recharge.cancelled");
  }

  private pay(seconds: number): void {
    const { number: order, uid } = this.data;
    this.isPaid = true;
    this.Release();
    send(`/till?${query({ uid, order, seconds })}`);
    // the goods come by another way, and may take their time
    floatText(text("recharge.pending"));
  }

  private end(message: string): void {
    this.Release();
    floatText(text(message));
  }
}

/** Whether it was paid. */
export const payAtTill = (data: Order) =>
  new Promise<boolean>((closed) => openPanel("game.boot.Till", { data }, (till) => Object.assign(till, { closed })));
