/*
 * Shows one timed pack with its countdown and sells it. Loading copies the pack and its end from
 * the stored offer, and the display keeps to these copies. isOver compares them with the newest
 * offer, so a pack that has been replaced stays visible but can't be bought. An accepted purchase
 * closes the panel.
 */
import { registered, skinned } from "#engine";
import { DAY, Dates, HOUR, NewLogin } from "#framework";
import { CfgHead, type DseTimeLimitGiftData, MsgHead, type TableRow } from "#protocol";
import { TimedGift } from "#protocol/requests/events";
import { Activity, Drop } from "#rules";
import { floatText, Game, refused, send, text } from "#runtime";
import { Dialog, DropLayout, showGained, toggle } from "#uikit";
import { paysIn } from "../questions";

/** One pack until a deadline. It stays the same while the panel is open. */
@registered("game.ui.activity.TimeGiftMain")
export class TimeGiftMain extends skinned(Dialog, "ui_timed_gift") {
  private pack: TableRow<"timed_gift"> | undefined;
  private end = 0;

  override OnLoad(): void {
    super.OnLoad();
    // TimeGiftIcon copies this mark on loading; once it is cleared, the pack doesn't open by
    // itself again.
    Activity.timedGift.isNew = false;
    const { timegiftid = 0, endtime } = Game.GameData.getValue(MsgHead.DseTimeLimitGiftData) ?? {};
    this.pack = Game.ConfigData.getValue(CfgHead.timed_gift, timegiftid);
    this.end = Number(endtime);
    this.buyBtn.label = String(this.pack?.Price ?? "");
    this.dropItemList.refreshData(this.pack ? Drop.getGiftPorp(this.pack.GiftID) : [], DropLayout.TightRow);
    this.shine.play();
    // Without an end time the difference is NaN, which becomes 0 here, as does a deadline that has
    // passed.
    this.showTime(Math.max(0, this.secondsLeft || 0));
    this.every(200, this.countDown);
    this.onTap(this.buyBtn, this.buy);
    this.listen(MsgHead.DseTimeLimitGiftData, this.answered);
    // bought, and the answer was lost
    this.listen(NewLogin, () => this.isOver && this.Release());
  }

  private get secondsLeft(): number {
    return this.end - Dates.GetServerTime();
  }

  private countDown(): void {
    if (this.secondsLeft > 0) this.showTime(this.secondsLeft);
  }

  /** The hours have two digits; more of them are told as days. */
  private showTime(seconds: number): void {
    // 99.5 hours are shown as hours; 120.5 hours become 5 days and 00:30:00.
    const days = seconds < 100 * HOUR ? 0 : Math.floor(seconds / DAY);
    toggle(this.days, days > 0);
    this.days.text = Dates.Format2(days * DAY);
    // Reversed, so that place 0 is the last digit of the seconds: 01:02:05 gives chip_0 a 5 and
    // chip_4 a 1.
    const digits = Dates.Format1(seconds - days * DAY)
      .replaceAll(":", "")
      .split("")
      .reverse();
    const chips = [this.chip_0, this.chip_1, this.chip_2, this.chip_3, this.chip_4, this.chip_5];
    for (const [place, chip] of chips.entries()) chip.setNum(Number(digits[place] ?? 0));
  }

  /** The server sells what it offers by then, which may be another pack. */
  private get isOver(): boolean {
    const offered = Game.GameData.getValue(MsgHead.DseTimeLimitGiftData)?.timegiftid;
    // Negated rather than written as <= 0, so that a NaN counts as over too.
    return !(this.secondsLeft > 0) || offered !== this.pack?.id;
  }

  private async buy(): Promise<void> {
    if (!this.pack) return;
    const { Price } = this.pack;
    // The question may stay open past the deadline or a change of the offer, so isOver is read
    // again after the wait. If it is over already, nothing is asked.
    if (!this.isOver && !(await paysIn(this, Price, text("common.useCash", Price)))) return;
    if (this.isOver) floatText(text("activity.activityEnd"));
    else send(MsgHead.DceTimeLimitGiftData, { type: TimedGift.Buy });
  }

  private answered({ res, type, droplist }: DseTimeLimitGiftData): void {
    if (!refused(res, MsgHead.DsePlatActivity, type) && type === TimedGift.Buy) {
      showGained(droplist);
      this.Release();
    }
  }
}
