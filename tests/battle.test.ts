/*
 * Fights three battles in a browser, each with a new player: a plain stage, a boss stage and a
 * duel. Each goes from the home screen to the battle, passes the fight with `hurry`, and taps its
 * way back to the home screen. Waiting for a screen or a text between taps keeps the steps in
 * order.
 */
import type { Page } from "playwright-core";
import { test } from "vitest";
import { enter } from "./browser";
import {
  command,
  fightStage,
  hurry,
  isShown,
  leave,
  logIn,
  refuseOffers,
  tap,
  tapBeside,
  untilScreen,
  untilText,
} from "./play";

/** A marker runs along the bar of the first cast, until a touch anywhere stops it. */
async function timeCast(page: Page): Promise<void> {
  const words = "点一下屏幕";
  await untilText(page, words);
  // Taps at least once, and again as long as the words still show up within half a second, so a
  // touch that came to nothing is repeated.
  do await tapBeside(page);
  while (await isShown(page, words, 500));
}

test("a stage is fought with a fury skill timed by hand, and leads back home", async () => {
  const page = await enter("oldfighter");
  await tap(page, "storyBtn");
  await tap(page, "ground");
  await fightStage(page);
  await untilScreen(page, "battle");
  await hurry(page, 4);
  // The cast waits for a touch, so it has to be timed before the rest of the fight can be hurried
  // through.
  await timeCast(page);
  await hurry(page, 20);
  await tap(page, "btnCity");
  await untilScreen(page, "main");
});

test("a boss speaks, falls, and leads to the next part of the story", async () => {
  const page = await enter("oldhunter");
  // Puts the player at the boss's stage, which a new player hasn't reached; the reload and login
  // below start the game again from there.
  await command(page, "setstage", 10605);
  // else the gift for coming so far may lie over the map
  await page.reload();
  await logIn(page, "");
  await untilScreen(page, "main");
  await refuseOffers(page);
  await tap(page, "storyBtn");
  await tap(page, "ground", "长街尽头");
  await fightStage(page);
  await untilScreen(page, "battle");
  await untilText(page, "把灯");
  await hurry(page, 6);
  await tap(page, "btnHandy");
  await hurry(page, 20);
  await untilText(page, "全是灯");
  await tap(page, "skipBtn");
  await tap(page, "btnCity");
  await untilScreen(page, "main");
});

test("a neighbour is met for a duel, whose statistics and replay are there afterwards", async () => {
  const page = await enter("oldguest");
  await tap(page, "friendsBtn");
  await tap(page, "friendsLabel_1");
  await tap(page, "searchTxt");
  await page.keyboard.type("失眠的阿九");
  await tap(page, "searchBtn");
  await tap(page, "userhead", "失眠的阿九");
  await tap(page, "doFight");
  await untilScreen(page, "battle");
  await hurry(page, 20);
  await tap(page, "countBtn");
  await tap(page, "cureBtn");
  await leave(page, "game.ui.battle.ResultsCount");
  // The statistics are left first, then the replay is started from the results and skipped, which
  // leads to the button home again.
  await tap(page, "repeatBtn");
  await tap(page, "btnSkip2");
  await tap(page, "btnCity");
  await untilScreen(page, "main");
  await untilText(page, "看阵容");
});
