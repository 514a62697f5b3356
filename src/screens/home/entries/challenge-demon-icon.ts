import { classByName, registered } from "#engine";
import { Gate } from "#protocol/requests/options";
import { floatText, text } from "#runtime";
import { Button } from "#uikit";
import { GetEnterInfoByID } from "../../feature-gate";
import { EntryStatus, MenuEntry } from "../entry";
import { MenuType } from "../menu-type";

const FIGHTING = 1;

/** The way to the beast that comes for all, while it is there. */
@registered("game.ui.challengeDemon.ChallengeDemonIcon")
export class ChallengeDemonIcon extends MenuEntry {
  constructor() {
    super(MenuType.CHALLENGE_DEMON, "Left2Menu");
  }

  private get isOpen(): boolean {
    const phase = classByName("game.ui.challengeDemon.ChallengeDemonModel")?.CheckPhase(1);
    return GetEnterInfoByID(Gate.WorldBoss) && phase === FIGHTING;
  }

  override GetStatus(): EntryStatus {
    return this.isOpen ? EntryStatus.Shown : EntryStatus.Hidden;
  }

  OnTouch(): void {
    if (this.isOpen) Button.gotoPanel("game.ui.challengeDemon.ChallengeDemon");
    else floatText(text("activity.demonDisruptClosed"));
  }
}
