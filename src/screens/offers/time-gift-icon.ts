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
  /** It opens by itself: it appeared before the player came to the street. */
  private isDue = false;

  constructor() {
    super(MenuType.TIME_GIFT, "RightMenu");
  }

  override OnLoad(): void {
    super.OnLoad();
    this.isDue = Activity.timedGift.isNew;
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
    // offers come last: after what a fight has brought, and not while the player is led
    const isFree = Game.Layer.Uilayout.children.length === 0 && !State.Guide.IsNewPlayer2;
    if (!this.isDue || !isFree || !this.GetStatus()) return;
    this.isDue = false;
    this.OnTouch();
  }

  OnTouch(): void {
    openPanel("game.ui.activity.TimeGiftMain");
  }
}
