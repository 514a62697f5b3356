/*
 * Turns the recharge plan that the server has named for today into reward rows, anew whenever the
 * welfare data comes. A row's button leads to the recharge panel or sends a claim, and what the
 * claim brings is shown by the listener in daily-activity, not here.
 */
import { registered, skinned } from "#engine";
import { CfgHead, MsgHead } from "#protocol";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import { Game, text } from "#runtime";
import { Button, TabPage } from "#uikit";
import { type Reward, RewardRow, TASK_STATES } from "../reward-row";
import { claim, welfare } from "./daily-activity";

/** Gifts for what was recharged today. */
@registered("game.ui.fuLiCenter.DailySumPanel")
export class DailySumPanel extends skinned(TabPage, "ui_daily_sum_recharge") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.itemGroup, RewardRow, { btnClaim: this.act });
    this.drawOn(this.draw, MsgHead.DseDailyActivityData);
  }

  private draw(): void {
    const { dailyrechargeid, dailyrechargeprogress, dailyrechargestate } = welfare();
    const plan = Game.ConfigData.getValue(CfgHead.recharge_daily_sum, dailyrechargeid);
    // Without a plan for this id the rows drawn before stay as they are.
    if (!plan) return;
    // The place in money is the row's id, the param of its claim, and the index into name_l, gift
    // and dailyrechargestate, so these lists have to keep the same order.
    this.itemGroup.items = plan.money.map((money, id): Reward => {
      const colour = dailyrechargeprogress >= money ? "#3f8f5f" : "#c9542f";
      const progress = `<font color='${colour}'>${text("activity.dailySum", dailyrechargeprogress, money)}</font>`;
      // told from 1
      const state = TASK_STATES[dailyrechargestate[id] - 1];
      return { id, state, task: plan.name_l[id], progress, gift: plan.gift[id] };
    });
  }

  private act({ id, state }: Reward): void {
    if (state === "go") Button.gotoPanel("game.ui.recharge.RechargePanelUI", 0);
    else claim(DailyActivityOpt.ClaimRecharge, id);
  }
}
