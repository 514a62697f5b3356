import { Console, Dates } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { RebateFund } from "#protocol/requests/events";
import { Game, keepWhen, keepWhenRefused, onMessage } from "#runtime";

export interface ActivityRecord<T = unknown> {
  id: number;
  data?: T;
  /** The activities that the hub can list have one. */
  config_client?: TableRow<"funcswitch_client">;
}

/** "5月3日~5月9日24时" */
export function getActivityTimeStr(start: string | number, end: string | number, separator = "~"): string {
  const seconds = (time: string | number) => Number.parseInt(String(time), 10);
  return Dates.Format5(seconds(start)) + separator + Dates.Format99(seconds(end), true);
}

export function getActivity<T>(id: number, data?: T): ActivityRecord<T> {
  return { id, data, config_client: Game.ConfigData.getValue(CfgHead.funcswitch_client, id) };
}

/** A timed gift has just appeared and wasn't shown yet. */
export const timedGift = { isNew: false };

/** The next online gift is the fivefold one. */
export function issuperAward(): boolean {
  const { times = 0, luckytimes = 0 } = Game.GameData.getValue(MsgHead.DseDailyOlineAwardData) ?? {};
  return times === luckytimes - 1;
}

// panels, red dots and icons go on reading the last state after a refusal
keepWhenRefused(MsgHead.DseAllWelfare, "channel", "rechargenum", "hasrecharge", "freelist", "rechargelist");
keepWhenRefused(MsgHead.DseFirstRechargeData, "state");
keepWhenRefused(MsgHead.DseGratefulFeedback, "progress", "hasgetid");
keepWhenRefused(MsgHead.DseOneGetMoreOpt, "getmoney", "summoney", "showed");
keepWhenRefused(MsgHead.DseRebateFund, "rechargeid", "state", "ifshow");
keepWhenRefused(MsgHead.DseRechargeBonusOpt, "bonusinfo");
keepWhenRefused(MsgHead.DseTimeLimitGiftData, "timegiftid", "endtime");
// that the fund was looked at need not be answered with its state
keepWhen(MsgHead.DseRebateFund, ({ optype }) => optype === RebateFund.Seen, "rechargeid", "state", "ifshow");

onMessage(MsgHead.DseTimeLimitGiftData, (_id, gift, previous) => {
  // one that was there at the login is no news
  if (previous?.timegiftid === 0 && gift.timegiftid > 0) timedGift.isNew = true;
});

onMessage(MsgHead.DseDailyOlineAwardData, (_id, { awardboxid, onlinetime }) => {
  const box = awardboxid === -1 ? undefined : Game.ConfigData.getValue(CfgHead.online_reward_data, awardboxid);
  if (!box) return;
  const left = box.unlockTime - Number(onlinetime);
  if (left > 0) Console.log("剩余领奖倒计时：", left);
  else Console.log("可以领奖");
});
