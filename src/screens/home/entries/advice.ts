import { registered } from "#engine";
import { Console, PlatformType, platform } from "#framework";
import { EntryStatus, MenuEntry } from "../entry";
import { MenuType } from "../menu-type";

/** The way to the customer service, in one kind of mini-game runtime. */
@registered("game.ui.mainFace.Advice")
export class Advice extends MenuEntry {
  constructor() {
    super(MenuType.ADVICE, "Left2Menu");
  }

  override GetStatus(): EntryStatus {
    return platform.platformType === PlatformType.OtherMiniGame ? EntryStatus.Shown : EntryStatus.Hidden;
  }

  OnTouch(): void {
    Console.log("open platform help");
    platform.openHelp?.();
  }
}
