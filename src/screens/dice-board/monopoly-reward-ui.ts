/*
 * Shows four tabs over three page classes and asks for the tasks as it loads. Whenever an answer
 * about tasks or a claim succeeds, the current tab is shown again, so that its page is filled from
 * the new numbers.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { DiceBoard } from "#protocol/requests/games";
import { send } from "#runtime";
import { Dialog } from "#uikit";
import { MonopolyAwardAndRankGroup, MonopolyRechargeGroup, MonopolyTaskGroup } from "./reward-pages";

/**
 * The last two tabs share a class and are told apart by the tab number they get as data.
 */
const PAGES = [MonopolyRechargeGroup, MonopolyTaskGroup, MonopolyAwardAndRankGroup, MonopolyAwardAndRankGroup] as const;
/** Their answers tell what has been done. */
const TELLING = [DiceBoard.Tasks, DiceBoard.ClaimTask];

/** Where dice come from, and what laps and places bring. */
@registered("game.ui.activity.MonopolyRewardUI")
export class MonopolyRewardUI extends skinned(Dialog, "ui_monopoly_reward") {
  private tab = 0;

  override OnLoad(): void {
    super.OnLoad();
    this.tabButtons([this.tab_0, this.tab_1, this.tab_2, this.tab_3], this.showTab);
    this.listen(MsgHead.DseMonopolyData, ({ res, type }) => {
      if (!res && TELLING.includes(type)) this.showTab(this.tab);
    });
    send(MsgHead.DceMonopolyData, { type: DiceBoard.Tasks });
  }

  private showTab(tab: number): void {
    this.tab = tab;
    const page = this.pageOf(PAGES[tab]);
    // The page chooses its content by this number in `OnLoad`, so it is set before the page is
    // shown.
    page.SetValues({ data: tab });
    this.showPage(page, this.contentGroup);
  }
}
