import { registered } from "#engine";
import { ModalType, skinned } from "#framework";
import { CfgHead } from "#protocol";
import { Square } from "#protocol/requests/games";
import { type DropDescriptor, User } from "#rules";
import { floatText, Game, text } from "#runtime";
import { TopDialog } from "#uikit";

interface Offer {
  offer: readonly DropDescriptor[];
  /** By the number of the way, from 1; it brings so many times as much. */
  choose(way: number, times: number): void;
}

/** Take it, or pay to have more of it; there is no way round the choice. */
@registered("game.ui.activity.MonopolyDoubleEventUI")
export class MonopolyDoubleEventUI extends skinned(TopDialog, "ui_monopoly_doubleevent") {
  declare data: Offer;

  constructor() {
    super();
    this.SetValues({ modalType: ModalType.Block, closeType: 0 });
  }

  override OnLoad(): void {
    super.OnLoad();
    const { offer, choose } = this.data;
    this.item4_8.SetData(offer[0]);
    const { costs = [], addtimes = [] } = Game.ConfigData.getValue(CfgHead.monopoly_event_data, Square.Double) ?? {};
    for (const [i, button] of [this.getBtn, this.doubleGet, this.fiveGet].entries()) {
      if (i) button.label = `${costs[i]} ×${addtimes[i] + 1}`;
      this.onTap(button, () => {
        if (User.User().currency.cash < costs[i]) {
          floatText(text("monopoly.recharge_2"));
          return;
        }
        this.Release();
        choose(i + 1, addtimes[i] + 1);
      });
    }
  }
}
