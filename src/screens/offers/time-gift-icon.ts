import { registered } from "#engine";
import { Dates, State } from "#framework";
import { MsgHead } from "#protocol";
import { Activity } from "#rules";
import { Game, openPanel } from "#runtime";
import { EntryStatus, MenuEntry } from "#screens/home/entry";
import { MenuType } from "#screens/home/menu-type";

/** The timed pack on the home screen, with the time that is left. */
@registered("game.ui.activity.TimeGiftIcon")
export class TimeGiftIcon extends MenuEntry {
  constructor() {
    super(MenuType.TIME_GIFT, "RightMenu");
  }

  override OnLoad(): void {
    super.OnLoad();
    // who is still being led has enough to look at
    if (Activity.timedGift.isNew && this.GetStatus() && !State.Guide.IsNewPlayer2) this.after(0, this.OnTouch);
  }

  private get offer() {
    return Game.GameData.getValue(MsgHead.DseTimeLimitGiftData);
  }

  override GetStatus(): EntryStatus {
    return (this.offer?.timegiftid ?? 0) > 0 ? EntryStatus.Glowing : EntryStatus.Hidden;
  }

  override OnUpdate(): void {
    const left = Number(this.offer?.endtime) - Dates.GetServerTime();
    if (left > 0) this.mainFace.leftTimeTxt_0.text = Dates.Format1(left);
  }

  OnTouch(): void {
    openPanel("game.ui.activity.TimeGiftMain");
  }
}
