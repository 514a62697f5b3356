import { test } from "vitest";
import { openPage } from "./browser";
import { logIn, tap, untilScreen, untilText } from "./play";

test("goods are bought by the piece, and a price is paid at the till", async () => {
  const page = await openPage();
  await logIn(page, `buyer${Date.now()}`);
  await untilScreen(page, "main");
  await tap(page, "商店");
  await tap(page, "btnBuy");
  await tap(page, "plusBtn");
  await tap(page, "confirmBtn");
  await untilText(page, "点击任意处继续");
  await page.touchscreen.tap(180, 16);
  await tap(page, "btnClose");

  await tap(page, "充值");
  await tap(page, "money");
  await tap(page, "btnPay");
  await untilText(page, "点击任意处继续");
});
