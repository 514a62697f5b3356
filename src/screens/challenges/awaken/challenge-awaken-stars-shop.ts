/*
 * Lists the star steps, each with a free gift and one for sale. Taps send the step's id to the
 * server, and an answer without an error code redraws the whole list. The rows themselves hold
 * only table data and look up what was taken or bought as they are drawn, so a change shows only
 * after a redraw.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DseNewDugeonOpt, MsgHead, type TableRow } from "#protocol";
import { NewDugeonOpt } from "#protocol/requests/challenges";
import { Challenge, Drop } from "#rules";
import { Game, send, text } from "#runtime";
import { Dialog, fillCells } from "#uikit";
import { awaken } from "./line";

class StarRow extends skinned(ItemRenderer<TableRow<"awaken_star_data">>, "ui_awaken_star_item") {
  override dataChanged(): void {
    const { id, starNum, freeReward, buyReward, bugNum, buyType } = this.data;
    fillCells([this.free1, this.free2, this.free3], Drop.getGiftDropItem(freeReward));
    fillCells([this.buy1, this.buy2, this.buy3], Drop.getGiftDropItem(buyReward));
    this.getNum.text = text("exerciseAwaken.leiji") + starNum;
    this.costNum.text = String(bugNum);
    this.costType.source = Drop.getDropIcon(buyType, 0);
    // A step without an entry counts as neither taken nor bought.
    const { staraward = false, starbuy = false } = awaken()?.shopdata.find((entry) => entry.id === id) ?? {};
    this.haveGet.visible = staraward;
    this.getBtn.visible = !staraward;
    this.getBuy.visible = starbuy;
    this.canBuy.visible = !starbuy;
    // Both buttons open together once the stars of all roads reach the step: 5 stars open a step
    // of 4, 3 stars don't.
    this.getBtn.enabled = this.buyBtn.enabled = starNum <= Challenge.getAllStarNum();
  }
}

/** What the stars of all roads together are worth: one gift to take and one to buy for each step. */
@registered("game.ui.challengeAwaken.ChallengeAwakenStarsShop")
export class ChallengeAwakenStarsShop extends skinned(Dialog, "ui_awaken_star") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.itemGroup, StarRow, {
      getBtn: ({ id }) => this.ask(NewDugeonOpt.ClaimStars, id),
      buyBtn: ({ id }) => this.ask(NewDugeonOpt.BuyStars, id),
    });
    this.listen(MsgHead.DseNewDugeonOpt, ({ res }: DseNewDugeonOpt) => {
      // A refusal changes nothing, so the list stays as it is.
      if (!res) this.draw();
    });
    this.draw();
  }

  private draw(): void {
    this.starNum.text = String(Challenge.getAllStarNum());
    // The table rows are the same at each draw; the list gets a new array, and the rows read the
    // fresh claims from the awaken state.
    this.itemGroup.items = [...Game.ConfigData.getTableArray(CfgHead.awaken_star_data)];
  }

  private ask(type: NewDugeonOpt, param: number): void {
    send(MsgHead.DceNewDugeonOpt, { type, param });
  }
}
