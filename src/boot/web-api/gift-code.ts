/*
 * Sends a gift code with the player's channel and uid and shows the outcome as a floating text.
 * Callers get the reply only for code 0, otherwise null.
 */
import { FloatUI } from "#uikit";
import type { Edition } from "../editions/edition";
import { query, send, type WebReply } from "./reply";

const refusals: Record<number, string> = {
  4: "参数异常",
  12: "兑换码已被使用",
  13: "兑换码活动已经过期",
  14: "你的兑换码次数已经达到最大次数",
  25: "兑换码可兑换次数已经达到最大次数",
  26: "兑换活动还未开始",
  27: "兑换活动不存在",
  29: "兑换不存在",
};

/** Redeems a gift code; the reward comes by mail. */
export async function cdkey(edition: Edition, key: string): Promise<WebReply | null> {
  const { activeUrl, channel, uid } = edition;
  const reply = await send(`${activeUrl}/cdkey?${query({ channel, uid, key })}`);
  if (reply.code !== 0) {
    // A code outside the table, say 99, is shown with its number.
    FloatUI.Ins.addErrorText(refusals[reply.code] ?? `兑换码异常${reply.code}`);
    return null;
  }
  FloatUI.Ins.addText("兑换成功，奖励发往邮箱");
  return reply;
}
