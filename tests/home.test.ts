import { expect, test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import { openPage } from "./browser";
import { tap, texts, untilScreen } from "./play";

declare const Game: typeof GameHub;

test("the home screen leads into panels and comes back", async () => {
  const page = await openPage();
  await untilScreen(page, "login");
  await tap(page, "logininput");
  await page.keyboard.type("homebody");
  await tap(page, "loginbtn");
  await untilScreen(page, "main");
  // until the curtain has opened it takes every touch
  await page.waitForFunction(() => !Game.Layer.LoadIconLayout.children.length);

  // the profile covers the whole screen
  await tap(page, "imageHead");
  await expect.poll(() => texts(page)).not.toContain("游历");
  await tap(page, "closeBtn");
  await expect.poll(() => texts(page)).toContain("游历");

  // a small panel over it leads on, and is gone when the other one closes
  await tap(page, "moreBtn");
  await tap(page, "waySettings");
  await expect.poll(() => texts(page)).toContain("切换账号");
  expect(await texts(page)).not.toContain("镇上各处");
});
