import { registered } from "#engine";
import { EntryStatus, MenuEntry } from "../entry";
import { isUnlocked } from "../menu-type";

/** An icon that is there from some level on. Its button in the skin names the panel. */
@registered("game.ui.mainFace.EntranceByLevel")
export class EntranceByLevel extends MenuEntry {
  override GetStatus(): EntryStatus {
    return isUnlocked(this.menuType) ? EntryStatus.Shown : EntryStatus.Hidden;
  }

  OnTouch(): void {}
}
