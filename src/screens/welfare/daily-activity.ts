import type { BaseControl } from "#framework";
import { type DseDailyActivityOpt, MsgHead, messageType } from "#protocol";
import type { DailyActivityOpt } from "#protocol/requests/welfare";
import { Drop } from "#rules";
import { Game, send } from "#runtime";
import { showGained } from "#uikit";

const NOTHING_YET = messageType("DailyActivityData").create();

/** What the server says about the welfare centre: before it opens, and after each change. */
export const welfare = () => Game.GameData.getValue(MsgHead.DseDailyActivityData)?.dailyactivitydata ?? NOTHING_YET;

/** A claim, once for each answer. Refusals are told by the panel around. */
export function claim(page: BaseControl, type: DailyActivityOpt, param?: number): void {
  page.requestOnce(MsgHead.DseDailyActivityOpt, () => send(MsgHead.DceDailyActivityOpt, { type, param }));
}

/** Hears that a page's own request has been granted. */
export function whenGranted(page: BaseControl, wanted: DailyActivityOpt, act: (answer: DseDailyActivityOpt) => void) {
  page.listen(MsgHead.DseDailyActivityOpt, (answer) => {
    if (!answer.res && answer.type === wanted) act.call(page, answer);
  });
}

/** Most answers don't say what a claim has brought: it is the gift of the row that was asked for. */
export const showGift = (gift = 0) => showGained(Drop.getGiftPorp(gift));
