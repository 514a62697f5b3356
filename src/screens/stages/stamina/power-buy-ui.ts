/*
 * Fills the vitality dialog: a row for each food item, the bar with its countdown, the price of a
 * purchase and the VIP level at which more of them open up. Messages about items, supplies and the
 * player redraw all of it, while a timer redraws only the bar and the meal hint.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { ItemType } from "#protocol/requests/bag";
import { type DropDescriptor, PowerBuy, Prop, User } from "#rules";
import { floatText, openPanel, text } from "#runtime";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import { Dialog, Dot, DotKind } from "#uikit";
import { PowerBuyItem } from "./power-buy-item";
import { nextVip } from "./purchases";
import { drawStamina } from "./stamina-bar";

/** Vitality: what there is, what restores it, and what more of it costs. */
@registered("game.ui.powerBuy.PowerBuyUi")
export class PowerBuyUi extends skinned(Dialog, "ui_power_buy") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, PowerBuyItem, { useBtn: this.use });
    this.onTap(this.btnBuyPower, () => openPanel("game.ui.powerBuy.PowerBuyAlertUI"));
    this.drawOn(this.draw, MsgHead.DseUseItem, MsgHead.DseSupplyData, MsgHead.DseItemChange, MsgHead.DseUserInfo);
    // The red dot behind the meal hint isn't among the messages above, so this poll is what picks
    // it up, within half a second.
    this.every(500, this.drawBar);
  }

  private draw(): void {
    this.list.items = Prop.getPropArray(ItemType.Food);
    this.drawBar();
    const { money, powerBuyCount, buyMaxNum } = PowerBuy.getGlobalInfo();
    // With a limit of 2 and 2 bought, 2 > 2 is false and noneTimes shows.
    const canBuy = buyMaxNum > PowerBuy._power.count;
    this.haveTimes.visible = canBuy;
    this.noneTimes.visible = !canBuy;
    this.costMoney.text = String(money);
    this.getPower.text = String(powerBuyCount);
    const next = nextVip();
    this.b.text = next ? text("shop.powerBuy_1", next.level) : text("shop.powerBuy_2");
  }

  private drawBar(): void {
    drawStamina(this, User.getVitality(), PowerBuy.getPowerRecTime());
    this.mealNow.visible = Dot.GetDotState(DotKind.Function, ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILY_VITALITY_SUPPLY).dot;
    this.mealLater.visible = !this.mealNow.visible;
  }

  /**
   * Refuses only when exactly 0 uses are left; another number goes on to the batch panel.
   */
  private use({ type, id }: DropDescriptor): void {
    if (Prop.getServerUsePropNum(type, id) === 0) floatText(text("common.usePropLimit"));
    else openPanel("game.ui.bagSystem.batchUse.BatchUse", { data: [type, id] });
  }
}
