/*
 * Puts one offer on screen and turns the player's tap into requests. SetContent stores an order,
 * and the item and shop rows are looked up from it whenever they are needed, so that one field
 * decides both what is drawn and what is bought. Confirming closes the dialog, checks the cash and
 * then sends; cancelling closes it and tells the asker. Since closing clears the order, both paths
 * take hold of it before they release.
 */
import { registered } from "#engine";
import { ModalType, ObjectState, skinned } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { ShopOpt } from "#protocol/requests/shop";
import { Drop, DropType } from "#rules";
import { Game, GlobalSystem, Purse, type Request, sendTogether } from "#runtime";
import { TopDialog } from "../panels";
import { FloatUI } from "./float-ui";

interface Order {
  thisObj: unknown;
  itemId: number;
  action: Request;
  /** The purchase travels with the action; else the action alone does all. */
  sendCombine: boolean;
  /**
   * Called with thisObj as soon as the requests are handed over; it doesn't wait for a reply.
   */
  yesCall: (() => void) | null;
  noCall: (() => void) | null;
}

/** Offers an item that an action needs and the player lacks: buys one and does the action in one request. */
@registered("game.ui.alert.BuyAndUseUI")
export class BuyAndUseUI extends skinned(TopDialog, "common_buy_use") {
  /**
   * Null while nothing is offered; OnRelease clears it.
   */
  private order: Order | null = null;

  constructor() {
    super();
    this.SetValues({ modalType: ModalType.Block });
  }

  /**
   * May come before the dialog has loaded, when OnLoad draws the stored order, or while it shows,
   * when the new order is drawn at once.
   */
  SetContent(
    thisObj: unknown,
    itemId: number,
    _actionMsgId: number | string,
    action: Request,
    sendCombine = true,
    yesCall: (() => void) | null = null,
    noCall: (() => void) | null = null,
  ): void {
    this.order = { thisObj, itemId, action, sendCombine, yesCall, noCall };
    if (this.State === ObjectState.Ready) this.drawInfo();
  }

  private get itemRow() {
    return this.order && Game.ConfigData.getValue(CfgHead.item, this.order.itemId);
  }

  private get shopRow() {
    return this.itemRow && Game.ConfigData.getValue(CfgHead.shop_data, this.itemRow.shop_id);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.drawInfo();
    this.onTap(this.btnConfirm, this.buy);
    this.onTap(this.btnCancel, this.onTouchBtnClose);
  }

  /**
   * Without an item row nothing changes; without a shop row the item is drawn but the price stays
   * as it was.
   */
  private drawInfo(): void {
    const { itemRow, shopRow } = this;
    if (!itemRow) return;
    this.labelName.text = itemRow.Name_l;
    this.labelDesc.text = itemRow.Remark_l;
    this.item.source = `assets/icon/items/${itemRow.IconBig}.png`;
    this.itemBack.source = `assets/frames/item_${itemRow.Quality}.png`;
    this.quality.source = `assets/frames/item_frame_${itemRow.Quality}.png`;
    if (!shopRow) return;
    this.iconPrice.source = Drop.getDropIcon(shopRow.costType, shopRow.costID);
    this.labelPrice.text = String(shopRow.costValue);
  }

  private async buy(): Promise<void> {
    const { order, shopRow } = this;
    // A price in anything but cash counts as 0 and is refused below: 50 in cash gives 50, 50 of
    // another type gives 0.
    const cost = shopRow?.costType === DropType.Cash ? shopRow.costValue : 0;
    if (!order || !shopRow || cost <= 0) {
      FloatUI.Ins.addErrorText(`Are you kiding me?? cost cash = ${cost}`);
      return;
    }
    // who has too little is asked to recharge, and this offer is over
    this.Release();
    // The check may take a while, so send gets the local order and not the field, which is already
    // null by now.
    if (await GlobalSystem.CostCheck(Purse.Cash, cost)) send(order, shopRow.id);
  }

  override onTouchBtnClose(): void {
    const { order } = this;
    this.Release();
    order?.noCall?.call(order.thisObj);
  }

  override OnRelease(): void {
    this.order = null;
    super.OnRelease();
  }
}

function send({ action, sendCombine, thisObj, yesCall }: Order, shopid: number): void {
  // The purchase stands before the action in the list, as the action uses what it buys.
  if (sendCombine) {
    const purchase = Game.getNewMsg(MsgHead.DceShopOpt, { type: ShopOpt.Buy, shopid, count: 1 });
    // used at once, it is nothing that the player has received
    sendTogether([purchase, action], ({ droplist }) => Drop.dropsIn(droplist));
  } else action.send();
  yesCall?.call(thisObj);
}
