/*
 * Sells the investment and lists a reward for each of its steps. The buttons send requests and
 * change nothing on the page themselves; the next welfare data redraws it, and then the buy button
 * gives way once isinvest is set. A claimed gift is shown by the listener in daily-activity, by
 * the id of the step.
 */
import { registered, skinned } from "#engine";
import { CfgHead, MsgHead } from "#protocol";
import { DailyActivityOpt, INVESTMENT_PRICE } from "#protocol/requests/welfare";
import { Drop, DropType } from "#rules";
import { Game, GlobalSystem, Purse, text } from "#runtime";
import { TabPage, toggle } from "#uikit";
import { goTo } from "../go-to";
import { inOrder, type Reward, RewardRow } from "../reward-row";
import { claim, welfare } from "./daily-activity";

/** Paid for once, it gives something for each step of the spirits. */
@registered("game.ui.fuLiCenter.ShiShenTouZiPanel")
export class ShiShenTouZiPanel extends skinned(TabPage, "ui_welfare_spirit_investment") {
  override OnLoad(): void {
    super.OnLoad();
    this.rewardList.scrollV = 0;
    this.listRows(this.monthReward, RewardRow, { btnClaim: this.act });
    this.onTap(this.free, () => claim(DailyActivityOpt.ClaimFreeGift));
    this.buyBtn.icon = Drop.getDropIcon(DropType.RechargeCash, 0);
    this.onTap(this.buyBtn, this.buy);
    this.drawOn(this.draw, MsgHead.DseDailyActivityData);
  }

  private draw(): void {
    const { isinvest, investfreegift, investdata } = welfare();
    toggle(this.free, !investfreegift);
    toggle(this.buyBtn, !isinvest);
    this.haveDone.text = text(`fuliCenter.${isinvest ? "invested" : "notInvested"}`);
    // The server decides which steps there are. One without a row in the table is left out by the
    // empty list.
    const rewards = investdata.flatMap(({ id, status }): Reward[] => {
      const row = Game.ConfigData.getValue(CfgHead.spirit_investment_data, id);
      if (!row) return [];
      // The status is the index: 0 is a step not reached, which leads somewhere if the row has a
      // Jumpto and else just waits, 1 can be claimed, 2 is claimed.
      const state = ([row.Jumpto ? "go" : "waiting", "claim", "claimed"] as const)[status];
      // A step can be reached before anything was paid; its row then says to invest first.
      const progress = state === "claim" && !isinvest ? text("fuliCenter.investFirst") : "";
      return [{ id, state, task: row.task_des_l, progress, gift: row.gift }];
    });
    this.monthReward.items = inOrder(rewards, "claim", "go", "waiting", "claimed");
  }

  private act({ id, state }: Reward): void {
    // The row carries no target, so it is looked up again by id.
    if (state === "go") goTo(Game.ConfigData.getValue(CfgHead.spirit_investment_data, id)?.Jumpto);
    else claim(DailyActivityOpt.ClaimInvestment, id);
  }

  private async buy(): Promise<void> {
    const question = text("challengeTower.buyShiShenCostMsg", INVESTMENT_PRICE);
    // The price asked in the question is the one that is checked, and without consent no request
    // goes out.
    if (await GlobalSystem.CostCheck(Purse.RechargeCash, INVESTMENT_PRICE, question)) claim(DailyActivityOpt.Invest);
  }
}
