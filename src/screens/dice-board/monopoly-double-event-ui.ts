import { registered } from "#engine";
import { ModalType, skinned } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { DiceBoard, Square } from "#protocol/requests/games";
import { type DropDescriptor, User } from "#rules";
import { floatText, Game, send, text } from "#runtime";
import { TopDialog } from "#uikit";

interface Offer {
  drop: DropDescriptor;
  /** Hears how many times as much. */
  chosen(times: number): void;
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
    const { drop, chosen } = this.data;
    this.item4_8.SetData(drop);
    const { costs = [], addtimes = [] } = Game.ConfigData.getValue(CfgHead.monopoly_event_data, Square.Double) ?? {};
    for (const [i, button] of [this.getBtn, this.doubleGet, this.fiveGet].entries()) {
      if (i) button.label = `${costs[i]} ×${addtimes[i] + 1}`;
      this.onTap(button, () => {
        if (User.User().currency.cash < costs[i]) {
          floatText(text("monopoly.recharge_2"));
          return;
        }
        chosen(addtimes[i] + 1);
        send(MsgHead.DceMonopolyData, { type: DiceBoard.Choose, param: i + 1 });
        this.Release();
      });
    }
  }
}
