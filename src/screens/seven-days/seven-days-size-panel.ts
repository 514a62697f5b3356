/*
 * Sells the chosen day's offers. Loading the page asks for them; each fitting answer rebuilds the
 * cards from the goods' table rows and the counts bought. A purchase is checked against the
 * player's cash, then sent, and its answer brings the new counts, so nothing is counted here.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DseSevenDayGoals, MsgHead, type TableRow } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { SevenDayGoals } from "#protocol/requests/welfare";
import { Drop, DropType } from "#rules";
import { floatError, floatText, Game, GlobalSystem, Purse, text } from "#runtime";
import { TabPage } from "#uikit";
import { ask, nameOf } from "./days";

/** Other answers come without the goods. */
const OFFERS = [SevenDayGoals.Buy, SevenDayGoals.Offers];

/**
 * `bought` is the server's count, to be held against the row's `Limit`.
 */
interface Offer {
  row: TableRow<"sevendays_exchange">;
  bought: number;
}

class OfferCard extends skinned(ItemRenderer<Offer>, "goods_card") {
  override dataChanged(): void {
    const { row, bought } = this.data;
    this.state = bought === row.Limit ? "soldout" : "up";
    this.goodsTag.visible = false;
    this.goodsName.text = row.Remarks_l;
    // A card has room for one item, so only the gift's first drop is shown.
    this.goodsItem.SetData(Drop.getGiftDropItem(row.GiftID)[0]);
    // With a limit of 2 and 1 bought, 1 is left; the number never falls below 0.
    this.goodsLimit.text = text("activity.leftToBuy", Math.max(0, row.Limit - bought));
    this.btnBuy.icon = Drop.getDropIcon(DropType.Cash, 0);
    this.btnBuy.label = String(row.Cost);
  }
}

/** What one of the seven days sells at a discount. */
@registered("game.ui.sevenDays.SevenDaysSizePanel")
export class SevenDaysSizePanel extends skinned(TabPage, "ui_sevendays_discount") {
  override OnLoad(): void {
    super.OnLoad();
    this.discontGroup.items = [];
    this.listRows(this.discontGroup, OfferCard, { btnBuy: this.buy });
    this.listen(MsgHead.DseSevenDayGoals, this.answered);
    ask(SevenDayGoals.Offers, this.wantedTab);
  }

  private answered({ res, type, day, shopdata }: DseSevenDayGoals): void {
    // Refusals are told before the day is compared, so they are not lost when they concern another
    // day.
    if (res) {
      // `nameOf` counts on through the cycles: day 4 of the third is named 18.
      if (res === Refusal.NotOpen && type === SevenDayGoals.Buy) floatText(text("activity.sevenDayBuy", nameOf(day)));
      else floatError(res);
      return;
    }
    if (day !== this.wantedTab || !OFFERS.includes(type)) return;
    // Goods without a table row are dropped, as a card could show neither name nor price.
    this.discontGroup.items = shopdata.flatMap(({ id, count }): Offer[] => {
      const row = Game.ConfigData.getValue(CfgHead.sevendays_exchange, id);
      return row ? [{ row, bought: count }] : [];
    });
  }

  /**
   * Sends nothing if the cost check fails. The check is awaited, so the request leaves later than
   * the tap.
   */
  private async buy({ row }: Offer): Promise<void> {
    if (!(await GlobalSystem.CostCheck(Purse.Cash, row.Cost))) return;
    ask(SevenDayGoals.Buy, this.wantedTab, row.id);
  }
}
