/*
 * Lists what was missed, by day and kind, and asks the server to give back one entry or all of
 * them. The payments in gold go straight to ask, those in cash through pay, which checks the purse
 * first. Each answer that is not refused brings the list anew, and draw derives rows, totals and
 * buttons from it. What was given back is shown by the panel around, which hears the same message.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { Maths } from "#framework";
import { CfgHead, type DseResourcesBack, MsgHead, type ResourcesBackData } from "#protocol";
import { ResourcesBack } from "#protocol/requests/welfare";
import { Drop, DropType } from "#rules";
import { Game, GlobalSystem, Purse, refused, send, text } from "#runtime";
import { fillCells, TabPage, toggle } from "#uikit";
import { keepAsking } from "../reward-row";

/** What one day has missed of one kind. */
@registered("game.ui.fuLiCenter.ResourceBackRender")
export class ResourceBackRender extends skinned(ItemRenderer<ResourcesBackData>, "ui_welfare_resources_back_item") {
  override dataChanged(): void {
    const { type, droplist, cost1, cost2, reward } = this.data;
    this.state = reward ? "taken" : "open";
    this.labelTitle.text = Game.ConfigData.getValue(CfgHead.resources_back_type, type)?.Name ?? "";
    fillCells([this.reward0, this.reward1, this.reward2, this.reward3], Drop.getDropDataList(droplist));
    this.btnHalf.label = Maths.short(cost1);
    this.btnAll.label = String(cost2);
  }
}

/** What the last days have missed can be had again, for a little gold or cash. */
@registered("game.ui.fuLiCenter.ResourceBackPanel")
export class ResourceBackPanel extends skinned(TabPage, "ui_welfare_resources_back") {
  /**
   * The cash price of the open rows as last drawn. The tap on the big button reads it then, so it
   * follows the list.
   */
  private cash = 0;

  override OnLoad(): void {
    super.OnLoad();
    this.groupScroller.scrollV = 0;
    this.listRows(this.groupContent, ResourceBackRender, {
      btnHalf: ({ day, type }) => this.ask(ResourcesBack.OneForGold, day, type),
      btnAll: ({ day, type, cost2 }) => this.pay(cost2, ResourcesBack.OneForCash, day, type),
    });
    this.onTap(this.btnHalf, () => this.ask(ResourcesBack.AllForGold));
    this.onTap(this.btnAll, () => this.pay(this.cash, ResourcesBack.AllForCash));
    this.btnHalf.icon = Drop.getDropIcon(DropType.Gold, 0);
    this.btnAll.icon = Drop.getDropIcon(DropType.Cash, 0);
    // Until the first answer the totals are 0 and both big buttons are off.
    this.draw([]);
    this.listen(MsgHead.DseResourcesBack, this.answered);
    keepAsking(this, () => send(MsgHead.DceResourcesBack, { type: ResourcesBack.List }));
  }

  private answered({ res, data }: DseResourcesBack): void {
    // After a refusal the old list stays, as it is still true.
    if (refused(res)) return;
    this.draw(data);
    // Has to follow draw, which hides the note. So the note needs an answered list without rows;
    // the empty draw in OnLoad does not bring it up.
    toggle(this.empty, data.length === 0);
  }

  private draw(data: ResourcesBackData[]): void {
    const open = data.filter(({ reward }) => !reward);
    // What was taken sinks to the end and costs nothing more: of three rows at 5, 8 and 4 cash
    // with the first one taken, the total is 8 + 4 = 12.
    this.groupContent.items = [...open, ...data.filter(({ reward }) => reward)];
    this.cash = open.reduce((sum, { cost2 }) => sum + cost2, 0);
    this.btnHalf.label = Maths.short(open.reduce((sum, { cost1 }) => sum + cost1, 0));
    this.btnAll.label = String(this.cash);
    this.btnHalf.enabled = this.btnAll.enabled = open.length > 0;
    this.emptyText.text = text("fuliCenter.nothingMissed");
    toggle(this.empty, false);
  }

  /** Gold is left to the server to count. */
  private async pay(price: number, type: ResourcesBack, day?: number, param?: number): Promise<void> {
    // Nothing is sent unless the check comes back true.
    if (await GlobalSystem.CostCheck(Purse.Cash, price)) this.ask(type, day, param);
  }

  /**
   * Here type is what to do, and the kind of a row travels as param. The big buttons name neither
   * day nor kind.
   */
  private ask(type: ResourcesBack, day?: number, param?: number): void {
    send(MsgHead.DceResourcesBack, { type, day, param });
  }
}
