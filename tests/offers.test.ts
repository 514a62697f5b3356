import { expect, test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import { enter } from "./browser";
import { command, takeRewards, tap, untilText } from "./play";

declare const Game: typeof GameHub;

test("the hub sells a pack and a fund that pays back; recharges bring gifts, and clothes are exchanged", async () => {
  const page = await enter("oldoffers");
  await command(page, "setfirst");
  await command(page, "setevent", 100001, 5);
  await command(page, "setevent", 481001, 5);
  // makes room for that one on the screen
  await command(page, "setevent", 360001, 0);
  await command(page, "adddrop", 1, 1127, 100);
  await tap(page, "活动");

  await tap(page, "礼匣");
  await tap(page, "buyBtn");
  await tap(page, "btnConfirm");
  await takeRewards(page);
  await untilText(page, "第2匣");

  await tap(page, "特惠");
  await tap(page, "b5_btnDoor");
  await tap(page, "btnRecharge");
  await tap(page, "btnLate");
  // beside the dialog
  await page.touchscreen.tap(180, 700);
  // what was paid for late comes, though nobody waits for it
  await takeRewards(page);
  await tap(page, "b4_btnDoor");
  await tap(page, "charge30");
  await tap(page, "btnPay");
  await tap(page, "getBtn");
  await takeRewards(page);
  await page.touchscreen.tap(180, 700);

  await tap(page, "酬宾");
  await tap(page, "聚萤成灯");
  await tap(page, "btnClaim", "60");
  await takeRewards(page);
  // the event ends while its panel is open
  await command(page, "setevent", 100001, 0);
  await untilText(page, "已经收摊了");
  await tap(page, "霓裳兑换");
  await tap(page, "灯市华服");
  await tap(page, "btnConfirm");
  await takeRewards(page);

  // its icon comes back with the next visit of the home screen
  await page.evaluate(() => Game.Module.GetModule("game.ui.activity.FirstRechargePanel").Load());
  await tap(page, "getBtn");
  // the spirit among them shows itself first
  await tap(page, "btnClose", "一刀断雨");
  await takeRewards(page);
  expect(await page.evaluate(() => Game.Module.GetModule("game.ui.activity.FirstRechargePanel").onStage)).toBe(true);
});
