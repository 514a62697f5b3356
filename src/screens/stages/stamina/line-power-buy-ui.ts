/*
 * Lists the provisions that restore action power and lets the player use or buy them. Server
 * messages about items redraw the list and the bar, while a timer keeps the bar alone up to date.
 * Buying goes through a separate panel, and its answer comes back to bought.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseSupplyData, MsgHead } from "#protocol";
import { ItemType } from "#protocol/requests/bag";
import { Drop, type DropDescriptor, PowerBuy, Prop, User } from "#rules";
import { floatText, Game, openPanel, refused, send, text } from "#runtime";
import { Dialog } from "#uikit";
import { LinePowerBuyItem } from "./line-power-buy-item";
import { drawStamina } from "./stamina-bar";

const BUY_AND_USE = 2;

/** Action power: what there is, and what restores it. */
@registered("game.ui.powerBuy.LinePowerBuyUi")
export class LinePowerBuyUi extends skinned(Dialog, "ui_line_power_buy") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, LinePowerBuyItem, { useBtn: this.use, buyBtn: this.buy });
    this.drawOn(this.draw, MsgHead.DseUseItem, MsgHead.DseItemChange);
    this.listen(MsgHead.DseSupplyData, this.bought);
    this.every(500, this.drawBar);
  }

  private draw(): void {
    this.list.items = Prop.getPropArray(ItemType.Provisions);
    this.drawBar();
  }

  private drawBar(): void {
    drawStamina(this, User.getActionPower(), PowerBuy.getLinePowerTime());
  }

  private use({ id }: DropDescriptor): void {
    send(MsgHead.DceUseItem, { tid: id, amount: 1, msgType: 1 });
  }

  private buy({ id }: DropDescriptor): void {
    const param = Game.ConfigData.getValue(CfgHead.item, id)?.shop_id;
    // The request is built here but not sent; the panel receives it with the message id.
    const request = Game.getNewMsg(MsgHead.DceSupplyData, { type: BUY_AND_USE, param });
    openPanel("game.ui.alert.BuyAndUseUI", {}, (offer) =>
      offer.SetContent(this, id, MsgHead.DceSupplyData.id, request, false),
    );
  }

  private bought({ type, res, param }: DseSupplyData): void {
    // Supply answers of other types also arrive here, and only the type that buy sends is handled.
    if (refused(res) || type !== BUY_AND_USE || !param) return;
    this.drawBar();
    const offer = Game.ConfigData.getValue(CfgHead.shop_data, param);
    // Follows the way back from the offer to its item, then to the gift whose first drop gives the
    // restored amount. A missing row skips the bubble, though the bar is already redrawn.
    const item = offer && Game.ConfigData.getValue(CfgHead.item, offer.itemId);
    if (!item) return;
    const [restored] = Drop.getGiftDropItem(item.RandomID);
    floatText(text("world.buyAndAddActionBubble", item.Name_l, restored?.count ?? 0));
  }
}
