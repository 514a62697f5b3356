/*
 * Lists the rows of `recharge_daily_special`, each as a pack that is either paid for or free. A
 * row is free when its `recharge_id` finds nothing in `recharge_data`. Payment goes to
 * GlobalSystem and a free pack to `claim`; the DseRechargeOpt that follows sets the items again,
 * so that the rows read anew what was taken.
 */
import { ItemRenderer, skinned } from "#engine";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { FREE_SPECIAL, RechargeOpt } from "#protocol/requests/recharge";
import { Drop, DropType } from "#rules";
import { Game, GlobalSystem, text } from "#runtime";
import { DropLayout, TabPage } from "#uikit";
import { claim, rechargeData } from "./recharge-data";

type Special = TableRow<"recharge_daily_special">;

/** Small packs, each to be had once a day. */
export class RechargePreferentialUI extends skinned(TabPage, "ui_recharge_preferential_part") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.contentGroup, RechargePreferentialItemUI, {
      confirmBtn: ({ recharge_id }) => GlobalSystem.recharge(recharge_id),
      receive: ({ id }) => claim(RechargeOpt.ClaimSpecial, id),
    });
    this.drawOn(this.draw, MsgHead.DseRechargeOpt);
  }

  private draw(): void {
    this.contentGroup.items = Game.ConfigData.getTableArray(CfgHead.recharge_daily_special);
  }
}

export class RechargePreferentialItemUI extends skinned(ItemRenderer<Special>, "ui_recharge_preferential_item") {
  override dataChanged(): void {
    const { id, recharge_id, value, gift_id } = this.data;
    const offer = Game.ConfigData.getValue(CfgHead.recharge_data, recharge_id);
    // A paid pack is looked up by its own id, the free one by FREE_SPECIAL. Before the data has
    // come nothing counts as taken, and both buttons stay disabled.
    const isTaken = rechargeData()?.everydaychargelist.some(({ type }) => type === (offer ? id : FREE_SPECIAL));
    this.state = isTaken ? "taken" : offer ? "pay" : "free";
    this.confirmBtn.enabled = this.receive.enabled = !!rechargeData();
    this.packName.text = offer?.name_l ?? text("recharge.freePack");
    this.value.text = text("recharge.value", value);
    // The currency that comes with the payment is shown before the gift's own items; a free pack
    // has none.
    const cash = offer?.number ? [Drop.getDropItem(DropType.Cash, 0, offer.number)] : [];
    this.rewards.refreshData([...cash, ...Drop.getGiftDropItem(gift_id)], DropLayout.TightRow);
    if (offer) this.confirmBtn.label = text("recharge.RMB") + offer.amount;
  }
}
