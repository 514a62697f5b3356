import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { DiceBoard } from "#protocol/requests/games";
import { Dialog } from "#uikit";
import { MonopolyAwardAndRankGroup, MonopolyRechargeGroup, MonopolyTaskGroup } from "./reward-pages";

const [RECHARGE, TASKS, LAPS] = [0, 1, 2];

/** Where dice come from, and what laps and places bring. */
@registered("game.ui.activity.MonopolyRewardUI")
export class MonopolyRewardUI extends skinned(Dialog, "ui_monopoly_reward") {
  override OnLoad(): void {
    super.OnLoad();
    const choose = this.tabButtons([this.tab_0, this.tab_1, this.tab_2, this.tab_3], this.showTab);
    this.listen(MsgHead.DseMonopolyData, ({ res, type }) => {
      if (!res && type === DiceBoard.ClaimTask) choose(TASKS);
    });
  }

  private showTab(tab: number): void {
    if (tab === RECHARGE) this.showPage(this.pageOf(MonopolyRechargeGroup), this.contentGroup);
    else if (tab === TASKS) this.showPage(this.pageOf(MonopolyTaskGroup), this.contentGroup);
    else {
      const page = this.pageOf(MonopolyAwardAndRankGroup);
      page.SetValues({ data: tab - LAPS });
      this.showPage(page, this.contentGroup);
    }
  }
}
