import { registered, UIEvent } from "#engine";
import { Component, Config, PlatformType, platform, State, skinned } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { FirstRecharge } from "#protocol/requests/recharge";
import { User } from "#rules";
import { Game, send } from "#runtime";
import { Button } from "#uikit";
import { EntryStatus, MenuEntry } from "../entry";
import { isUnlocked, MenuType } from "../menu-type";

const ALL_TAKEN = 3;

@registered("OnFirstChongMenuTips")
class OnFirstChongMenuTips extends skinned(Component, "ui_main_first") {}

/** The gifts of the first recharge, while some are left. A bubble beside the icon tells of them now and then. */
@registered("game.ui.mainFace.FirstChong")
export class FirstChong extends MenuEntry {
  private readonly tips = new OnFirstChongMenuTips();

  constructor() {
    super(MenuType.FIRST_MONEY, "RightMenu");
    this.tips.x = -400;
    this.tips.y = -20;
  }

  override OnLoad(): void {
    const known = Game.GameData.getValue(MsgHead.DseFirstRechargeData);
    if (known?.state === ALL_TAKEN) return;
    super.OnLoad();
    this.listen(MsgHead.DseFirstRechargeData, this.showState);
    this.listenTo(Config.getRootContainer(), UIEvent.Tap, this.hideTips);
    if (!known) {
      send(MsgHead.DceFirstRechargeData, { type: FirstRecharge.State });
      return;
    }
    this.showState(known);
    if (this.GetStatus() && !State.Guide.IsNewPlayer2 && Math.random() * 10_000 <= bubbleChance()) {
      this.skinRoot?.addChild(this.tips);
    }
  }

  private showState({ state }: { state: number }): void {
    this.status = state === ALL_TAKEN ? EntryStatus.Hidden : EntryStatus.Glowing;
    if (!this.status) this.hideTips();
  }

  private hideTips(): void {
    this.tips.removeFromParent();
  }

  override OnRelease(): void {
    this.hideTips();
    super.OnRelease();
  }

  override GetStatus(): EntryStatus {
    return Config.IsAudit || !isUnlocked(this.menuType) ? EntryStatus.Hidden : this.status;
  }

  OnTouch(): void {
    this.hideTips();
    const isMiniGame = platform.platformType === PlatformType.OtherMiniGame;
    Button.gotoPanel(isMiniGame ? "game.ui.activity.FirstRechargePanelNew" : "game.ui.activity.FirstRechargePanel");
  }
}

function bubbleChance(): number {
  const { level } = User.User().info;
  const rows = Game.ConfigData.getTableArray(CfgHead.first_recharge);
  return rows.find(({ id, EndLevel }) => id <= level && level <= EndLevel)?.Rank ?? 0;
}
