import { registered } from "#engine";
import { skinned } from "#framework";
import { Dialog } from "#uikit";

declare module "#engine/registry" {
  interface ClassMap {
    "game.ui.fuLiCenter.InvitePreview2": InvitePreview2;
  }
}

/** How invitations work. */
@registered("game.ui.fuLiCenter.InvitePreview2")
export class InvitePreview2 extends skinned(Dialog, "ui_welfare_invite_preview_2") {}
