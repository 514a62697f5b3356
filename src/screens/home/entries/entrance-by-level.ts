import { registered } from "#engine";
import { EntryStatus, MenuEntry } from "../entry";

/** An icon that is there from some level on. Its button in the skin names the panel. */
@registered("game.ui.mainFace.EntranceByLevel")
export class EntranceByLevel extends MenuEntry {
  protected override status = EntryStatus.Shown;

  OnTouch(): void {}
}
