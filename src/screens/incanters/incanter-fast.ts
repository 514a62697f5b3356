/*
 * Offers three ways of running through the tower, with their gold costs and the privileges that
 * the second and third need. A tap sends the draw request with the number of the way; neither cost
 * nor privilege is checked here. The labels are worked out from the player's gold and the costs in
 * the base table.
 */
import { registered } from "#engine";
import { Maths, skinned } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { IncanterDraw } from "#protocol/requests/incanters";
import { Privilege } from "#protocol/requests/options";
import { privilege, privilegeFrom, User } from "#rules";
import { Game, send, text } from "#runtime";
import { Dialog } from "#uikit";

/** Runs through the tower as far as the gold reaches. What is greyed may be tried, too: the server decides. */
@registered("game.ui.incanter.IncanterFast")
export class IncanterFast extends skinned(Dialog, "ui_incanter_fast") {
  override OnLoad(): void {
    super.OnLoad();
    for (const [place, button] of [this.btn1, this.btn2, this.btn3].entries()) {
      // The server counts the ways from 1, the array from 0.
      this.onTap(button, () => send(MsgHead.DceIncanterDraw, { action: IncanterDraw.Layer, param: place + 1 }));
    }
    this.drawOn(this.draw, MsgHead.DseUserInfo);
  }

  private draw(): void {
    const { gold } = User.User().currency;
    const costs = Game.ConfigData.getValue(CfgHead.incanter_base, 1)?.costGold ?? [];
    const limits = [this.limit1, this.limit2, this.limit3];
    for (const [place, label] of [this.jinbi1, this.jinbi2, this.jinbi3].entries()) {
      const cost = Maths.short(costs[place]);
      limits[place].text = text(`incanter.limit${place + 1}`, cost);
      label.text = text("incanter.a1", cost);
      // Gold is converted to a number before comparing. A missing cost makes the comparison false,
      // so the label stays hidden.
      label.visible = Number(gold) < costs[place];
    }
    const ways = [
      { right: Privilege.RunningExploration, group: this.btn2Group, hint: this.tishi1, price: this.jinbi2 },
      { right: Privilege.FlyingExploration, group: this.btn3Group, hint: this.tishi2, price: this.jinbi3 },
    ];
    for (const { right, group, hint, price } of ways) {
      const isOpen = !!privilege(right);
      group.grey = !isOpen;
      hint.visible = !isOpen;
      hint.text = text("incanter.fromVip", privilegeFrom(right));
      // Must follow the loop above, which may have shown the price: a locked way tells its
      // privilege and not the lack of gold.
      if (!isOpen) price.visible = false;
    }
  }
}
