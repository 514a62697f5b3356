import type { Page } from "playwright-core";
import { test } from "vitest";
import type { Game as GameHub, PanelName } from "../src/runtime";
import { enter } from "./browser";
import { command, takeRewards, tap, untilText } from "./play";

declare const Game: typeof GameHub;

const isOpen = (page: Page, panel: PanelName) =>
  page.evaluate((name) => (Game.Module.GetModule(name) as { onStage: boolean }).onStage, panel);

/** The first tap brings a sign into the middle, the second one opens its mode. */
async function choose(page: Page, sign: string, panel: PanelName): Promise<void> {
  const opens = (name: PanelName) => (Game.Module.GetModule(name) as { onStage: boolean }).onStage;
  while (!(await isOpen(page, panel))) {
    await tap(page, "content", sign);
    await page.waitForFunction(opens, panel, { timeout: 1500 }).catch(() => {});
  }
}

/** By the way back in the lower left corner. A second tap too early would close the panel below as well. */
async function leave(page: Page, panel: PanelName): Promise<void> {
  const isClosed = (name: PanelName) => !(Game.Module.GetModule(name) as { onStage: boolean }).onStage;
  while (await isOpen(page, panel)) {
    await page.touchscreen.tap(32, 690);
    await page.waitForFunction(isClosed, panel, { timeout: 5000 }).catch(() => {});
  }
}

async function lookInto(page: Page, sign: string, panel: PanelName): Promise<void> {
  await choose(page, sign, panel);
  await leave(page, panel);
}

test("the tower is won, refused and lost, a path is paid for and swept, and the hub hangs as it was left", async () => {
  const page = await enter("oldclimber");
  await tap(page, "challenge");
  await lookInto(page, "五处修行地", "game.ui.exerciseArea.ExerciseArea");
  await choose(page, "一层一盏灯", "game.ui.challengeTower.ChallengeTower");
  await tap(page, "btnChallenge");
  await tap(page, "btnSkip");
  // for the server the player stands elsewhere by now, so there is no next floor
  await command(page, "settower", 99);
  await tap(page, "nextBtn");
  await untilText(page, "还没有开启");
  await tap(page, "btnCity");
  await untilText(page, "第100层");
  await tap(page, "btnGifts");
  await tap(page, "getBtn", "首次登上第10层");
  await takeRewards(page);
  await leave(page, "game.ui.challengeTower.ChallengeTowerReward");
  await tap(page, "btnChallenge");
  await tap(page, "btnSkip");
  await tap(page, "btnCity");
  await untilText(page, "2/3");
  await leave(page, "game.ui.challengeTower.ChallengeTower");

  // the sign of the tower still hangs in the middle, the next ones below it
  await lookInto(page, "四条路", "game.ui.challengeAwaken.ChallengeAwaken");
  await choose(page, "晨光、暮雪", "game.ui.exerciseAwaken.ExerciseAwaken");
  await untilText(page, "5/5");
  await tap(page, "btnBuyTimes");
  await tap(page, "btnConfirm", "再挑战一次");
  await untilText(page, "6/5");
  await tap(page, "levelIcon", "三阶");
  await tap(page, "btnSweep");
  await untilText(page, "第1次");
  await tap(page, "btnConfirm");
  await untilText(page, "5/5");
  await leave(page, "game.ui.exerciseAwaken.ExerciseAwaken");
  await lookInto(page, "赤目虎", "game.ui.challengeDemon.ChallengeDemon");
  await lookInto(page, "打不倒也不要紧", "game.ui.sanDaYao.ThreeBossPanelUI");
});
