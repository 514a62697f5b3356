import { registered } from "#engine";
import { BaseControl, skinned } from "#framework";
import { Game } from "#runtime";
import { dialog } from "../dialog";

declare module "#engine/registry" {
  interface ClassMap {
    "game.ui.fuLiCenter.InvitePreview2": InvitePreview2;
  }
}

/** How invitations work. */
@registered("game.ui.fuLiCenter.InvitePreview2")
export class InvitePreview2 extends skinned(BaseControl, "ui_welfare_invite_preview_2") {
  constructor() {
    super();
    this.SetValues(dialog);
  }

  override OnLoad(): void {
    super.OnLoad();
    Game.Layer.Uilayout.addChild(this);
  }
}
