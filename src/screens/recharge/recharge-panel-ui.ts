import { registered, skinned } from "#engine";
import { Config } from "#framework";
import { CfgHead, type DseRechargeOpt, MsgHead } from "#protocol";
import { User } from "#rules";
import { Game, refused, text } from "#runtime";
import { CommonTop, FullPanel, showGained, type TabPage, TopCommonId } from "#uikit";
import { askEachDay } from "../each-day";
import { ask } from "./recharge-data";
import { RechargeFunctionUI } from "./recharge-function-ui";
import { RechargeVIPUI } from "./recharge-vip-ui";

/** The first tab, by `panelType`: 1 is the page of the privileges, from 2 on it names what is for sale. */
const VIP = 1;
/** 元 are tenths of what counts for the VIP level. */
const POINTS = 10;

/** Sells for real money: currencies, cards and specials, and shows what the VIP levels bring. */
@registered("game.ui.recharge.RechargePanelUI")
export class RechargePanelUI extends skinned(FullPanel, "ui_recharge_main") {
  readonly goods = new RechargeFunctionUI();
  readonly privileges = new RechargeVIPUI();
  /** The way here: closing leads back to the first page. */
  private trail: TabPage[] = [];

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.RECHARGE);
    this.dialogGroup.visible = !Config.IsAudit;
    this.listen(MsgHead.DseRechargeOpt, this.answered);
    this.listen(MsgHead.DseRechargeResult, ask);
    this.drawOn(this.drawLevel, MsgHead.DseUserInfo);
    this.trail = [];
    this.onTap(this.btnVip, () => this.show(this.privileges));
    this.onTap(this.btnGoods, () => this.show(this.goods));
    askEachDay(this, ask);

    const wanted = this.wantedTab;
    this.goods.tab = wanted < 2 ? undefined : wanted - 2;
    this.show(wanted === VIP ? this.privileges : this.goods);
  }

  private show(page: TabPage): void {
    const [first = page] = this.trail;
    this.trail = first === page ? [page] : [first, page];
    this.state = page === this.goods ? "goods" : "vip";
    this.showPage(page, this.content);
  }

  override onTouchBtnClose(): void {
    if (this.trail.length > 1) this.show(this.trail[0]);
    else super.onTouchBtnClose();
  }

  private drawLevel(): void {
    const { vipLevel, totalbuy } = User.User().info;
    const levels = Game.ConfigData.getTableArray(CfgHead.vip_level);
    const from = levels.find(({ id }) => id === vipLevel)?.exp ?? 0;
    const next = levels.find(({ id }) => id === vipLevel + 1);
    const bought = Math.max(from, totalbuy);
    this.vipText.text = text("recharge.VIP") + vipLevel;
    this.jindu2.percentWidth = next ? (100 * (bought - from)) / (next.exp - from) : 100;
    this.nextText.text = next
      ? text("recharge.toNext", (next.exp - bought) / POINTS, next.id)
      : text("recharge.highest");
  }

  private answered({ res, type, droplist }: DseRechargeOpt): void {
    if (!refused(res, MsgHead.DseRechargeOpt, type)) showGained(droplist);
  }
}
