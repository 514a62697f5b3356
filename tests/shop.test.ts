/*
 * Buys in the shop with coins and at the till, by tapping parts in the order a player would. Each
 * purchase ends with takeRewards, because the reward panel lies over the shop and would catch the
 * next tap.
 */
import { test } from "vitest";
import { enter } from "./browser";
import { takeRewards, tap, untilText } from "./play";

test("goods are bought by the piece; a tier, a card and a daily special are paid at the till", async () => {
  const page = await enter("oldbuyer");
  await tap(page, "商店");
  await tap(page, "btnBuy");
  await tap(page, "plusBtn");
  await tap(page, "confirmBtn");
  await takeRewards(page);
  await tap(page, "btnClose");

  await tap(page, "充值");
  await tap(page, "money");
  await tap(page, "btnPay");
  await takeRewards(page);
  // The tabs keep the shop open, so the next purchases need no way back through the home screen.
  await tap(page, "月卡");
  await tap(page, "btnBuy");
  await tap(page, "btnPay");
  await takeRewards(page);
  await tap(page, "每日特惠");
  await tap(page, "confirmBtn");
  await tap(page, "btnPay");
  await takeRewards(page);
  await tap(page, "btnVip");
  await untilText(page, "特权礼包");
});
