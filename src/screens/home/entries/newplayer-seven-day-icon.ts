/*
 * Keeps an icon in the right column in step with the gift list from the server. Loading hides it
 * first, then uses the list already in the game data or, if that is missing or empty, asks for
 * one. An answer without an error code goes through `look`, which sets the status and has the
 * column update, and may then open the panel.
 */
import { registered } from "#engine";
import { Config } from "#framework";
import { type DseNewplayerSevendayOpt, MsgHead } from "#protocol";
import { GiftState } from "#protocol/requests/common";
import { NewplayerSevenday } from "#protocol/requests/welfare";
import { Game, openPanel, send } from "#runtime";
import { tutorial } from "#uikit";
import { EntryStatus, MenuEntry } from "../entry";
import { MenuType } from "../menu-type";

/** The gifts of the first seven days, until the last one is taken. They open by themselves once, when one is waiting. */
@registered("game.ui.mainFace.NewplayerSevenDayIcon")
export class NewplayerSevenDayIcon extends MenuEntry {
  private isFirst = true;

  constructor() {
    super(MenuType.NEWPLAYER_SEVENDAYS, "RightMenu");
  }

  override OnLoad(): void {
    super.OnLoad();
    this.status = EntryStatus.Hidden;
    this.listen(MsgHead.DseNewplayerSevendayOpt, this.answered);
    const known = Game.GameData.getValue(MsgHead.DseNewplayerSevendayOpt);
    if (known?.tasklist.length) this.look(known);
    else send(MsgHead.DceNewplayerSevendayOpt, { optype: NewplayerSevenday.State });
  }

  private answered(answer: DseNewplayerSevendayOpt): void {
    if (answer.res) return;
    this.look(answer);
    const isWaiting = !answer.complete && answer.tasklist.some(({ state }) => state === GiftState.Waiting);
    if (this.isFirst && !tutorial() && isWaiting) openPanel("game.ui.activity.NewplayerSevenDayUI");
    // Falls with the first good answer, even if no gift was waiting or a tutorial kept the panel
    // shut, so later answers only update the icon.
    this.isFirst = false;
  }

  private look({ tasklist }: DseNewplayerSevendayOpt): void {
    // An empty list counts as over too, since `every` is true for no elements.
    const isOver = tasklist.every(({ state }) => state === GiftState.Taken);
    this.status = isOver ? EntryStatus.Hidden : EntryStatus.Shown;
    this.mainFace.RightMenu.OnUpdate();
  }

  override GetStatus(): EntryStatus {
    return Config.IsAudit ? EntryStatus.Hidden : this.status;
  }

  OnTouch(): void {
    tutorial()?.setBattle(false);
    openPanel("game.ui.activity.NewplayerSevenDayUI");
  }
}
