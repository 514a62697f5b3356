/*
 * Holds what the gift panels share: filling the cells from the option that names the gift, sending
 * the claim, and releasing the panel when the server answers with an award.
 */
import type { BaseControl } from "#framework";
import { MsgHead } from "#protocol";
import { Option } from "#protocol/requests/options";
import { PlatActivity, PlatActivityOpt } from "#protocol/requests/welfare";
import { Drop, option } from "#rules";
import { refused, send } from "#runtime";
import { fillCells, type ItemGrid } from "#uikit";

const GIFTS = { [PlatActivity.Shortcut]: Option.ShortcutGift, [PlatActivity.Share]: Option.ShareGift };

/** Shows what the platform's thanks hold, and closes the panel when they are on their way. */
export function showPlatformGift(panel: BaseControl, kind: keyof typeof GIFTS, cells: ItemGrid[]): void {
  fillCells(cells, Drop.getGiftDropItem(option(GIFTS[kind])));
  panel.listen(MsgHead.DsePlatActivity, ({ res, type, award }) => {
    // Replies for other kinds arrive here too and must not close this panel. The refusal check
    // runs first, whatever the kind.
    if (refused(res, MsgHead.DsePlatActivity, type) || type !== kind) return;
    if (award) panel.Release();
  });
}

export const claimAtPlatform = (type: PlatActivity) =>
  send(MsgHead.DcePlatActivity, { type, param: PlatActivityOpt.Claim });
