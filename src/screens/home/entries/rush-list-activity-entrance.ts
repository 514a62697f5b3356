import { registered } from "#engine";
import { CfgHead } from "#protocol";
import { ActivityRegistry } from "#rules";
import { Game } from "#runtime";
import { Button } from "#uikit";
import { EntryStatus, MenuEntry } from "../entry";
import { MenuType } from "../menu-type";

const ACTIVITIES: { [type in MenuType]?: number } = {
  [MenuType.AGGREGATION_GODS]: 261001,
  [MenuType.STORY_RANK]: 271001,
  [MenuType.LIEMO_RANK]: 281001,
  [MenuType.PERFORM_MARTIAL_RANK]: 301001,
  [MenuType.ARTIFICE_RANK]: 311001,
  [MenuType.SPRINT_STAR_RANK]: 411001,
  [MenuType.EQUIPMENT_RANK]: 491001,
};

/** A race for the top of a list: its icon glows until the first look. */
@registered("game.ui.mainFace.RushListActivityEntrance")
export class RushListActivityEntrance extends MenuEntry {
  private readonly activity = ACTIVITIES[this.menuType] ?? 0;
  private isNew = true;

  override GetStatus(): EntryStatus {
    const { state } = ActivityRegistry.getActivityData(1, ActivityRegistry.getGroupId(this.activity));
    if (state !== 1) return EntryStatus.Hidden;
    return this.isNew ? EntryStatus.Glowing : EntryStatus.Shown;
  }

  OnTouch(): void {
    const row = Game.ConfigData.getValue(CfgHead.funcswitch_client, this.activity);
    if (!row) return;
    this.isNew = false;
    Button.gotoPanel(row.PanelID[0], row.PanelID[1]);
  }
}
