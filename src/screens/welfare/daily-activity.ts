import type { BaseControl } from "#framework";
import { CfgHead, type DseDailyActivityOpt, MsgHead, messageType } from "#protocol";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import { Drop } from "#rules";
import { Game, onMessage, send } from "#runtime";
import { afterFight, showGained } from "#uikit";

const NOTHING_YET = messageType("DailyActivityData").create();

/** What the server says about the welfare centre: before it opens, and after each change. */
export const welfare = () => Game.GameData.getValue(MsgHead.DseDailyActivityData)?.dailyactivitydata ?? NOTHING_YET;

/** Refusals are told by the panel around. */
export function claim(type: DailyActivityOpt, param?: number): void {
  send(MsgHead.DceDailyActivityOpt, { type, param });
}

/** Hears that a page's own request has been granted. */
export function whenGranted(page: BaseControl, wanted: DailyActivityOpt, act: (answer: DseDailyActivityOpt) => void) {
  page.listen(MsgHead.DseDailyActivityOpt, (answer) => {
    if (!answer.res && answer.type === wanted) act.call(page, answer);
  });
}

/** What these have brought stands in the answer. */
const TELLING: number[] = [DailyActivityOpt.ClaimRecharge, DailyActivityOpt.ClaimFund, DailyActivityOpt.LookAtFund];

/** Here it is the gift of the row that was asked for. */
const giftOf: Partial<Record<DailyActivityOpt, (param: number) => number | undefined>> = {
  [DailyActivityOpt.ClaimLevel]: (level) => Game.ConfigData.getValue(CfgHead.level_reward_data, level)?.giftID,
  [DailyActivityOpt.ClaimInvestment]: (id) => Game.ConfigData.getValue(CfgHead.spirit_investment_data, id)?.gift,
  [DailyActivityOpt.ClaimFreeGift]: () => Game.ConfigData.getTableArray(CfgHead.spirit_investment_base)[0]?.giftId,
};

/** What a claim has brought is shown wherever the player is by then. */
onMessage(MsgHead.DseDailyActivityOpt, (_id, { res, type, param, droplist }) => {
  if (res) return;
  const gift = giftOf[type as DailyActivityOpt]?.(param);
  if (gift) afterFight(() => showGained(Drop.getGiftPorp(gift)));
  else if (TELLING.includes(type)) afterFight(() => showGained(droplist));
});
