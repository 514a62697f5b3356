/*
 * Lists the boxes of the current cycle as reward rows and asks the server to open one. The rows
 * are drawn from the stored answer, so a tap changes nothing here until a new answer redraws them.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { SevenDayGoals } from "#protocol/requests/welfare";
import { text } from "#runtime";
import { Dialog } from "#uikit";
import { type Reward, RewardRow } from "../reward-row";
import { ask, boxes, today } from "./days";

/** The boxes of the seven days, and what is in them. */
@registered("game.ui.sevenDays.SevenDaysGiftPanel")
export class SevenDaysGiftPanel extends skinned(Dialog, "common_bg") {
  /** The day that is looked at. */
  declare wantedTab: number;

  override OnLoad(): void {
    super.OnLoad();
    this.title.text = text("activity.leijijiangli");
    this.listRows(this.sevendays, RewardRow, { btnClaim: this.claim });
    this.drawOn(this.draw, MsgHead.DseSevenDayGoals);
  }

  private draw(): void {
    // With 45 done and box 1 taken, goals of 20, 40 and 60 give claimed, claim and waiting.
    this.sevendays.items = boxes().map(
      ({ id, goal, gift, isTaken, isReady }): Reward => ({
        id,
        gift,
        state: isTaken ? "claimed" : isReady ? "claim" : "waiting",
        task: text("activity.leijiwancheng", goal),
      }),
    );
  }

  private claim({ id }: Reward): void {
    // Without a chosen day the request names today.
    ask(SevenDayGoals.OpenBox, this.wantedTab || today(), id);
  }
}
