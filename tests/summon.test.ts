import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import { openPage } from "./browser";
import { logIn, tap, untilScreen } from "./play";

declare const Game: typeof GameHub;

/** From the light upwards; whoever makes an entrance is hurried along. */
async function drawStroke(page: Page): Promise<void> {
  const place = await page.waitForFunction(() => {
    const board = Game.Module.GetModule("game.ui.summon.SummonScrawl");
    if (!board.onStage || !board.touchBegin.visible) return null;
    const { x, y } = board.touchBegin.localToGlobal(90, 90);
    return { x: (x * innerWidth) / 720, y: (y * innerWidth) / 720 };
  });
  const { x, y } = (await place.jsonValue()) as { x: number; y: number };
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x + 40, y - 120, { steps: 4 });
  await page.mouse.up();
}

test("a stroke calls one spirit, and ten come from the plain pool", async () => {
  const page = await openPage();
  await logIn(page, `caller${Date.now()}`);
  await untilScreen(page, "main");
  await tap(page, "summonBtn");
  await tap(page, "btnSummon1");
  await drawStroke(page);
  await expect
    .poll(
      async () => {
        await page.touchscreen.tap(innerMiddle.x, innerMiddle.y);
        return page.evaluate(() => Game.Module.GetModule("game.ui.summon.SummonSpiritGet").information?.visible);
      },
      { timeout: 20_000, interval: 300 },
    )
    .toBe(true);
  await tap(page, "btnClose");

  await tap(page, "btnUp");
  await tap(page, "btnSummon2");
  await page.waitForFunction(
    () => Game.Module.GetModule("game.ui.summon.SummonSpiritsResultNormal").tenSummon?.visible,
  );
});

/** A place where only pictures are. */
const innerMiddle = { x: 180, y: 150 };
