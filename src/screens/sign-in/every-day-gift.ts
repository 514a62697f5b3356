/*
 * Shows an event of seven nightly gifts with a great one at the end, and claims them one request
 * at a time. The server's answers fill `states`, `day` and `hasGrand`, and from these the cells,
 * the lights and the button are drawn. A claim changes nothing on screen by itself; its answer
 * carries the whole state again and runs through the same code as a plain look.
 */
import { registered, skinned } from "#engine";
import { Dates } from "#framework";
import { CfgHead, type DseAnniversarySign, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { AnniversarySign } from "#protocol/requests/welfare";
import { ActivityRegistry, Drop } from "#rules";
import { Game, openPanel, refused, send, text } from "#runtime";
import { CommonTop, FullPanel, fillCells, showGained, TopCommonId } from "#uikit";
import { lightDays } from "../day-lights";
import { endWithEvent } from "../end-with-event";
import { askIfRefused, keepAsking, showTimeLeft } from "../reward-row";

const GRAND_DAY = 7;
/**
 * These are also the states of the cells' skins. "today" covers every open night that isn't taken,
 * earlier ones included.
 */
type State = "later" | "today" | "taken";

/** Seven nights with a gift each, and a great one for the last. */
@registered("game.ui.activity.EveryDayGift")
export class EveryDayGift extends skinned(FullPanel, "ui_everyday_gift") {
  private states: State[] = [];
  /** Of the event, from 1. */
  private day = 0;
  private hasGrand = false;

  override OnLoad(): void {
    super.OnLoad();
    this.states = [];
    this.day = 0;
    for (const [place, cell] of this.nights.entries()) {
      cell.dayText.text = text("activity.dijitian", place + 1);
      cell.dayItem.SetData(this.gifts(place)[0]);
      // The item takes no touches of its own, so that a tap on it counts for the cell.
      cell.dayItem.touchEnabled = cell.dayItem.touchChildren = false;
      this.onTap(cell, () => this.touch(place));
    }
    const { reward0, reward1, reward2, reward3 } = this.grand;
    this.prizeItem.SetData(this.grandGift[0]);
    fillCells([reward0, reward1, reward2, reward3], this.grandGift);
    this.onTap(this.grand, () => (this.hasGrand ? preview(this.grandGift, "taken") : this.claimGrand()));
    // Stays off until the first answer tells whether anything is due.
    this.btnAct.enabled = false;
    this.onTap(this.btnAct, this.claimNext);
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.SevenNights);
    showTimeLeft(this, this.time, EventGroup.SevenNights);
    this.listen(MsgHead.DseAnniversarySign, this.answered);
    keepAsking(this, this.look);
  }

  private get nights() {
    return [this.day_1, this.day_2, this.day_3, this.day_4, this.day_5, this.day_6, this.day_7];
  }

  private get event() {
    return ActivityRegistry.getActOpenTimeItem(EventGroup.SevenNights);
  }

  private get grandGift() {
    return Drop.getGiftDropItem(Number(this.event?.param[0] ?? 0));
  }

  private gifts(place: number) {
    return Drop.getGiftDropItem(Game.ConfigData.getValue(CfgHead.everyday_gift, place + 1)?.gift ?? 0);
  }

  private answered({ res, type, signed, spicalaward, droplist }: DseAnniversarySign): void {
    // Leaves early, so a refusal keeps the states from the last good answer.
    if (refused(res)) return;
    if (type !== AnniversarySign.State) showGained(droplist);
    const start = Number(this.event?.starttime ?? 0);
    if (start) this.day = Dates.GetServerOffDay(start) + 1;
    // On day 3 the places 0 to 2 are open: a first night not yet taken is "today", the fourth is
    // "later". While the event's start is unknown, `day` stays 0 and no night opens.
    this.states = signed.map((isTaken, place) => (isTaken ? "taken" : place < this.day ? "today" : "later"));
    for (const [place, cell] of this.nights.entries()) cell.state = this.states[place];
    // Reads the states that the loop above has just set, so it can't move before it.
    const due = this.nights.filter(({ state }) => state === "today");
    lightDays(this, this.giftgroup, "ui_everyday_gift", due);
    this.hasGrand = spicalaward;
    this.grand.state = spicalaward ? "taken" : this.day >= GRAND_DAY ? "today" : "later";
    this.grand.bigGfitDot.visible = !spicalaward && this.day === GRAND_DAY;
    this.drawButton();
  }

  /** One button for all that waits, night by night, and the great gift at last. */
  private drawButton(): void {
    // `indexOf` gives -1 when nothing waits, which becomes 0; otherwise this is the night counted
    // from 1. Taken, today, today gives 2.
    const next = this.states.indexOf("today") + 1;
    const isGrandDue = this.grand.state === "today";
    this.btnAct.enabled = next > 0 || isGrandDue;
    if (next) this.btnAct.label = text("activity.claimDay", next);
    else this.btnAct.label = text(`activity.${isGrandDue ? "grand" : this.hasGrand ? "nightsDone" : "comeTomorrow"}`);
  }

  private look(): void {
    send(MsgHead.DceAnniversarySign, { type: AnniversarySign.State });
  }

  private claim(type: AnniversarySign, param?: number): void {
    send(MsgHead.DceAnniversarySign, { type, param }, askIfRefused(this, this.look));
  }

  private claimNext(): void {
    const next = this.states.indexOf("today") + 1;
    // The earliest waiting night goes first, and each answer moves the button on to the next. Only
    // when none is left does it claim the great gift.
    if (next) this.claim(AnniversarySign.Claim, next);
    else this.claimGrand();
  }

  private claimGrand(): void {
    this.claim(AnniversarySign.ClaimGrand);
  }

  private touch(place: number): void {
    // Places count from 0 but the server's nights from 1, so the first cell claims night 1. Nights
    // already taken or still to come open a preview instead.
    if (this.states[place] === "today") this.claim(AnniversarySign.Claim, place + 1);
    else preview(this.gifts(place), this.states[place]);
  }
}

const preview = (gift: readonly Drop.DropDescriptor[], state: State) =>
  openPanel("game.ui.alert.CommonPreviewUI", { data: [gift, state === "taken" ? 1 : 0, 0] });
