import type { BaseControl } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { PlatActivity, PlatActivityOpt } from "#protocol/requests/welfare";
import { Drop } from "#rules";
import { Game, refused, send } from "#runtime";
import { fillCells, type ItemGrid } from "#uikit";

/** Rows of `global_options`. */
const GIFTS = { [PlatActivity.Shortcut]: 109, [PlatActivity.Share]: 111 };

/** Shows what the platform's thanks hold, and closes the panel when they are on their way. */
export function showPlatformGift(panel: BaseControl, kind: keyof typeof GIFTS, cells: ItemGrid[]): void {
  const gift = Game.ConfigData.getValue(CfgHead.global_options, GIFTS[kind])?.Num;
  fillCells(cells, Drop.getGiftDropItem(Number(gift)));
  panel.listen(MsgHead.DsePlatActivity, ({ res, type, award }) => {
    if (refused(res, MsgHead.DsePlatActivity, type) || type !== kind) return;
    if (award) panel.Release();
  });
}

export const claimAtPlatform = (type: PlatActivity) =>
  send(MsgHead.DcePlatActivity, { type, param: PlatActivityOpt.Claim });
