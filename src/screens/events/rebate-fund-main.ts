/*
 * Sells three funds and shows what they pay back by day, in two views that slide sideways in a
 * clipped window. `fund` says whose days are drawn, and `isKnown` and `isPaying` together decide
 * whether the buy buttons work. A query turns the buttons off until its reply arrives; that reply
 * also tells which fund is owned and, if this is news, which view to show. The days are drawn from
 * the reply stored in `Game.GameData`, so they can also be drawn when the player merely looks at a
 * fund.
 */
import { Ease, ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DseRebateFund, MsgHead, type TableRow } from "#protocol";
import { RebateFund } from "#protocol/requests/events";
import { Drop, DropType } from "#rules";
import { floatError, Game, GlobalSystem, send, text } from "#runtime";
import { Dialog, showGained } from "#uikit";
import { askIfRefused, keepAsking } from "../reward-row";

/**
 * One config row with the state to show for it; "preview" is used as long as no day has a state
 * from the server.
 */
interface Day {
  row: TableRow<"rebate_fund">;
  state: "preview" | "waiting" | "claim" | "claimed";
}

/** What each fund costs is the row of `recharge_data` with its number. */
const FUNDS = [7001, 7002, 7003];
/**
 * The server's states count from 1, so 2 means "claim" here.
 */
const STATES = ["waiting", "claim", "claimed"] as const;
/**
 * Milliseconds during which the buy buttons stay off once a payment has been started.
 */
const WAIT_AFTER_BUYING = 15_000;

const daysOf = (fund: number) =>
  Game.ConfigData.getTableArray(CfgHead.rebate_fund).filter(({ cashID }) => cashID === FUNDS[fund]);

/** Three funds, each paid for once, which pay back day by day. The days of one lie to the right of all three. */
@registered("game.ui.activity.RebateFundMain")
export class RebateFundMain extends skinned(Dialog, "ui_rebate_fund") {
  /**
   * Index into `FUNDS`, not the recharge id. The lists of buttons and texts below must keep the
   * same order.
   */
  private fund = 0;
  /** The fund that the player has, as it was last told. */
  private bought: number | undefined;
  private isPaying = false;
  /** The latest query has succeeded: who has a fund already could pay for it again. */
  private isKnown = false;

  override OnLoad(): void {
    super.OnLoad();
    // The views lie side by side, so without the clip the one that is slid out would show beside
    // the window.
    this.window.clip = { x: 0, y: 0, width: this.window.width, height: this.window.height };
    this.slide("funds", 0);
    // Undefined differs from every id, even from the 0 of a player without a fund, so the first
    // state reply counts as news and sets the view.
    this.bought = undefined;
    this.isPaying = false;
    this.showPrices();
    for (const [fund, button] of this.buyButtons.entries()) this.onTap(button, () => this.buy(fund));
    for (const [fund, button] of [this.charge30detail, this.charge68detail, this.charge98detail].entries()) {
      this.onTap(button, () => this.showDays(fund));
    }
    this.onTap(this.backBtn, () => this.slide("funds"));
    this.listRows(this.itemGroup, FundDay, { getBtn: this.claim });
    this.listen(MsgHead.DseRebateFund, this.answered);
    keepAsking(this, this.ask);
    send(MsgHead.DceRebateFund, { optype: RebateFund.Seen });
  }

  private ask(): void {
    // Turned off before sending, so if the query fails the buttons stay off until a later one
    // succeeds.
    this.isKnown = false;
    this.offer();
    send(MsgHead.DceRebateFund, { optype: RebateFund.State });
  }

  private showPrices(): void {
    const words = [this.fund30, this.fund68, this.fund98];
    for (const [fund, button] of this.buyButtons.entries()) {
      const days = daysOf(fund);
      const sum = days.reduce((sum, { gogok }) => sum + gogok, 0);
      words[fund].text = text("activity.fundReturns", days.length, sum);
      button.label = `¥${Game.ConfigData.getValue(CfgHead.recharge_data, FUNDS[fund])?.amount}`;
    }
  }

  private get buyButtons() {
    return [this.charge30, this.charge68, this.charge98];
  }

  private answered({ res, optype, rechargeid, reward }: DseRebateFund): void {
    if (res) {
      floatError(res, MsgHead.DsePlatActivity, optype);
    } else if (optype === RebateFund.State) {
      const isBought = rechargeid > 0;
      this.isKnown = true;
      this.offer();
      this.backBtn.visible = !isBought;
      // whoever reads on isn't thrown back by an answer that changes nothing
      const isNews = rechargeid !== this.bought;
      this.bought = rechargeid;
      // 7002 gives index 1. An id that isn't in `FUNDS` gives -1, which is raised to 0, so that
      // the first fund is drawn.
      if (isNews) this.fund = isBought ? Math.max(0, FUNDS.indexOf(rechargeid)) : 0;
      this.drawDays();
      // With 0 ms the view is set at once rather than seen sliding.
      if (isNews) this.slide(isBought ? "days" : "funds", 0);
    } else if (optype === RebateFund.Claim) {
      this.drawDays();
      showGained(reward);
    }
  }

  private drawDays(): void {
    // Before any reply is stored the list is empty, and the days are drawn as previews.
    const { state = [] } = Game.GameData.getValue(MsgHead.DseRebateFund) ?? {};
    const rows = daysOf(this.fund);
    // Going through the wanted states in turn puts claimable days first and claimed ones last.
    // States whose id isn't a day of the drawn fund drop out.
    const bought = (["claim", "waiting", "claimed"] as const).flatMap((wanted) =>
      state
        .filter((day) => STATES[day.state - 1] === wanted)
        .flatMap(({ taskid }) => rows.filter(({ id }) => id === taskid))
        .map((row): Day => ({ row, state: wanted })),
    );
    this.fund_name.text = text(`activity.rebateFund_${this.fund}`);
    this.itemGroup.items = state.length ? bought : rows.map((row): Day => ({ row, state: "preview" }));
  }

  private showDays(fund: number): void {
    this.fund = fund;
    this.drawDays();
    this.slide("days");
  }

  private slide(view: "funds" | "days", ms = 200): void {
    // Moving the group left by one window width brings the days into sight.
    const x = view === "funds" ? 0 : -this.window.width;
    this.tween(this.switchGroup).to({ x }, ms, Ease.linear);
  }

  private buy(fund: number): void {
    GlobalSystem.recharge(FUNDS[fund]);
    this.isPaying = true;
    this.offer();
    this.after(WAIT_AFTER_BUYING, () => {
      this.isPaying = false;
      this.offer();
    });
  }

  private offer(): void {
    // Both conditions are needed: a state reply that arrives during the wait after a payment must
    // not turn the buttons on early.
    for (const button of this.buyButtons) button.enabled = this.isKnown && !this.isPaying;
  }

  private claim({ row }: Day): void {
    send(MsgHead.DceRebateFund, { optype: RebateFund.Claim, param: row.id }, askIfRefused(this, this.ask));
  }
}

/**
 * A row for one day. The day's state is used directly as the skin's state, so the names in `Day`
 * must match those in the skin.
 */
class FundDay extends skinned(ItemRenderer<Day>, "ui_rebate_fund_item") {
  override dataChanged(): void {
    const { row, state } = this.data;
    this.state = state;
    this.itemComp.SetData(Drop.getDropItem(DropType.Cash, 2, row.gogok));
    this.daysTxt.text = text("activity.rebateFundDay1", row.days);
    this.daygetsTxt.text = text("activity.rebateFundDay", row.days, row.gogok);
  }
}
