import { skinned } from "#engine";
import { Notice } from "#protocol/requests/common";
import { MOST_AT_ONCE } from "#protocol/requests/shop";
import { Drop, type DropDescriptor, User } from "#rules";
import { floatError, text } from "#runtime";
import { amountStepper, Dialog } from "#uikit";

export interface Offer {
  thing: DropDescriptor;
  name: string;
  costType: number;
  costId: number;
  price: number;
  /** How many may still be bought. */
  left: number;
  /** The text that says so. */
  limit: string;
}

/** Asks how many of one thing to buy: no more than can be paid for, than are left, and than fit into one order. */
export abstract class BuyDialog extends skinned(Dialog, "ui_shop_buy") {
  /** What is told when no more fit into one order. */
  protected readonly fullOrder: number = Notice.NoMoreToBuy;

  protected abstract readOffer(): Offer;
  protected abstract buy(count: number, total: number): void;

  override OnLoad(): void {
    super.OnLoad();
    const { thing, name, costType, costId, price, left, limit } = this.readOffer();
    this.itemComp.SetData(thing);
    this.itemNameTxt.text = name;
    this.ownedTxt.text = text("shop.haveNumber", User.getValueByDropType(thing.type, thing.id));
    this.limitTxt.text = limit;
    this.limitTxt.visible = !!limit;
    this.priceTxt.text = text("shop.priceOfOne", price);
    this.costIcon.source = Drop.getDropIcon(costType, costId);
    const affordable = () =>
      price > 0 ? Math.floor(User.getValueByDropType(costType, costId) / price) : Number.POSITIVE_INFINITY;
    const most = () => Math.max(1, Math.min(affordable(), left, MOST_AT_ONCE));
    const stepper = amountStepper(
      this,
      most,
      () => {
        const isFull = most() === MOST_AT_ONCE && left > MOST_AT_ONCE;
        floatError(affordable() <= most() ? Notice.TooDear : isFull ? this.fullOrder : Notice.NoMoreToBuy);
      },
      (count) => {
        this.totalTxt.text = String(count * price);
      },
    );
    this.onTap(this.btnClose0, this.Release);
    this.onTap(this.confirmBtn, () => this.buy(stepper.amount, stepper.amount * price));
  }
}
