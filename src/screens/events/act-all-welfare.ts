/*
 * Lists gifts that open up as the server's recharge count grows, on one tab for everybody and on
 * another for those who recharged. `OnLoad` sets up the listener and then asks for the state. An
 * accepted answer leads to `draw`, which reads the kept message and not the one passed in, so
 * changing the tab can redraw without a new request. A claim goes to the server, and its answer
 * comes back the same way.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseAllWelfare, MsgHead } from "#protocol";
import { AllWelfare, EventGroup } from "#protocol/requests/events";
import { floatText, Game, openPanel, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId, toggle } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { askIfRefused, inOrder, keepAsking, type Reward, RewardRow, showPeriod } from "../reward-row";

/** The more people recharge, the more gifts there are: some for everybody, some for those who recharged themselves. */
@registered("game.ui.activity.ActAllWelfare")
export class ActAllWelfare extends skinned(FullPanel, "ui_all_welfare") {
  /**
   * True on the first tab. `draw` picks the gifts by it and `claim` the kind of request, so it has
   * to change before the redraw.
   */
  private isFree = true;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.ServerWelfare);
    this.shine.play();
    showPeriod(this, this.time, EventGroup.ServerWelfare);
    this.listRows(this.itemGroup, RewardRow, { btnClaim: this.claim });
    this.tabButtons([this.tab_0, this.tab_1], this.showTab);
    this.onTap(this.recharge, () => {
      this.Release();
      openPanel("game.ui.recharge.RechargePanelUI", { panelType: [3] });
    });
    this.listen(MsgHead.DseAllWelfare, this.answered);
    keepAsking(this, this.ask);
  }

  private ask(): void {
    send(MsgHead.DceAllWelfare, { type: AllWelfare.State });
  }

  private get news(): DseAllWelfare | undefined {
    return Game.GameData.getValue(MsgHead.DseAllWelfare);
  }

  private showTab(tab: number): void {
    this.isFree = tab === 0;
    this.itemScroller.scrollV = 0;
    this.descGroup.visible = !this.isFree;
    this.draw();
  }

  /**
   * A refused answer leaves the panel as it is. A state sets the two marks for having recharged,
   * and what else comes is taken as a claim with its gains.
   */
  private answered({ res, type, hasrecharge, droplist }: DseAllWelfare): void {
    if (res) return;
    if (type === AllWelfare.State) {
      toggle(this.ifget, hasrecharge);
      toggle(this.noGet, !hasrecharge);
    } else showGained(droplist);
    this.draw();
  }

  private draw(): void {
    // A tab can be shown before the first answer is there.
    if (!this.news) return;
    const { channel, rechargenum, hasrecharge, freelist, rechargelist } = this.news;
    const tiers = Game.ConfigData.getTableArray(CfgHead.all_welfare).filter(({ severgroup }) => severgroup === channel);
    const taken = this.isFree ? freelist : rechargelist;
    const isOpen = this.isFree || hasrecharge;
    // A reached gift can be claimed on the first tab, but is locked on the second for those who
    // didn't recharge. With `neednum` 10 and `rechargenum` 10 it is reached; at 9 it would be
    // waiting.
    const reachedState = isOpen ? "claim" : "locked";
    const rewards = tiers.map(
      ({ id, neednum, Giftid1, Giftid2 }): Reward => ({
        id,
        state: taken.includes(id) ? "claimed" : neednum <= rechargenum ? reachedState : "waiting",
        task: text(this.isFree ? "activity.quanfufuli1" : "activity.quanfufuli3", neednum),
        gift: this.isFree ? Giftid1 : Giftid2,
      }),
    );
    // to those who can't have them, all that are left are the same
    const left = rewards.filter(({ state }) => state !== "claimed");
    // Claimed gifts go to the end on both tabs. The ones before them are sorted just where the
    // player may claim.
    this.itemGroup.items = [...(isOpen ? inOrder(left, "claim", "waiting") : left), ...inOrder(rewards, "claimed")];
    this.descLabel.text = text("activity.quanfufuli2") + rechargenum;
    const reached = tiers.filter(({ neednum }) => neednum > 0 && neednum <= rechargenum).length;
    // Compares counts, not ids: with three gifts reached and two taken, 3 > 2 shows the dot. Both
    // dots are set whichever tab is open.
    this.dot0.visible = reached > freelist.length;
    this.dot1.visible = reached > rechargelist.length;
  }

  private claim({ id }: Reward): void {
    // Locked gifts are answered here with a hint, and no request goes out.
    if (!this.isFree && !this.news?.hasrecharge) {
      floatText(text("activity.quanfufuli4"));
      return;
    }
    const type = this.isFree ? AllWelfare.ClaimFree : AllWelfare.ClaimRecharge;
    // If the claim is refused, the state is asked for again, so the rows don't stay with an
    // outdated view.
    send(MsgHead.DceAllWelfare, { type, param: id }, askIfRefused(this, this.ask));
  }
}
