import { registered, skinned } from "#engine";
import { CfgHead, type DseSevenDayGoals, MsgHead, type SevenDaysGoalData } from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { SevenDayGoals } from "#protocol/requests/welfare";
import { Game, text } from "#runtime";
import { TabPage } from "#uikit";
import { goTo } from "../go-to";
import { claimOnce, type Reward, RewardRow } from "../reward-row";
import { ask, today } from "./days";

/** What one of the seven days asks for. Only that day counts, but what was done can be claimed later. */
@registered("game.ui.sevenDays.SevenDaysFuLiPanel")
export class SevenDaysFuLiPanel extends skinned(TabPage, "ui_sevendays_goal") {
  override OnLoad(): void {
    super.OnLoad();
    this.scrollrao.scrollV = 0;
    this.goalGroup.items = [];
    this.listRows(this.goalGroup, RewardRow, { btnClaim: this.act });
    this.listen(MsgHead.DseSevenDayGoals, this.answered);
    this.look();
    this.onReturn(this.look);
  }

  private get day(): number {
    return this.wantedTab;
  }

  private look(): void {
    ask(SevenDayGoals.State, this.day);
  }

  private answered({ res, day, missiondata }: DseSevenDayGoals): void {
    if (res || day !== this.day || missiondata.length === 0) return;
    const claimed = missiondata.filter(({ state }) => state === TaskState.Claimed);
    const others = missiondata.filter(({ state }) => state !== TaskState.Claimed);
    this.goalGroup.items = [...others, ...claimed].flatMap((task) => this.rewardOf(task));
  }

  private rewardOf({ id, count, state }: SevenDaysGoalData): Reward[] {
    const row = Game.ConfigData.getValue(CfgHead.sevendays_recharge, id);
    if (!row) return [];
    const open = this.day === today() ? "go" : this.day < today() ? "missed" : "later";
    const isCounted = state === TaskState.Running && open !== "later" && row.TaskCount;
    const progress = isCounted ? `${text("activity.jindu")}${count}/${row.TaskCount}` : "";
    return [
      {
        id,
        state: state === TaskState.Claimed ? "claimed" : state && open !== "later" ? "claim" : open,
        task: row.Remarks_l,
        progress,
        gift: row.Reward,
      },
    ];
  }

  private act({ id, state }: Reward): void {
    if (state === "go") goTo(Game.ConfigData.getValue(CfgHead.sevendays_recharge, id)?.Jumpto);
    else claimOnce(this, MsgHead.DseSevenDayGoals, () => ask(SevenDayGoals.ClaimTask, this.day, id), this.look);
  }
}
