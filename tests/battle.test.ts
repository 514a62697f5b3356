import type { Page } from "playwright-core";
import { test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import type { BattleScenes } from "../src/scenes";
import { openPage } from "./browser";
import { logIn, tap, untilScreen } from "./play";

declare const Game: typeof GameHub;

/** Fights run faster than life, so that a journey needn't watch them for a minute. */
function hurry(page: Page, rate: number): Promise<void> {
  return page.evaluate((wanted) => {
    (Game.Scene().getCurScene()?.constructor as typeof BattleScenes).PLAYFRAMES = wanted;
  }, rate);
}

test("a stage is fought with a fury skill timed by hand, and leads back home", async () => {
  const page = await openPage();
  page.setDefaultTimeout(60_000);
  await logIn(page, `fighter${Date.now()}`);
  await untilScreen(page, "main");
  await tap(page, "storyBtn");
  await tap(page, "ground");
  await tap(page, "btnFight");
  await untilScreen(page, "battle");
  await hurry(page, 3);
  // the bar of the first cast; a touch anywhere stops its marker
  await tap(page, "progress");
  await hurry(page, 8);
  await tap(page, "btnCity");
  await untilScreen(page, "main");
}, 180_000);
