/*
 * Plays through the bag and a spirit's equipment in a browser, each test with a new player and a
 * panel opened straight from the address. The steps build on each other: what one uses up or puts
 * on decides what the next finds. Results are judged by texts, positions and panels on the stage.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import type { EquipPanelUI } from "../src/screens/equipment/equip-panel-ui";
import { openPage } from "./browser";
import { placeOf, scrollBy, takeRewards, tap, untilText } from "./play";

declare const Game: typeof GameHub;

test("things are opened, used up and made of pieces, and what is missing has a way", async () => {
  // The time in the name gives each run a player of its own, whose bag no earlier run has touched.
  const page = await openPage(`/?as=oldbag${Date.now()}&open=game.ui.bagSystem.BagMain`);
  await placeOf(page, "热汤包");
  await scrollBy(page, 400);

  // one of two, then the last one: its neighbours stay where they are, and the next thing moves up
  const [above, place] = [await placeOf(page, "提神老茶"), await placeOf(page, "团圆席")];
  // With two in the bag a confirmation follows; the last one, used below, goes without it.
  await tap(page, "useBtn", "团圆席");
  await tap(page, "confirmBtn");
  await takeRewards(page);
  await tap(page, "useBtn", "团圆席");
  await takeRewards(page);
  // The next thing must stand at exactly the height the used-up one had, while the one above
  // hasn't moved at all.
  expect((await placeOf(page, "换货木牌")).y).toBe(place.y);
  expect(await placeOf(page, "提神老茶")).toEqual(above);

  // boxes: some at once, and one that lets choose
  await scrollBy(page, 9000);
  await scrollBy(page, -1200);
  await tap(page, "useBtn", "木匣");
  await tap(page, "plusBtn");
  await tap(page, "confirmBtn");
  await takeRewards(page);
  await scrollBy(page, 9000);
  await tap(page, "useBtn", "择甲匣");
  await tap(page, "item", "雪岭裘");
  await tap(page, "confirmBtn");
  await takeRewards(page);

  await tap(page, "tab_2");
  await placeOf(page, "useBtn", "招灵纸");
  await scrollBy(page, 9000);
  await tap(page, "useBtn", "锦鲤");
  await takeRewards(page);

  await tap(page, "syntheticBtn");
  await tap(page, "tab_2");
  await tap(page, "TogetherBtn");
  await takeRewards(page);
  await tap(page, "obtain", "无声笠残片");
  await tap(page, "goBtn", "塔灯铺");
  // The way offered for the missing pieces has to end in the shop, so the test waits for that
  // panel on the stage.
  await page.waitForFunction(() => Game.Module.GetModule("game.ui.shop.ShopPanelUI").onStage);
});

/**
 * Runs inside the page, where `Game` lives, and brings back the label's text as it is at that
 * moment.
 */
const shown = (page: Page, part: "labelMessage1" | "labelMessage6" | "labelMessage26") =>
  page.evaluate((name) => (Game.Module.GetModule("game.ui.equip.EquipPanelUI") as EquipPanelUI)[name].text, part);

test("a spirit is dressed by one tap, its weapon grows, and it takes over another's", async () => {
  const page = await openPage(`/?as=oldsmith${Date.now()}&open=game.ui.spiritsSystem.SpiritsMain&tab=12`);
  await tap(page, "one_equip");
  await untilText(page, "穿好了");

  await tap(page, "equip_0");
  await tap(page, "caidan2");
  // Remembered before the tap, since the test asks only for a change and not for a certain value;
  // polling allows the new text to come late.
  const level = await shown(page, "labelMessage6");
  await tap(page, "confirmBtn0");
  await expect.poll(() => shown(page, "labelMessage6")).not.toBe(level);
  await tap(page, "caidan3");
  const points = await shown(page, "labelMessage26");
  await tap(page, "confirmBtn2");
  await expect.poll(() => shown(page, "labelMessage26")).not.toBe(points);

  await tap(page, "caidan1");
  await tap(page, "ghBtn");
  await tap(page, "checkRight");
  await tap(page, "buyBtn", "白狼阿霁");
  await tap(page, "btnGet0");
  await untilText(page, "穿好了");
  // The slot is opened again to see by its texts what the spirit wears after the exchange.
  await tap(page, "equip_0");
  await untilText(page, "听风");
  await untilText(page, "穿在身上：白藏珠");
});
