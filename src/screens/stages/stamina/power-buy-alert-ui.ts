/*
 * Shows the price and yield of a vitality purchase and buys on confirmation. On loading, offer
 * checks whether a purchase is possible and closes the dialog if not. Supply answers redraw the
 * figures while it is open.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { Notice, Refusal } from "#protocol/requests/common";
import { PowerBuy } from "#rules";
import { floatError, GlobalSystem, Purse, text } from "#runtime";
import { Dialog } from "#uikit";
import { nextVip } from "./purchases";

/** Asks before vitality is bought. */
@registered("game.ui.powerBuy.PowerBuyAlertUI")
export class PowerBuyAlertUI extends skinned(Dialog, "ui_power_buy_true") {
  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.btnConfirm, this.buy);
    this.onTap(this.btnCancel, this.onTouchBtnClose);
    this.listen(MsgHead.DseSupplyData, this.draw);
    this.offer();
  }

  private async offer(): Promise<void> {
    this.draw();
    const { money, buyMaxNum } = PowerBuy.getGlobalInfo();
    if (PowerBuy._power.count >= buyMaxNum) floatError(Refusal.NoPurchasesLeft);
    else if (!money) floatError(Refusal.NoCash);
    else if (await GlobalSystem.CostCheck(Purse.Cash, money)) return;
    // Reached when no purchases are left, when the price is 0, or when the cost check fails. Only
    // a passed check returns earlier and keeps the dialog open.
    this.Release();
  }

  private draw(): void {
    const { money, powerBuyCount, buyMaxNum } = PowerBuy.getGlobalInfo();
    const { count } = PowerBuy._power;
    this.costNumber.text = String(money);
    this.getPower.text = String(powerBuyCount);
    this.buyNumber.text = text("shop.powerBuyTimes", count, buyMaxNum - count);
    const next = nextVip();
    this.vipAndNumber.text = next ? text("shop.powerBuyVip", next.level, next.more) : "";
  }

  private buy(): void {
    PowerBuy.buy(({ res }) => {
      // A result of 0 falls through to the success notice; the dialog closes in either case.
      floatError(res || Notice.Bought);
      this.Release();
    });
  }
}
