import { registered, skinned } from "#engine";
import { Config, PlatformType, platform } from "#framework";
import { type MessageHead, type MessageTypes, MsgHead } from "#protocol";
import { EventOpt, OneGetMore } from "#protocol/requests/events";
import { Option } from "#protocol/requests/options";
import { ActivityRegistry, option } from "#rules";
import { Game, openPanel, send } from "#runtime";
import { TabPage, toggle } from "#uikit";

/** Doors to offers. None shows before the server has said which of them are open. */
@registered("game.ui.activity.TeHuiHeJiPanel")
export class TeHuiHeJiPanel extends skinned(TabPage, "ui_activity_entrance_assmbly") {
  private readonly waiting = new Set<object>();

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.button_1, () => {
      send(MsgHead.DceOneGetMoreOpt, { optype: OneGetMore.Seen });
      openPanel("game.ui.activity.YiYeBaoFuPanelUI");
    });
    this.onTap(this.button_2, () => openPanel("game.ui.recharge.RechargePanelUI", { panelType: [4] }));
    this.onTap(this.button_3, () => openPanel("game.ui.fuLiCenter.FuLiCenterPanel", { panelType: [4] }));
    this.onTap(this.button_4, () => openPanel("game.ui.activity.RebateFundMain"));
    this.onTap(this.button_5, () => openPanel("game.ui.activity.HuntMasterUI"));

    this.wait(MsgHead.DseRebateFund);
    this.wait(MsgHead.DseOneGetMoreOpt);
    this.wait(MsgHead.DseGuardianMaster);
    this.draw();
    send(MsgHead.DceRebateFund, { optype: EventOpt.State });
    if (Config.IsAudit && platform.platformType === PlatformType.OtherMiniGame) return;
    send(MsgHead.DceOneGetMoreOpt, { optype: OneGetMore.State });
    send(MsgHead.DceGuardianMaster, {});
  }

  private wait<N extends keyof MessageTypes>(answer: MessageHead<N>): void {
    this.waiting.add(answer);
    this.listen(answer, () => {
      this.waiting.delete(answer);
      this.draw();
    });
  }

  private draw(): void {
    const { GameData } = Game;
    const end = option(Option.MostReturned);
    const isOpen = [
      (GameData.getValue(MsgHead.DseOneGetMoreOpt)?.getmoney ?? end) < end,
      !Config.IsAudit,
      true,
      !!GameData.getValue(MsgHead.DseRebateFund)?.ifshow,
      ActivityRegistry.getActIsOpen(ActivityRegistry.HUNT_MASTER),
    ];
    const doors = [this.button_1, this.button_2, this.button_3, this.button_4, this.button_5];
    for (const [place, door] of doors.entries()) toggle(door, !this.waiting.size && isOpen[place]);
  }
}
