/*
 * Offers one more die at a price that depends on how many purchases are left. draw fills the panel
 * and keeps the price, buy checks the purse for that price and sends the order, and answered
 * closes the panel on success or draws it again after another reply.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { type DseTownPatrolOpt, MsgHead } from "#protocol";
import { Privilege } from "#protocol/requests/options";
import { TownPatrol } from "#protocol/requests/patrol";
import { privilege } from "#rules";
import { floatText, Game, GlobalSystem, Purse, send, text } from "#runtime";
import { Dialog } from "#uikit";
import { patrolBase } from "./board";

/** Sells a die to who has none left. */
@registered("game.ui.town.TownPurchaseUI")
export class TownPurchaseUI extends skinned(Dialog, "ui_town_purchasedice") {
  private price = 0;

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.confirmBtn, this.buy);
    this.listen(MsgHead.DseTownPatrolOpt, this.answered);
    this.draw();
  }

  private draw(): void {
    const info = Game.GameData.getValue(MsgHead.DseTownPatrolOpt)?.patrolinfo;
    if (!info) {
      floatText(text("errorCode.msgNULL", "2x0002"));
      this.Release();
      return;
    }
    const allowed = privilege(Privilege.DicePurchases);
    const prices = patrolBase()?.PatrolCost ?? [];
    // Purchases used so far pick the price: with 5 allowed and 3 left the index is 2, the third
    // price. Past the end of the table the last price goes on, so 5 used with 4 prices reads index
    // 3.
    this.price = prices[Math.min(allowed - info.remainbuy, prices.length - 1)];
    this.ownCount.text = String(info.patrolspells);
    this.remaindTimes.text = String(info.remainbuy);
    this.confirmBtn.label = String(this.price);
    this.recovery.text = text("town.recoveryTime", info.recoverinterval / 60);
  }

  private async buy(): Promise<void> {
    if (!(await GlobalSystem.CostCheck(Purse.Cash, this.price))) return;
    send(MsgHead.DceTownPatrolOpt, { type: TownPatrol.BuyDie });
  }

  private answered({ res, type }: DseTownPatrolOpt): void {
    if (!res && type === TownPatrol.BuyDie) {
      floatText(text("common.buy_complate"));
      this.Release();
    } else this.draw();
  }
}
