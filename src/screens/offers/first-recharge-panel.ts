/*
 * Two dialogs for the gift of the first recharge, which share the claim request and the gift's
 * contents. Both first draw state 0, then ask the server and follow its answers: pay while the
 * gift is still coming, claim while it waits, or see that it is taken. They differ after a claim:
 * the first shows the configured gift and stays open, the second shows what the answer brought and
 * closes.
 */
import { registered, skinned } from "#engine";
import { Config } from "#framework";
import { CfgHead, type DseFirstRechargeData, MsgHead } from "#protocol";
import { GiftState } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import { FirstRecharge } from "#protocol/requests/recharge";
import { Drop, option } from "#rules";
import { Game, GlobalSystem, openPanel, refused, send } from "#runtime";
import { BagManager, Dialog, DropLayout, showGained, toggle } from "#uikit";

/**
 * A function and not a constant, so the option is looked up each time the gift is needed.
 */
const giftDrops = () => Drop.getGiftDropItem(option(Option.FirstRechargeGift));
const claim = () => send(MsgHead.DceFirstRechargeData, { type: FirstRecharge.Claim });

/** The gift of the first recharge, and the way to it. */
@registered("game.ui.activity.FirstRechargePanel")
export class FirstRechargePanel extends skinned(Dialog, "ui_first_recharge") {
  override OnLoad(): void {
    // Leaves before the base class loads, so under audit no listener is set and no request is
    // sent.
    if (Config.IsAudit) {
      this.Release();
      return;
    }
    super.OnLoad();
    this.shine.play();
    // The server has not answered yet, so the gift is drawn with state 0 for now.
    this.draw(0);
    this.onTap(this.getBtn, claim);
    this.onTap(this.rechargeBtn, () => {
      this.Release();
      openPanel("game.ui.recharge.RechargePanelUI", { panelType: [3, 2] });
    });
    this.listen(MsgHead.DseFirstRechargeData, this.answered);
    send(MsgHead.DceFirstRechargeData, { type: FirstRecharge.State });
  }

  private answered({ res, type, state }: DseFirstRechargeData): void {
    // The rewards window opens for a claim that was not refused; a plain state answer skips it.
    // The buttons are redrawn in either case.
    if (!refused(res, MsgHead.DseFirstRechargeData, type) && type === FirstRecharge.Claim)
      BagManager.OpenMultipleRewards([...giftDrops()]);
    this.draw(state);
  }

  private draw(state: number): void {
    // The three parts each belong to one state, so the button for recharging gives way to the one
    // for claiming, and that to the mark.
    toggle(this.rechargeBtn, state === GiftState.Coming);
    toggle(this.getBtn, state === GiftState.Waiting);
    toggle(this.taken, state === GiftState.Taken);
    this.gifts.refreshData(giftDrops(), DropLayout.TightRow);
  }
}

/** The same where one pays without a recharge panel. */
@registered("game.ui.activity.FirstRechargePanelNew")
export class FirstRechargePanelNew extends skinned(Dialog, "ui_first_recharge_new") {
  override OnLoad(): void {
    super.OnLoad();
    this.shine.play();
    this.showState(0);
    // Pairs each button with the id of its goods; the same id finds the price and starts the
    // payment.
    const prices = [
      [this.rechargeBtn6, 2001],
      [this.rechargeBtn30, 2002],
      [this.rechargeBtn98, 3001],
      [this.rechargeBtn198, 2004],
    ] as const;
    for (const [button, id] of prices) {
      const goods = Game.ConfigData.getValue(CfgHead.recharge_data, id);
      // Goods missing from the table hide their button, so the label made without an amount is not
      // seen.
      button.visible = !!goods;
      button.label = `¥${goods?.amount}`;
      this.onTap(button, () => GlobalSystem.recharge(id));
    }
    this.onTap(this.btnGet, claim);
    this.listen(MsgHead.DseFirstRechargeData, this.answered);
    // one pays here, and then the gift is ready
    this.drawOn(() => send(MsgHead.DceFirstRechargeData, { type: FirstRecharge.State }), MsgHead.DseRechargeResult);
  }

  private answered({ res, type, state, droplist, rechargeid }: DseFirstRechargeData): void {
    // A successful claim ends here: the gains are shown, the panel closes, and nothing below is
    // drawn any more.
    if (!refused(res, MsgHead.DseFirstRechargeData, type) && type === FirstRecharge.Claim) {
      showGained(droplist);
      this.Release();
      return;
    }
    const paid = Game.ConfigData.getValue(CfgHead.recharge_data, rechargeid);
    // Fifty for each unit of the amount paid, so an amount of 6 shows 300. Without a matching
    // purchase the number in the skin stays.
    if (paid) this.gogokCount.text = String(50 * paid.amount);
    this.showState(state);
    this.gifts.refreshData(giftDrops(), DropLayout.TightRow);
  }

  /** The paper is as tall as what there is to do. */
  private showState(state: number): void {
    toggle(this.rechargeGroup, state === GiftState.Coming);
    toggle(this.getGroup, state === GiftState.Waiting);
    toggle(this.taken, state === GiftState.Taken);
  }
}
