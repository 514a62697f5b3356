/*
 * Tests the collecting screens that are reached from the main screen, with an account of its own
 * for each test. A test opens a panel, acts in it by taps, and takes a text or a reward on the
 * screen as proof that the action went through. The last test also reads the item lists out of the
 * running game, to compare what was promised with what was given.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import type { DropItemList } from "../src/uikit";
import { enter } from "./browser";
import { placeOf, takeRewards, tap, untilText } from "./play";

declare const Game: typeof GameHub;

/**
 * The entries lie behind moreBtn, so it is tapped anew for each panel.
 */
async function open(page: Page, entry: string): Promise<void> {
  await tap(page, "moreBtn");
  await tap(page, entry);
}

test("a player draws an incanter, wears it and lights a guardian's star", async () => {
  const page = await enter("oldincanters");
  await open(page, "groupIncanter");
  await tap(page, "confirmBtn");
  await untilText(page, "本次花费");
  await takeRewards(page);
  await tap(page, "onBtn");
  await tap(page, "allUpBtn");
  await untilText(page, "Lv.1");
  await tap(page, "btnClose");

  await open(page, "groupGuardian");
  await tap(page, "addStarBtn");
  await tap(page, "confirmBtn");
  await untilText(page, "升星成功");
});

test("a player fills a page of the torn book, activates an entry of the codex and opens a team's box", async () => {
  const page = await enter("oldcollector");
  await open(page, "groupZhenling");
  await tap(page, "轻触，贴回这片残页");
  await tap(page, "claimBtn");
  await takeRewards(page);
  await tap(page, "btnClose");

  await open(page, "图鉴");
  // The counter is read before and after: one activation takes it from 4 to 5.
  await untilText(page, "4/");
  await tap(page, "rightBtn");
  await tap(page, "jihuo");
  await untilText(page, "5/");
  await tap(page, "btnClose");

  await tap(page, "阵容推荐");
  // its light: the server has told that nobody has opened it
  await placeOf(page, "halo", "借火小队");
  await tap(page, "boxImg", "借火小队");
  await takeRewards(page);
});

/** What the shown list of things holds. */
const listed = (page: Page, panel: "game.ui.reforge.ReforgeMain" | "game.ui.bagSystem.MultipleRewards") =>
  page.evaluate((name) => {
    // A breadth-first search from the panel down: the loop also visits nodes pushed on while it
    // runs, so the array serves as its own queue. The first visible node with a filled list wins,
    // and a parent comes before its children.
    const waiting = [Game.Module.GetModule(name)] as unknown as DropItemList[];
    for (const node of waiting) {
      // Plain triples can be carried out of the browser and compared by value.
      if (node.visible && node.dataList?.length) return node.dataList.map(({ type, id, count }) => [type, id, count]);
      waiting.push(...((node.children ?? []) as unknown as DropItemList[]));
    }
    return [];
  }, panel);

test("a spirit that is taken apart leaves what was told before", async () => {
  const page = await enter("oldrecycler");
  await open(page, "groupFenjie");
  await tap(page, "card_0");
  await tap(page, "checkBtn");
  await tap(page, "放进去");
  // The list is empty until the chosen spirit has been put in, so it is polled before it is read
  // for the comparison.
  await expect.poll(() => listed(page, "game.ui.reforge.ReforgeMain")).not.toEqual([]);
  const told = await listed(page, "game.ui.reforge.ReforgeMain");
  await tap(page, "confirmBtn");
  await untilText(page, "轻触继续");
  expect(await listed(page, "game.ui.bagSystem.MultipleRewards")).toEqual(told);
});
