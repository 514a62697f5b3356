/*
 * Shows an icon in one of the left columns while the activity registry has a start time for the
 * seven days' event, and opens the main panel on a touch.
 */
import { registered } from "#engine";
import { EventGroup } from "#protocol/requests/events";
import { ActivityRegistry } from "#rules";
import { openPanel } from "#runtime";
import { EntryStatus, MenuEntry } from "../entry";
import { MenuType } from "../menu-type";

/** The goals of seven days, while that activity runs. */
@registered("game.ui.sevenDays.SevenDaysIcon")
export class SevenDaysIcon extends MenuEntry {
  constructor() {
    super(MenuType.SEVEN_DAYS_GIFTS, "Left2Menu");
  }

  override GetStatus(): EntryStatus {
    // Asked afresh with each look, so the inherited `status` plays no part here.
    return ActivityRegistry.getActOpenTimeItem(EventGroup.SevenDays)?.starttime
      ? EntryStatus.Shown
      : EntryStatus.Hidden;
  }

  OnTouch(): void {
    openPanel("game.ui.sevenDays.SevenDaysMainUI");
  }
}
