/*
 * Takes one spirit through its growth in the browser, from its first equipment to a new look, and
 * checks the result at home. Test commands first raise the level and grant drops, and a reload
 * follows them. The taps then run in a fixed order, since later steps start from the page that
 * earlier ones left open. Steps meant to strengthen the team go through growing, which compares
 * the power before and after.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Node } from "../src/engine";
import type { Game as GameHub } from "../src/runtime";
import { openPage } from "./browser";
import { command, hold, powerOf, tap, untilScreen, untilText } from "./play";

declare const Game: typeof GameHub;

const WOLF = 31000;
/** It learns its awakened look in three steps, and an ordinary player is a few levels short of them. */
const GIFTS: [line: string, ...numbers: number[]][] = [
  ["setlevel", 60],
  ["adddrop", 6, WOLF, 100],
  ["adddrop", 1, 1026, 100],
];

/** Does something that must make the team stronger. */
async function growing(page: Page, act: () => Promise<unknown>): Promise<void> {
  // The power is read before the act, and the poll then waits for a strictly higher value, because
  // the new one may arrive some time after the tap.
  const power = await powerOf(page);
  await act();
  await expect.poll(() => powerOf(page)).toBeGreaterThan(power);
}

/** Takes a step of growth and looks at its celebration. */
async function takeStep(page: Page, kind: "Breakthrough" | "Advance"): Promise<void> {
  await growing(page, () => tap(page, "breakthroughBtn"));
  await untilText(page, "轻触继续");
  // It runs inside the page, where kind is out of reach, so the name goes in as an argument:
  // "Advance" looks up SpiritAdvanceSuccess.
  const isCelebrating = (name: typeof kind) =>
    Game.Module.GetModule(`game.ui.spiritsSystem.Spirit${name}Success`).onStage;
  while (await page.evaluate(isCelebrating, kind)) {
    await page.touchscreen.tap(180, 680);
    await page.waitForTimeout(400);
  }
}

/** Waits for a figure in the street. */
const untilAtHome = (page: Page, skin: number) =>
  page.waitForFunction((id) => {
    const model = Game.ConfigData.getValue({ name: "spirits_model" }, id)?.SpiritsModel;
    // The list grows while the loop walks it, so the tree below the layer is searched level by
    // level; false makes waitForFunction look again.
    const waiting: Node[] = [Game.Layer];
    for (const node of waiting) {
      if ("resName" in node && node.resName === model) return true;
      waiting.push(...(node.children as Node[]));
    }
    return false;
  }, skin);

test("a spirit is dressed, reads its way up, gets a star, breaks through and changes its look: home shows all of it", async () => {
  const page = await openPage(`/?as=oldgrower${Date.now()}`);
  await untilScreen(page, "main");
  const atFirst = await powerOf(page);
  for (const gift of GIFTS) await command(page, ...gift);
  await page.reload();
  await untilScreen(page, "main");
  await tap(page, "wolf");
  await untilAtHome(page, WOLF);
  await untilText(page, String(atFirst));

  await tap(page, "spiritsBtn");
  await tap(page, "装备");
  await growing(page, () => tap(page, "one_equip"));
  await growing(page, () => tap(page, "one_strengthen"));
  await tap(page, "developBtn");
  await untilText(page, "42级");
  await growing(page, () => hold(page, "+2000", () => untilText(page, "43级")));
  await tap(page, "升星");
  await growing(page, () => tap(page, "btnUpstar"));

  // the neighbours have everything that they need
  await tap(page, "leftBtn");
  await tap(page, "突破");
  await takeStep(page, "Breakthrough");
  await tap(page, "leftBtn");
  for (let step = 0; step < 3; step++) await takeStep(page, "Advance");
  await tap(page, "现在换上");

  await tap(page, "spiritBtn");
  await tap(page, "btnClose");
  // The changed look is looked up under the next id, 31001 after 31000.
  await untilAtHome(page, WOLF + 1);
  await untilText(page, String(await powerOf(page)));
});
