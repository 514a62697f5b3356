/*
 * Announces a period in which first purchases count double again, either running or still to come.
 * One id selects both the fixed notice and the time window the server pushed. Everything is drawn
 * from those two on a timer and on each recharge answer, and the button leads on to the recharge
 * panel.
 */
import { registered, skinned } from "#engine";
import { Console, Dates } from "#framework";
import { MsgHead } from "#protocol";
import { RechargeOpt } from "#protocol/requests/recharge";
import { Game, openPanel, send, text } from "#runtime";
import { FullPanel, toggle } from "#uikit";

const CASH = 3;
const COUPONS = 2;

/** The four of them: two tell until when the double purchases last, two when they come. */
const notices: Record<number, { tab: number; isRunning: boolean }> = {
  100050001: { tab: CASH, isRunning: true },
  100060001: { tab: CASH, isRunning: false },
  100070001: { tab: COUPONS, isRunning: true },
  100080001: { tab: COUPONS, isRunning: false },
};

/** The first purchase of each tier counts double once more. */
@registered("game.ui.activity.ActDoubleResetUI")
export class ActDoubleResetUI extends skinned(FullPanel, "ui_recharge_double_reset") {
  /**
   * Has to be set before Load, which refuses to open the panel when it is missing or 0.
   */
  declare wantedTab: number;

  override Load(): void {
    if (this.wantedTab) super.Load();
    else Console.log("Can not find actId!!!");
  }

  override OnLoad(): void {
    super.OnLoad();
    this.shine.play();
    this.draw();
    // Time passes without any message, so the countdown has to be redrawn on its own.
    this.every(500, this.draw);
    this.onTap(this.recharge, () => {
      this.Release();
      openPanel("game.ui.recharge.RechargePanelUI", { panelType: [notices[this.wantedTab]?.tab ?? COUPONS] });
    });
    this.listen(MsgHead.DseRechargeOpt, this.draw);
    send(MsgHead.DceRechargeOpt, { type: RechargeOpt.State });
  }

  private draw(): void {
    const notice = notices[this.wantedTab];
    this.state = notice?.tab === COUPONS ? "coupons" : "cash";
    const windows = Game.GameData.getValue(MsgHead.DsePushTblOpt)?.datalist ?? [];
    const window = windows.find(({ id }) => id === this.wantedTab);
    // The hourglass needs both a notice of the running kind and a known window.
    toggle(this.shalou, !!window && notice?.isRunning);
    this.slogan.text = text(notice?.isRunning ? "activity.doubleNow" : "activity.doubleSoon");
    // Until the window has arrived there is no time to tell, so the line stays empty.
    if (!window || !notice) this.time.text = "";
    else if (notice.isRunning) {
      // Held at 0 once the end has passed: an end of 100 at server time 130 gives 0 and not -30.
      const left = Math.max(0, Number(window.endTime) - Dates.GetServerTime());
      this.time.text = text("activity.doubleReset_1", Dates.Format1(left));
    } else this.time.text = text("activity.doubleReset_2", Dates.Format4(Number(window.startTime)));
  }
}
