import { registered } from "#engine";
import { skinned } from "#framework";
import { Dialog } from "#uikit";

/** How invitations work. */
@registered("game.ui.fuLiCenter.InvitePreview2")
export class InvitePreview2 extends skinned(Dialog, "ui_welfare_invite_preview_2") {}
