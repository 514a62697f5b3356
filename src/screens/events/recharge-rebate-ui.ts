/*
 * Lists gifts for the total recharged during the event. Opening the panel registers the handler
 * and then starts the querying; an accepted reply replaces the whole list. Amounts and gifts come
 * with the reply itself, so no config table is read here. Rows that are still short of their
 * amount lead to the recharge panel, the others send a claim.
 */
import { registered, skinned } from "#engine";
import { type DseRechargeReward, MsgHead } from "#protocol";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import { openPanel, refused, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { askIfRefused, inOrder, keepAsking, type Reward, RewardRow, TASK_STATES, timeLeft } from "../reward-row";

/** Gifts for all that is recharged while it runs. */
@registered("game.ui.activity.RechargeRebateUI")
export class RechargeRebateUI extends skinned(FullPanel, "ui_recharge_rebate_main") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.RechargeRebate);
    this.shine.play();
    this.listRows(this.content, RewardRow, { btnClaim: this.act });
    this.listen(MsgHead.DseRechargeReward, this.answered);
    keepAsking(this, this.ask);
  }

  private ask(): void {
    send(MsgHead.DceRechargeReward, { type: EventOpt.State });
  }

  private answered({ res, type, rewardlist, droplist }: DseRechargeReward): void {
    if (refused(res)) return;
    // Only a state reply renews the time left; a claim leaves the text as it is.
    if (type === EventOpt.State) this.time.text = timeLeft(EventGroup.RechargeRebate);
    const tiers = rewardlist.map(
      ({ taskid, state, score, param, reward }): Reward => ({
        id: taskid,
        state: TASK_STATES[state],
        task: text("activity.totalRechargeGouyu", score),
        progress: text("activity.rechargeProgress", param, score),
        gift: reward,
      }),
    );
    this.content.items = inOrder(tiers, "claim", "go", "claimed");
    if (type === EventOpt.Claim) showGained(droplist);
  }

  private act({ id, state }: Reward): void {
    if (state === "go") openPanel("game.ui.recharge.RechargePanelUI", { panelType: [3] });
    else {
      // The claimed row changes only when the reply rebuilds the list.
      send(MsgHead.DceRechargeReward, { type: EventOpt.Claim, param: id }, askIfRefused(this, this.ask));
    }
  }
}
