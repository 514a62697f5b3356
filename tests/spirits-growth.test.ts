import { test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import { openPage } from "./browser";
import { hold, tap, untilText } from "./play";

declare const Game: typeof GameHub;

test("a spirit is dressed, reads its way up, gets a star, breaks through and comes back to the line-up", async () => {
  const page = await openPage(`/?as=grower${Date.now()}&open=game.ui.spiritsSystem.SpiritsMain&tab=12`);
  await tap(page, "one_equip");
  await untilText(page, "穿好了");

  await tap(page, "developBtn");
  await untilText(page, "42级");
  await hold(page, "+2000", () => untilText(page, "43级"));
  await tap(page, "升星");
  await tap(page, "btnUpstar");
  await untilText(page, "升星成功");

  // the neighbour has everything that it needs
  await tap(page, "leftBtn");
  await tap(page, "突破");
  await tap(page, "breakthroughBtn");
  await untilText(page, "点击空白处继续");
  const isCelebrating = () => Game.Module.GetModule("game.ui.spiritsSystem.SpiritBreakthroughSuccess").onStage;
  while (await page.evaluate(isCelebrating)) {
    await page.touchscreen.tap(180, 680);
    await page.waitForTimeout(400);
  }
  await untilText(page, "进阶后的天赋");
  await tap(page, "spiritBtn");
  await untilText(page, "一键穿戴");
}, 120_000);
