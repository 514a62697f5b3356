/*
 * Offers one hurried exploration in the order free turn, ticket, cash, and sends the request once
 * the player agrees. It reads the exploration state that StoryStage holds, and floats an error
 * when there is none or no purchase is left.
 */
import { registered, skinned } from "#engine";
import { CfgHead, MsgHead } from "#protocol";
import { StageExplore, StageRefusal } from "#protocol/requests/stages";
import { Prop, StoryStage } from "#rules";
import { confirm, floatError, Game, GlobalSystem, Purse, send, text } from "#runtime";
import { Dialog } from "#uikit";

/** Some hours of exploration at once: free, for a ticket, or for cash. */
@registered("game.ui.missionStage.StoryStageExploreQuick")
export class StoryStageExploreQuick extends skinned(Dialog, "ui_story_stage_explore_quick") {
  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.btnExplore, this.ask);
  }

  private ask(): void {
    const data = StoryStage.Instance.ExploreData;
    const { hurryCostItem = 0, hurryCostMoney = [] } = Game.ConfigData.getValue(CfgHead.explore_base_data, 1) ?? {};
    const tickets = Prop.getPropItemCount(hurryCostItem);
    // the next one may be paid in another way
    const isStillSo = () => StoryStage.Instance.ExploreData === data;
    // A newer state object makes a late yes do nothing, so a price agreed to earlier isn't used
    // for another turn.
    const offer = (question: string, price = 0) =>
      confirm({ text: question, yes: () => isStillSo() && this.explore(price) });
    if (!data) floatError(StageRefusal.NotExploring);
    else if (data.freetimes > 0) offer(text("missionStage.quickCostFree"));
    else if (tickets > 0) offer(text("missionStage.quickCostItem", tickets));
    else if (data.buytimes < hurryCostMoney.length) {
      // buytimes is the index of the next price: with prices 10, 20, 30 and one bought, it costs
      // 20 and 2 are left.
      const price = hurryCostMoney[data.buytimes];
      offer(text("missionStage.quickCostCash", price, hurryCostMoney.length - data.buytimes), price);
    } else floatError(StageRefusal.NoResetsLeft);
  }

  private async explore(price: number): Promise<void> {
    // The free turn and the ticket come here with a price of 0.
    if (await GlobalSystem.CostCheck(Purse.Cash, price)) send(MsgHead.DceStageExplore, { type: StageExplore.Hurry });
  }
}
