/*
 * Takes the gifts of the first days and of the welfare centre in the browser, and checks that red
 * dots vanish once the gifts are taken. Commands move the day, the hour or the level so that
 * something can be claimed. The helpers search the live tree of game objects through the global
 * Game and poll until it shows the wanted state.
 */
import type { Page } from "playwright-core";
import { test } from "vitest";
import type { Node } from "../src/engine";
import type { Game as GameHub } from "../src/runtime";
import type { Reward } from "../src/screens/reward-row";
import type { ChengZhangMoneyUI } from "../src/screens/welfare/cheng-zhang-money-ui";
import type { Button } from "../src/uikit";
import { enter, openPage } from "./browser";
import { command, logIn, placeOf, scrollBy, takeRewards, tap, tapAt, untilScreen, untilText } from "./play";

declare const Game: typeof GameHub;

/** The lanterns of the welfare centre, by their places. */
enum Lantern {
  Meals = 0,
  SignIn = 2,
  Investment = 3,
  Recharge = 4,
  Fund = 5,
  Missed = 7,
}

async function touch(page: Page, lantern: Lantern): Promise<void> {
  const place = await page.evaluate((place) => {
    const { activityType, lanterns } = Game.Module.GetModule("game.ui.fuLiCenter.FuLiCenterPanel");
    // Places above 5 need the list at its end: Missed (7) scrolls there, while Fund (5) is reached
    // from the top. This has to come before localToGlobal, whose result depends on the scroll
    // position.
    lanterns.scrollH = place > 5 ? lanterns.maxScrollH : 0;
    const row = activityType.rows[place];
    return row.localToGlobal(50, 60);
  }, lantern);
  await tapAt(page, place);
}

/** Waits until nothing waits behind a lantern any more. */
const untilDark = (page: Page, lantern: Lantern) =>
  page.waitForFunction((place) => {
    const { activityType } = Game.Module.GetModule("game.ui.fuLiCenter.FuLiCenterPanel");
    const row = activityType?.rows[place] as Partial<Record<"FuliDot", { visible: boolean }>> | undefined;
    // A strict comparison: while the panel, the row or its dot is still missing, the value is
    // undefined and the wait goes on.
    return row?.FuliDot?.visible === false;
  }, lantern);

/** What can be claimed of the fund: as many have joined it as the day brings. */
async function giftsOfFund(page: Page): Promise<string[]> {
  const tasks = await page.waitForFunction(() => {
    const [shown] = Game.Module.GetModule("game.ui.fuLiCenter.FuLiCenterPanel").groupContent.children;
    const rows = (shown as unknown as Partial<ChengZhangMoneyUI>).reward_1?.items.items as Reward[] | undefined;
    // No rows yet gives undefined and keeps waiting, whereas rows with nothing to claim give an
    // empty list, which is truthy and ends the wait.
    return rows?.flatMap(({ state, task }) => (state === "claim" ? [task] : []));
  });
  return (await tasks.jsonValue()) as string[];
}

/** Waits until the icon of this name at home has a red dot, or has lost it. */
const untilLit = (page: Page, icon: string, isLit: boolean) =>
  page.waitForFunction(
    ({ icon, isLit }) => {
      // The list grows during the loop, so the tree is searched level by level, but not below a
      // node with the wanted label. A visible child with string data counts as the dot.
      const waiting: Node[] = [Game.Layer];
      for (const node of waiting) {
        const children = node.children as Node[];
        if ((node as Button).label !== icon) waiting.push(...children);
        else if (children.some(({ data, visible }) => typeof data === "string" && visible)) return isLit;
      }
      // Reached when no lit icon was found. Waiting for true gets false and polls on, waiting for
      // false gets true and ends; an icon that isn't there at all counts as dark too.
      return !isLit;
    },
    { icon, isLit },
  );

test("a newcomer takes a gift for each of the first seven days", async () => {
  const page = await openPage();
  await logIn(page, `new${Date.now()}`);
  await command(page, "settutorial", 0, 0, 1);
  // Six new days, from 2 to 7, make seven gifts ready together.
  for (let day = 2; day <= 7; day++) await command(page, "newday");
  await page.reload();
  // the name is still there, and the gifts open by themselves
  await logIn(page, "");
  await untilScreen(page, "main");
  await untilLit(page, "见面礼", true);
  for (let day = 1; day <= 7; day++) {
    await tap(page, `收下第${day}份礼`);
    // a companion introduces itself first, over what has come
    if (day === 2) await tap(page, "btnClose", "九曲归海");
    await takeRewards(page);
  }
  await untilText(page, "七份礼都收好啦");
  await untilLit(page, "见面礼", false);
});

test("the welfare centre's icon is lit until all that waits there is taken", async () => {
  const page = await enter("oldguest");
  await command(page, "setlevel", 4);
  await command(page, "sethour", 13);
  await untilLit(page, "福利", true);
  await tap(page, "福利");
  await tap(page, "btnEat");
  await untilDark(page, Lantern.Meals);
  await touch(page, Lantern.SignIn);
  await tap(page, "今晚");
  await takeRewards(page);
  await untilDark(page, Lantern.SignIn);
  await touch(page, Lantern.Fund);
  // The tasks are listed once before the first claim, so rows that change their state meanwhile
  // don't disturb the loop.
  for (const task of await giftsOfFund(page)) {
    await tap(page, "btnClaim", task);
    await takeRewards(page);
  }
  await tap(page, "btnClose");
  await untilLit(page, "福利", false);
});

test("after a refusal a guest invests all the same, and takes back what was missed", async () => {
  const page = await enter("oldguest");
  await tap(page, "福利");
  await untilDark(page, Lantern.Recharge);
  await touch(page, Lantern.Investment);
  await tap(page, "btnClaim", "等级达到40级");
  // The first claim is refused with this text; the same button works once the investment is
  // bought.
  await untilText(page, "养灵之后就能领");
  await tap(page, "buyBtn");
  await tap(page, "btnConfirm");
  await untilText(page, "灵怪都记着你的好");
  await tap(page, "btnClaim", "等级达到40级");
  await takeRewards(page);
  await touch(page, Lantern.Missed);
  await tap(page, "btnAll", "全部找回");
  await takeRewards(page);
});

test("each of the seven days has its tasks, also when they are claimed on the last one", async () => {
  const page = await enter("oldweek");
  for (let day = 2; day <= 7; day++) await command(page, "newday");
  await untilLit(page, "七日点灯", true);
  await tap(page, "七日点灯");
  await tap(page, "btnClaim", "第七天");
  await takeRewards(page);
  await tap(page, "第1天");
  await tap(page, "btnClaim", "第一天");
  await takeRewards(page);
  await untilText(page, "已领取");
  // the way to a task leads out of the event
  await tap(page, "七天大事");
  // below what can be claimed
  await placeOf(page, "btnClaim", "通过6关游历");
  await scrollBy(page, 400);
  await tap(page, "btnClaim", "招灵3次");
  await untilText(page, "招一位");
  await tap(page, "btnClose");
  await tap(page, "七日点灯");
});
