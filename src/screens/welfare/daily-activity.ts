import type { BaseControl } from "#framework";
import { type DailyActivityData, type DseDailyActivityOpt, MsgHead } from "#protocol";
import type { DailyActivityOpt } from "#protocol/requests/welfare";
import { Game, send } from "#runtime";
import { showGained } from "#uikit";

/** What the server says about the welfare centre: at the login, and after each change. */
export const welfare = () =>
  Game.GameData.getValue(MsgHead.DseDailyActivityData)?.dailyactivitydata as DailyActivityData;

/** A claim, once for each answer. Refusals are told by the panel around. */
export function claim(page: BaseControl, type: DailyActivityOpt, param?: number): void {
  page.requestOnce(MsgHead.DseDailyActivityOpt, () => send(MsgHead.DceDailyActivityOpt, { type, param }));
}

/** Shows what a page's own claims have brought. */
export function showClaimed(
  page: BaseControl,
  wanted: DailyActivityOpt,
  show = ({ droplist }: DseDailyActivityOpt) => showGained(droplist),
): void {
  page.listen(MsgHead.DseDailyActivityOpt, (answer) => {
    if (!answer.res && answer.type === wanted) show.call(page, answer);
  });
}
