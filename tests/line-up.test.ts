import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import type { SpiritsLineup } from "../src/screens/line-up/spirits-lineup";
import { enter } from "./browser";
import { onPage, tap, untilText } from "./play";

declare const Game: typeof GameHub;

/** The middle of a slot of the field, in pixels of the page. */
async function slotAt(page: Page, slot: number): Promise<{ x: number; y: number }> {
  const place = await page.waitForFunction((index) => {
    const field = Game.Module.GetModule("game.ui.spiritsSystem.SpiritsLineup") as SpiritsLineup;
    if (!field.onStage) return null;
    return field[`position${index}` as "position0"].localToGlobal(55, 90);
  }, slot);
  return onPage(page, (await place.jsonValue()) as { x: number; y: number });
}

const shownPower = (page: Page) =>
  page.evaluate(() => {
    const field = Game.Module.GetModule("game.ui.spiritsSystem.SpiritsLineup") as SpiritsLineup;
    return [field.Power.text, field.position0.spiritsname.text, field.position2.spiritsname.text];
  });

test("the team changes places by hand, and somebody else joins it", async () => {
  const page = await enter("oldcaptain");
  await tap(page, "lineupBtn");
  // until everybody stands still
  await tap(page, "guardianname");
  const [power, back, front] = await shownPower(page);

  const [from, to] = [await slotAt(page, 2), await slotAt(page, 0)];
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  await page.mouse.move(to.x, to.y, { steps: 6 });
  await page.mouse.up();
  await expect.poll(() => shownPower(page)).toMatchObject([expect.any(String), front, back]);

  // a tap on a figure opens the list of all; the last one there is new to the team
  const { x, y } = await slotAt(page, 2);
  await page.touchscreen.tap(x, y);
  await page.waitForFunction(() => {
    const chooser = Game.Module.GetModule("game.ui.spiritsSystem.spiritList.SpiritListPanel");
    if (!chooser.onStage) return false;
    chooser.scroller.scrollV = 800;
    return true;
  });
  await page.waitForTimeout(600);
  await tap(page, "lineup");
  await expect.poll(async () => (await shownPower(page))[0]).not.toBe(power);
  // the number counts up to what it will be
  await page.waitForTimeout(1500);
  const [changed] = await shownPower(page);
  await tap(page, "spiritBtn");
  await untilText(page, changed);
});
