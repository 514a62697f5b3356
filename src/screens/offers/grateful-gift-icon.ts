/*
 * Decides whether the home menu shows the entry for the follow-up gifts, and opens their panel on
 * a touch. Loading asks for the state when none is stored yet; GetStatus then works from the
 * stored answers and the config table alone.
 */
import { registered } from "#engine";
import { CfgHead, MsgHead } from "#protocol";
import { EventOpt } from "#protocol/requests/events";
import { Game, openPanel, send } from "#runtime";
import { EntryStatus, MenuEntry } from "#screens/home/entry";
import { MenuType } from "#screens/home/menu-type";

const FIRST_GIFT_TAKEN = 3;

/** Follows the first recharge's gift on the home screen, while there is another one to reach. */
@registered("game.ui.activity.GratefulGiftIcon")
export class GratefulGiftIcon extends MenuEntry {
  constructor() {
    super(MenuType.GRATEFUL_GIFT, "RightMenu");
  }

  override OnLoad(): void {
    super.OnLoad();
    if (!Game.GameData.getValue(MsgHead.DseGratefulFeedback)) {
      send(MsgHead.DceGratefulFeedback, { type: EventOpt.State });
    }
  }

  override GetStatus(): EntryStatus {
    const { GameData, ConfigData } = Game;
    const feedback = GameData.getValue(MsgHead.DseGratefulFeedback);
    // With nothing taken the last id counts as 1, so row 2 is looked for. With [1, 2] taken it is
    // row 3, and a table of two rows hides the icon.
    const next = (feedback?.hasgetid.at(-1) || 1) + 1;
    const isOpen =
      feedback &&
      ConfigData.contains(CfgHead.grateful_feedback, next) &&
      GameData.getValue(MsgHead.DseFirstRechargeData)?.state === FIRST_GIFT_TAKEN;
    return isOpen ? EntryStatus.Shown : EntryStatus.Hidden;
  }

  OnTouch(): void {
    openPanel("game.ui.activity.GratefulGiftMain");
  }
}
