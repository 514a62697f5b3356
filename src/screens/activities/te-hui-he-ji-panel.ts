/*
 * Shows five doors that lead to other panels and hides those that aren't open. On loading it asks
 * the server for the states it needs, and each of the three answers recomputes all doors from the
 * stored game data. Until an answer arrives, the doors that depend on it stay shut.
 */
import { registered, skinned } from "#engine";
import { Config, PlatformType, platform } from "#framework";
import { MsgHead } from "#protocol";
import { EventOpt, OneGetMore } from "#protocol/requests/events";
import { Option } from "#protocol/requests/options";
import { ActivityRegistry, option } from "#rules";
import { Game, openPanel, send } from "#runtime";
import { TabPage, toggle } from "#uikit";

/** Doors to offers. Those that only the server can open follow with its answers. */
@registered("game.ui.activity.TeHuiHeJiPanel")
export class TeHuiHeJiPanel extends skinned(TabPage, "ui_activity_entrance_assmbly") {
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

    // Under review on this one platform the first group is hidden and loading ends after the fund
    // request.
    const isMessengersReview = Config.IsAudit && platform.platformType === PlatformType.OtherMiniGame;
    this.itemGroup1.visible = !isMessengersReview;
    this.drawOn(this.draw, MsgHead.DseRebateFund, MsgHead.DseOneGetMoreOpt, MsgHead.DseGuardianMaster);
    send(MsgHead.DceRebateFund, { optype: EventOpt.State });
    if (isMessengersReview) return;
    send(MsgHead.DceOneGetMoreOpt, { optype: OneGetMore.State });
    send(MsgHead.DceGuardianMaster, {});
  }

  private draw(): void {
    const { GameData } = Game;
    const end = option(Option.MostReturned);
    // The order must match the list of buttons below, since the two are paired by index. Without
    // an answer the taken amount falls back to the limit, and 300 < 300 keeps the first door shut;
    // 299 opens it.
    const isOpen = [
      (GameData.getValue(MsgHead.DseOneGetMoreOpt)?.getmoney ?? end) < end,
      !Config.IsAudit,
      true,
      !!GameData.getValue(MsgHead.DseRebateFund)?.ifshow,
      ActivityRegistry.getActIsOpen(ActivityRegistry.HUNT_MASTER),
    ];
    const doors = [this.button_1, this.button_2, this.button_3, this.button_4, this.button_5];
    for (const [place, door] of doors.entries()) toggle(door, isOpen[place]);
  }
}
