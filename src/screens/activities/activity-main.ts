/*
 * Opens the hub of all events and switches between its four tabs, each of which shows a page in
 * `content`. The first and the last tab share one `ActivityJiHe`, told apart by its static
 * `activityTypeIs`; pushed messages redraw the dots on both, whichever tab is open.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { CommonTop, FullPanel, showGained, type TabPage, TopCommonId, toggle } from "#uikit";
import { ActivityJiHe, isReady } from "./activity-ji-he";
import { showNewMark } from "./new-mark";
import { RechargeDiscountIcon } from "./recharge-discount-icon";
import { RechargeDiscountMain } from "./recharge-discount-main";
import { TeHuiHeJiPanel } from "./te-hui-he-ji-panel";

/** The door to all events. Two of the tabs, 灯市 and 酬宾, list them by the column `actType`. */
@registered("game.ui.activity.ActivityMain")
export class ActivityMain extends skinned(FullPanel, "ui_activity_entrance") {
  readonly events = new ActivityJiHe();
  private readonly tabs: TabPage[] = [this.events, new RechargeDiscountMain(), new TeHuiHeJiPanel(), this.events];

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.activity_entrance_top, TopCommonId.ACTIVITY_MAIN);
    this.shine.play();
    this.drawOn(() => showNewMark(this.animation_new, RechargeDiscountIcon.isnew), MsgHead.DseRedDotInfo);
    this.drawOn(
      () => {
        this.dot_0.visible = isReady(1);
        this.dot_3.visible = isReady(2);
      },
      MsgHead.DseRedDotInfo,
      MsgHead.DseFuncSwitch,
    );
    // a pack that was bought is shown whatever is looked at by then
    this.listen(MsgHead.DseRechargeBonusOpt, ({ res, reward }) => showGained(res ? null : reward));
    // Handed over before the tabs are set up: a refresh without it leaves the bubble unwritten.
    this.events.summary = this.bubbleText;
    this.tabButtons([this.tab_0, this.tab_1, this.tab_2, this.tab_3], this.updateSubPanel);
  }

  private updateSubPanel(tab: number): void {
    // The kind is set before the page is shown, so that a refresh lists the right events;
    // `btnvisible` is read last because that refresh writes it.
    ActivityJiHe.activityTypeIs = tab === 3 ? 2 : 1;
    this.showPage(this.tabs[tab], this.content);
    toggle(this.tab_3, ActivityJiHe.btnvisible);
  }
}
