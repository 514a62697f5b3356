/*
 * Lists recharge tiers that bring equipment, with one button per row. The reply handler is
 * registered before the query is handed to `keepAsking`, and an accepted reply, whether to a query
 * or to a claim, rebuilds the whole list, so the panel keeps no progress of its own. A tap leads
 * either to the recharge panel or to a claim, whose reply comes back through the same handler.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseDayDayEquipment, MsgHead } from "#protocol";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import { Game, openPanel, refused, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { askIfRefused, inOrder, keepAsking, type Reward, RewardRow, TASK_STATES, timeLeft } from "../reward-row";

/** Equipment for those who recharge while it runs. */
@registered("game.ui.activity.EveryEquipPanelUI")
export class EveryEquipPanelUI extends skinned(FullPanel, "ui_everyday_equip_main") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.EquipmentGifts);
    this.shine.play();
    this.listRows(this.content0, RewardRow, { btnClaim: this.act });
    this.listen(MsgHead.DseDayDayEquipment, this.answered);
    keepAsking(this, this.ask);
  }

  private ask(): void {
    send(MsgHead.DceDayDayEquipment, { type: EventOpt.State });
  }

  private answered({ res, type, rewardlist, droplist }: DseDayDayEquipment): void {
    if (refused(res)) return;
    if (type === EventOpt.State) this.time0.text = timeLeft(EventGroup.EquipmentGifts);
    // The reply brings only id, progress and state; target and gift come from the config table. A
    // tier without a config row returns an empty array, which `flatMap` drops from the list.
    const tiers = rewardlist.flatMap(({ taskid, param, state }): Reward[] => {
      const tier = Game.ConfigData.getValue(CfgHead.day_day_equipment, taskid);
      if (!tier) return [];
      const task = text("activity.totalRechargeGouyu", tier.score);
      const progress = text("activity.rechargeProgress", param, tier.score);
      return [{ id: taskid, state: TASK_STATES[state], task, progress, gift: tier.gift }];
    });
    this.content0.items = inOrder(tiers, "claim", "go", "claimed");
    // Only a claim brings gifts to show; a state reply just refreshes the list.
    if (type === EventOpt.Claim) showGained(droplist);
  }

  private act({ id, state }: Reward): void {
    if (state === "go") openPanel("game.ui.recharge.RechargePanelUI", { panelType: [3] });
    else {
      // The row isn't changed here: its new state comes with the reply.
      send(MsgHead.DceDayDayEquipment, { type: EventOpt.Claim, param: id }, askIfRefused(this, this.ask));
    }
  }
}
