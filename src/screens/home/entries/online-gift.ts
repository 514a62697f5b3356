/*
 * Turns the server's record of online time into a moment on the engine's clock, from which the
 * countdown, the icon's status and the effect of a touch all follow. `synchronize` works that
 * moment out on load and again with the server's message; `OnUpdate` in between only redraws the
 * time left.
 */
import { Clock, registered } from "#engine";
import { Config, Dates, State } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { Gate } from "#protocol/requests/options";
import { Activity } from "#rules";
import { floatText, Game, text } from "#runtime";
import { Button } from "#uikit";
import { GetEnterInfoByID } from "../../feature-gate";
import { EntryStatus, MenuEntry } from "../entry";
import { MenuType } from "../menu-type";

/** The box for staying online: counts down, then glows. */
@registered("game.ui.mainFace.OnlineGift")
export class OnlineGift extends MenuEntry {
  /** When the next box may be opened, by the engine's clock; none is waiting without a time. */
  private readyAt: number | undefined;

  constructor() {
    super(MenuType.ONLINE_GIFT, "RightMenu");
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listen(MsgHead.DseDailyOlineAwardData, this.synchronize);
    this.synchronize();
    Game.SocketC.SendMsgHead(MsgHead.DceDailyOlineAwardData, true);
  }

  private synchronize(): void {
    const state = Game.GameData.getValue(MsgHead.DseDailyOlineAwardData);
    const box = state && Game.ConfigData.getTable(CfgHead.online_reward_data)?.[state.awardboxid];
    // The data count in seconds, the clock in milliseconds: a box with an unlock time of 300 and
    // 120 already spent online is ready 180,000 ms from now. Without a row for the box this is
    // undefined, which hides the icon.
    this.readyAt = box && Clock.now() + (box.unlockTime - Number(state.onlinetime)) * 1000;
    const { onlineBtn1, onlineBtn2 } = this.mainFace;
    onlineBtn2.visible = Activity.issuperAward();
    onlineBtn1.visible = !onlineBtn2.visible;
    this.OnUpdate();
  }

  private get isReady(): boolean {
    return this.readyAt !== undefined && Clock.now() > this.readyAt;
  }

  override OnUpdate(): void {
    const { restBg, restTime } = this.mainFace;
    restBg.visible = restTime.visible = !this.isReady;
    restTime.text = Dates.FormatTime((this.readyAt ?? 0) - Clock.now());
  }

  override GetStatus(): EntryStatus {
    if (Config.IsAudit || this.readyAt === undefined || !GetEnterInfoByID(Gate.OnlineGift)) return EntryStatus.Hidden;
    // For a new player a ready box is shown without the glow, though a touch already opens the
    // panel.
    return this.isReady && !State.Guide.IsNewPlayer2 ? EntryStatus.Glowing : EntryStatus.Shown;
  }

  OnTouch(): void {
    if (this.isReady) Button.gotoPanel("game.ui.activity.OnLineAwardPanel", Activity.issuperAward() ? 1 : 0);
    else floatText(text("fuliCenter.onLineDec"));
  }
}
