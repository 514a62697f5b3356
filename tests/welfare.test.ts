import type { Page } from "playwright-core";
import { test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import { enter } from "./browser";
import { command, takeRewards, tap, untilText } from "./play";

declare const Game: typeof GameHub;

/** The lanterns of the welfare centre, by their places. */
enum Lantern {
  Meals = 0,
  SignIn = 2,
  Investment = 3,
  Missed = 7,
}

async function touch(page: Page, lantern: Lantern): Promise<void> {
  const place = await page.evaluate((place) => {
    const { activityType, lanterns } = Game.Module.GetModule("game.ui.fuLiCenter.FuLiCenterPanel");
    lanterns.scrollH = place > 5 ? lanterns.maxScrollH : 0;
    const row = activityType.rows[place];
    const { x, y } = row.localToGlobal(50, 60);
    const scale = innerWidth / (row.stage?.width ?? 1);
    return { x: x * scale, y: y * scale };
  }, lantern);
  await page.touchscreen.tap(place.x, place.y);
}

/** Waits until nothing waits behind a lantern any more. */
const untilDark = (page: Page, lantern: Lantern) =>
  page.waitForFunction((place) => {
    const { activityType } = Game.Module.GetModule("game.ui.fuLiCenter.FuLiCenterPanel");
    return !(activityType.rows[place] as unknown as Record<"FuliDot", { visible: boolean }>).FuliDot.visible;
  }, lantern);

test("a guest eats, signs the month, invests, and takes back what was missed", async () => {
  const page = await enter("guest");
  await command(page, "sethour", 13);
  await tap(page, "福利");
  await tap(page, "btnEat");
  await untilDark(page, Lantern.Meals);
  await touch(page, Lantern.SignIn);
  await tap(page, "今晚");
  await takeRewards(page);
  await untilDark(page, Lantern.SignIn);
  await touch(page, Lantern.Investment);
  await tap(page, "buyBtn");
  await tap(page, "btnConfirm");
  await tap(page, "btnClaim", "等级达到40级");
  await takeRewards(page);
  await touch(page, Lantern.Missed);
  await tap(page, "btnAll", "全部找回");
  await takeRewards(page);
});

test("each of the first seven days has its gift, also when it is taken on the last one", async () => {
  const page = await enter("week");
  for (let day = 2; day <= 7; day++) await command(page, "newday");
  await tap(page, "七日目标");
  await tap(page, "btnClaim", "第七天");
  await takeRewards(page);
  await tap(page, "第1天");
  await tap(page, "btnClaim", "第一天");
  await takeRewards(page);
  await untilText(page, "已领取");
});
