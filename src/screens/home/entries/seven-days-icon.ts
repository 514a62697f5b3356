import { registered } from "#engine";
import { ActivityRegistry } from "#rules";
import { openPanel } from "#runtime";
import { EntryStatus, MenuEntry } from "../entry";
import { MenuType } from "../menu-type";

const ACTIVITY_GROUP = 2;

/** The goals of seven days, while that activity runs. */
@registered("game.ui.sevenDays.SevenDaysIcon")
export class SevenDaysIcon extends MenuEntry {
  constructor() {
    super(MenuType.SEVEN_DAYS_GIFTS, "Left2Menu");
  }

  override GetStatus(): EntryStatus {
    return ActivityRegistry.getActOpenTimeItem(ACTIVITY_GROUP)?.starttime ? EntryStatus.Shown : EntryStatus.Hidden;
  }

  OnTouch(): void {
    openPanel("game.ui.sevenDays.SevenDaysMainUI");
  }
}
