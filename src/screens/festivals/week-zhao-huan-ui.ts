/*
 * Lists the rewards for summoning at the weekend and lets the player claim those reached. The
 * panel asks for the state when it opens and when the player returns to it. Each accepted answer
 * holds the count and the claimed ids, from which `answered` rebuilds the whole list; the answer
 * to a claim takes the same path.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseWeekEndSummon, MsgHead } from "#protocol";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import { Game, openPanel, refused, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { inOrder, type Reward, RewardRow, showPeriod } from "../reward-row";

/** Whoever summons much at the weekend gets something on top. */
@registered("game.ui.activity.WeekZhaoHuanUI")
export class WeekZhaoHuanUI extends skinned(FullPanel, "ui_weekend_summon") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.WeekendSummon);
    this.shine.play();
    showPeriod(this, this.lasttime, EventGroup.WeekendSummon);
    this.listRows(this.rewardGroup, RewardRow, { btnClaim: this.act });
    this.listen(MsgHead.DseWeekEndSummon, this.answered);
    this.onReturn(this.ask);
    this.ask();
  }

  private ask(): void {
    send(MsgHead.DceWeekEndSummon, { type: EventOpt.State });
  }

  private answered({ res, type, counts, rewardlist, droplist }: DseWeekEndSummon): void {
    // Leaves before the list is rebuilt, so a refusal keeps the rows on screen.
    if (refused(res)) return;
    if (type === EventOpt.Claim) showGained(droplist);
    // Claimed is checked before the count, since a claimed goal has been reached too. Ten summons
    // with id 1 claimed turn the goals 5, 10 and 20 into claimed, claim and go.
    const rewards = Game.ConfigData.getTableArray(CfgHead.weekend_summon_reward).map(
      ({ id, Summon_times, Reward }): Reward => ({
        id,
        state: rewardlist.includes(id) ? "claimed" : counts >= Summon_times ? "claim" : "go",
        task: text("activity.weekendCall_1", Summon_times),
        progress: `${counts}/${Summon_times}`,
        gift: Reward,
      }),
    );
    // Open rewards keep the order of the table, here 10, 20, and the claimed 5 follows.
    const open = rewards.filter(({ state }) => state !== "claimed");
    this.rewardGroup.items = [...open, ...inOrder(rewards, "claimed")];
  }

  private act({ id, state }: Reward): void {
    if (state === "go") openPanel("game.ui.summon.SummonEntrance");
    else send(MsgHead.DceWeekEndSummon, { type: EventOpt.Claim, param: id });
  }
}
