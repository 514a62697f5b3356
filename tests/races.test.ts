/*
 * Switches on eight ranking races and a power event through the GM console, then claims one gift
 * in each panel. The tally is set once, after the races are open, and has to earn a place in all
 * of them.
 */
import { test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import type { SprintRankingMain } from "../src/screens/races/sprint-ranking-main";
import { enter } from "./browser";
import { command, takeRewards, tap } from "./play";

declare const Game: typeof GameHub;

/**
 * Event ids for the console. The panels are opened by position instead: indexes 0 to 7 become
 * panel types 1 to 8.
 */
const RACES = [261001, 271001, 281001, 291001, 301001, 311001, 411001, 491001];

test("in each of the eight races the player has a place and claims a gift, and one for power", async () => {
  const page = await enter("oldracer");
  for (const race of RACES) await command(page, "setevent", race, 3);
  await command(page, "settally", 5000);
  for (const place of RACES.keys()) {
    // Runs in the page on each poll: it opens the panel if it is closed, and afterwards waits for
    // a rank such as 第3名. Polling at 300 ms instead of every frame gives Load time to work before
    // it is called again.
    const hasPlace = (kind: number) => {
      const panel = Game.Module.GetModule("game.ui.activity.SprintRankingMain") as SprintRankingMain;
      if (panel.onStage) return /^第\d+名$/.test(panel.rankTxt.text);
      panel.SetValues({ panelType: [kind] });
      panel.Load();
      return false;
    };
    await page.waitForFunction(hasPlace, place + 1, { polling: 300 });
    await tap(page, "tab_2");
    await tap(page, "btnClaim");
    await takeRewards(page);
    await tap(page, "btnClose");
  }
  await command(page, "setevent", 251001, 3);
  await page.evaluate(() => Game.Module.GetModule("game.ui.activity.PowerGanUI").Load());
  await tap(page, "power_reward");
  await tap(page, "btnClaim");
  await takeRewards(page);
});
