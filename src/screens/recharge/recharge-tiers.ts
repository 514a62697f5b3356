/*
 * Shows the `recharge_data` rows of one kind as a list of prices, where a tap on a row starts the
 * payment. The kind is fixed when the page is made, so one class serves several currencies. Each
 * DseRechargeOpt fills the list again, since the bonus picture depends on what was bought before.
 */
import { ItemRenderer, skinned } from "#engine";
import { Config } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { RechargeKind } from "#protocol/requests/recharge";
import { Game, GlobalSystem, text } from "#runtime";
import { TabPage } from "#uikit";
import { rechargeData } from "./recharge-data";

/** Amounts of a currency at their prices. */
export class RechargeTiers extends skinned(TabPage, "ui_recharge_tiers") {
  constructor(private readonly kind: RechargeKind) {
    super();
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, RechargeItem1UI, {}, ({ id }) => GlobalSystem.recharge(id));
    this.scroller.scrollV = 0;
    this.drawOn(this.draw, MsgHead.DseRechargeOpt);
  }

  private draw(): void {
    // Rows with `audit` 1 are shown in audit only.
    const isOnSale = ({ audit }: TableRow<"recharge_data">) => Config.IsAudit || audit !== 1;
    this.list.items = Game.ConfigData.getTableArray(CfgHead.recharge_data).filter(
      (row) => row.type === this.kind && isOnSale(row),
    );
  }
}

/** One price, and what comes on top of it: more the first time than later. */
export class RechargeItem1UI extends skinned(ItemRenderer<TableRow<"recharge_data">>, "ui_recharge_item") {
  override dataChanged(): void {
    const { id, type, number, amount, recharge_pictures, ...offer } = this.data;
    // Compared with false on purpose: before the data has come the result is undefined, and a
    // first-time bonus must not be promised then.
    const isFirst = rechargeData()?.rechargeid.includes(id) === false;
    // A tier with giving_picture "double" and giving_subsequent 0 shows "double" until its id is
    // in `rechargeid`, and no picture after that.
    const bonus = isFirst ? offer.giving_picture : offer.giving_subsequent > 0 && offer.recharge_giving_pictures;
    this.giving.visible = !!bonus;
    if (bonus) this.giving.source = `assets/ui/recharge/${bonus}.png`;
    this.guiyu.source = `assets/ui/recharge/${recharge_pictures}.png`;
    this.guiyunumber.text = number + text(type === RechargeKind.Cash ? "recharge.gouyu" : "recharge.guiyu");
    this.money.label = text("recharge.RMB") + amount;
  }
}
