import type { Page } from "playwright-core";
import { test } from "vitest";
import { enter } from "./browser";
import { command, takeRewards, tap, untilText } from "./play";

/** The first tap brings a sign into the middle, the second one opens its mode. */
async function choose(page: Page, sign: string): Promise<void> {
  await tap(page, "content", sign);
  await tap(page, "content", sign);
}

test("the tower is won, refused and lost, a path is paid for and swept, and the hub hangs as it was left", async () => {
  const page = await enter("climber");
  page.setDefaultTimeout(60_000);
  await tap(page, "challenge");
  await choose(page, "一层一盏灯");
  await tap(page, "btnChallenge");
  await tap(page, "btnSkip");
  // for the server the player stands elsewhere by now, so there is no next floor
  await command(page, "settower", 99);
  await tap(page, "nextBtn");
  await untilText(page, "还没有开启");
  await tap(page, "btnCity");
  await untilText(page, "第100层");
  await tap(page, "btnGifts");
  await tap(page, "getBtn", "首次登上第10层");
  await takeRewards(page);
  await page.touchscreen.tap(180, 30);
  await tap(page, "btnChallenge");
  await tap(page, "btnSkip");
  await tap(page, "btnCity");
  await untilText(page, "2/3");
  await tap(page, "btnClose", "登塔礼");

  // the sign of the tower still hangs in the middle, the next one below it
  await choose(page, "晨光、暮雪");
  await tap(page, "btnBuyTimes");
  await tap(page, "btnConfirm", "再挑战一次");
  await untilText(page, "6/5");
  await tap(page, "levelIcon", "三阶");
  await tap(page, "btnSweep");
  await untilText(page, "第1次");
  await tap(page, "btnConfirm");
  await untilText(page, "5/5");
  await tap(page, "btnClose", "扫荡");
  await tap(page, "content", "晨光、暮雪");
  await untilText(page, "晨光·5阶");
}, 180_000);
