import { registered } from "#engine";
import { CfgHead } from "#protocol";
import { ActivityRegistry } from "#rules";
import { Game } from "#runtime";
import { Button } from "#uikit";
import { EntryStatus, MenuEntry } from "../entry";

/** An icon that is there while its activity runs, a race for the top of a list say. It glows until the first look. */
@registered("game.ui.mainFace.RushListActivityEntrance")
export class RushListActivityEntrance extends MenuEntry {
  private readonly row = Game.ConfigData.getValue(CfgHead.main_activity, this.menuType);
  private readonly activity = this.row?.activity ?? 0;
  private isNew = true;

  override GetStatus(): EntryStatus {
    const { state } = ActivityRegistry.getActivityData(1, ActivityRegistry.getGroupId(this.activity));
    if (state !== 1) return EntryStatus.Hidden;
    return this.isNew ? EntryStatus.Glowing : EntryStatus.Shown;
  }

  OnTouch(): void {
    this.isNew = false;
    // a panel of the row is opened by the button itself
    const way = this.row?.panel ? undefined : Game.ConfigData.getValue(CfgHead.funcswitch_client, this.activity);
    if (way) Button.gotoPanel(way.PanelID[0], way.PanelID[1]);
  }
}
