import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { DiceBoard } from "#protocol/requests/games";
import { Dialog } from "#uikit";
import { MonopolyAwardAndRankGroup, MonopolyRechargeGroup, MonopolyTaskGroup } from "./reward-pages";

const PAGES = [MonopolyRechargeGroup, MonopolyTaskGroup, MonopolyAwardAndRankGroup, MonopolyAwardAndRankGroup] as const;
const TASKS = 1;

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
    const page = this.pageOf(PAGES[tab]);
    page.SetValues({ data: tab });
    this.showPage(page, this.contentGroup);
  }
}
