import { registered, skinned } from "#engine";
import { Dates } from "#framework";
import { CfgHead, type DseAnniversarySign, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { AnniversarySign } from "#protocol/requests/welfare";
import { ActivityRegistry, Drop } from "#rules";
import { Game, openPanel, refused, send, text } from "#runtime";
import { CommonTop, countDown, FullPanel, showGained, TopCommonId } from "#uikit";

const GRAND_DAY = 7;

/** Seven nights with a gift each, and a great one for the last. */
@registered("game.ui.activity.EveryDayGift")
export class EveryDayGift extends skinned(FullPanel, "ui_everyday_gift") {
  private states: ("later" | "today" | "taken")[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.states = [];
    for (const [place, cell] of this.nights.entries()) {
      cell.dayText.text = text("activity.dijitian", place + 1);
      cell.dayItem.SetData(this.gifts(place)[0]);
      cell.dayItem.touchEnabled = cell.dayItem.touchChildren = false;
      this.onTap(cell, () => this.touch(place));
    }
    const prize = Drop.getGiftDropItem(this.grandGift);
    this.prizeItem.SetData(prize[0]);
    this.grand.dayText.text = text("activity.grand");
    this.grand.dayItem.SetData(prize[1]);
    this.onTap(this.grand, this.claimGrand);
    this.onTap(this.btnAct, this.claimNext);
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.FULIZHONGXIN);
    countDown(this.time, Number(ActivityRegistry.getActOpenTimeItem(EventGroup.SevenNights)?.endtime ?? 0));
    this.listen(MsgHead.DseAnniversarySign, this.answered);
    send(MsgHead.DceAnniversarySign, { type: AnniversarySign.State });
  }

  private get nights() {
    return [this.day_1, this.day_2, this.day_3, this.day_4, this.day_5, this.day_6, this.day_7];
  }

  private get grandGift(): number {
    return Number(ActivityRegistry.getActOpenTimeItem(EventGroup.SevenNights)?.param[0] ?? 0);
  }

  private get day(): number {
    return (
      Dates.GetServerOffDay(Number(ActivityRegistry.getActOpenTimeItem(EventGroup.SevenNights)?.starttime ?? 0)) + 1
    );
  }

  private gifts(place: number) {
    return Drop.getGiftDropItem(Game.ConfigData.getValue(CfgHead.everyday_gift, place + 1)?.gift ?? 0);
  }

  private answered({ res, type, signed, spicalaward, droplist }: DseAnniversarySign): void {
    if (refused(res)) return;
    if (type !== AnniversarySign.State) showGained(droplist);
    this.states = signed.map((isTaken, place) => (isTaken ? "taken" : place < this.day ? "today" : "later"));
    for (const [place, cell] of this.nights.entries()) cell.state = this.states[place];
    this.grand.state = spicalaward ? "taken" : this.day >= GRAND_DAY ? "today" : "later";
    const next = this.states.indexOf("today") + 1;
    this.btnAct.enabled = next > 0 || this.grand.state === "today";
    this.btnAct.label = next
      ? text("activity.claimDay", next)
      : text(`activity.${this.grand.state === "today" ? "grand" : "comeTomorrow"}`);
  }

  private ask(type: AnniversarySign, param?: number): void {
    this.requestOnce(MsgHead.DseAnniversarySign, () => send(MsgHead.DceAnniversarySign, { type, param }));
  }

  private claimNext(): void {
    const next = this.states.indexOf("today") + 1;
    if (next) this.ask(AnniversarySign.Claim, next);
    else this.claimGrand();
  }

  private claimGrand(): void {
    this.ask(AnniversarySign.ClaimGrand);
  }

  private touch(place: number): void {
    if (this.states[place] === "today") this.ask(AnniversarySign.Claim, place + 1);
    else
      openPanel("game.ui.alert.CommonPreviewUI", {
        data: [this.gifts(place), this.states[place] === "taken" ? 1 : 0, 0],
      });
  }
}
