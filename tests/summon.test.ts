import type { Page } from "playwright-core";
import { test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import { enter } from "./browser";
import { tap } from "./play";

declare const Game: typeof GameHub;

/** Draws the stroke that calls a spirit, and taps through what follows until one may go on. */
async function call(page: Page, result: "SummonSpiritGet" | "SummonSpiritsResult"): Promise<void> {
  await page.waitForFunction(() => {
    const { onStage, touchBegin } = Game.Module.GetModule("game.ui.summon.SummonScrawl");
    return onStage && touchBegin.visible && !Game.Layer.LoadIconLayout.children.length;
  });
  await page.waitForTimeout(600);
  await page.mouse.move(180, 508);
  await page.mouse.down();
  for (const [x, y] of [
    [260, 400],
    [100, 380],
    [180, 260],
  ])
    await page.mouse.move(x, y, { steps: 5 });
  await page.mouse.up();
  const isThere = (name: typeof result) => {
    const panel = Game.Module.GetModule(`game.ui.summon.${name}`);
    // whoever is rare makes an entrance first, which takes all taps
    return panel.onStage && ("evaluateGroup" in panel ? panel.evaluateGroup : panel.btnClose).visible;
  };
  while (!(await page.evaluate(isThere, result))) {
    // above the cards, which would tell about their spirits
    await page.touchscreen.tap(180, 30);
    await page.waitForTimeout(300);
  }
  await tap(page, "btnClose");
}

test("a stroke calls a spirit, another one ten", async () => {
  const page = await enter("oldcaller");
  await tap(page, "summonBtn");
  await tap(page, "btnSummon1");
  await call(page, "SummonSpiritGet");
  await tap(page, "btnSummon2");
  await call(page, "SummonSpiritsResult");
});
