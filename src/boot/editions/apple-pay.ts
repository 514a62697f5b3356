/*
 * Takes a purchase through Apple's store by alternating between the native shell and the payment
 * server. `getEncodeUrl` has the shell encode the order, `onEncodeUrl` fetches a bill for it,
 * `checkBillNoMd5` compares signatures, and `startPay` opens the payment. The steps pass their
 * data on in fields of one shared instance, so a second purchase begun meanwhile overwrites the
 * first. `productId` and `productCount` aren't set here and must be in place before `startPay`.
 */
import { registered } from "#engine";
import { busySpinner, callShell } from "#framework";
import { confirm, text } from "#runtime";
import { send, type WebReply } from "../web-api/reply";
import { edition } from "./edition";

type Bill = WebReply<{ billno: string; sign: string }>;

/**
 * The answer comes later through `done`; an error is only logged under the action's name.
 */
const ask = (action: string, value: string, done: (answer: string) => void) =>
  callShell(done, (error) => console.error(`${action}:`, error), "Tarvel", action, [value]);

/** Payment in Apple's own store, step by step. Editions pay through the publisher instead: only who wants this one calls it. */
@registered("GNativeApplepay")
export class GNativeApplepay {
  private static instance?: GNativeApplepay;
  billUrlParams = "";
  billno = "";
  sign = "";
  productId = "";
  productCount = 1;

  static get Instance(): GNativeApplepay {
    GNativeApplepay.instance ??= new GNativeApplepay();
    return GNativeApplepay.instance;
  }

  getEncodeUrl(...[first, second, third, fourth, fifth]: (string | number)[]): void {
    // Values a to e become "a,0,b,c,d,0,e". The string is kept because the shell must later sign
    // exactly what it encoded.
    this.billUrlParams = [first, 0, second, third, fourth, 0, fifth].join();
    ask("applepayGetEncodeUrl", this.billUrlParams, (encoded) => this.onEncodeUrl(encoded));
  }

  async onEncodeUrl(encoded: string): Promise<void> {
    const bill: Bill = await send(`${edition().payUrl}/ios/secure/billno/create?paramters=${encoded}`, null, "post");
    // without a connection the player has heard of it
    if (bill.code !== -1) this.checkBillNoMd5(bill);
  }

  /** The plugin signs the bill, too: both must agree. */
  checkBillNoMd5({ code, content }: Bill): void {
    if (code !== 0) {
      busySpinner()?.stopLoading();
      confirm({ text: text("common.buy_error") });
      return;
    }
    // Stored before asking, since the callback compares the shell's answer with `this.sign`.
    Object.assign(this, { billno: content.billno, sign: content.sign });
    ask("applepayCheckBillNoMd5", this.billUrlParams, (sign) => {
      // Differing signatures start no payment, but the spinner stops in both cases.
      if (sign === this.sign) this.startPay();
      busySpinner()?.stopLoading();
    });
  }

  startPay(): void {
    const { payUrl, channel } = edition();
    const order = {
      billno: this.billno,
      appstoreUrl: `${payUrl}/ios/payCallback`,
      productId: `P_${this.productId}`,
      count: this.productCount,
      payChannel: channel,
      loginChannel: channel,
    };
    ask("applepayStartPay", JSON.stringify(order), () => {});
  }
}
