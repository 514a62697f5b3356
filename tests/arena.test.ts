import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { MsgHead } from "../src/protocol/message-head";
import type { Game as GameHub, PanelName } from "../src/runtime";
import type { PractisePanelUI } from "../src/screens/arena/practise-panel-ui";
import type { RankPanel } from "../src/screens/rankings/rank-panel";
import { enter } from "./browser";
import { command, isShown, leave, placeOf, takeRewards, tap, tapAt, untilScreen, untilText } from "./play";

declare const Game: typeof GameHub;

const CHAMPIONSHIP = "game.ui.champtionships.ChamptionshipsJinBiaoMainUI";

/** Opens a panel, and waits until it is there. */
async function open(page: Page, panel: PanelName): Promise<void> {
  await page.evaluate((name) => void Game.Module.GetModule(name).Load(), panel);
  await page.waitForFunction((name) => Game.Module.GetModule(name).onStage, panel);
}

/** Reads what there is to read, one kind of news after the other. */
async function readNews(page: Page): Promise<void> {
  const kinds = await page.waitForFunction((head) => {
    const { lastgroupinfo, gradeuplist, defendinfo } = Game.GameData.getValue(head)?.champtionships ?? {};
    return (
      lastgroupinfo && [lastgroupinfo.playerlist, gradeuplist, defendinfo?.defendrecords].filter((list) => list?.length)
    );
  }, MsgHead.DseChamptionShipsOpt);
  for (const _ of (await kinds.jsonValue()) ?? []) await tap(page, "receive");
}

/** The whole fight at once, and back to where it began. */
async function skipFight(page: Page): Promise<void> {
  await untilScreen(page, "battle");
  await tap(page, "btnSkip2");
  await tap(page, "btnCity");
  await untilScreen(page, "main");
}

/** The player's rank, once it is there. */
async function rankOf(page: Page): Promise<number> {
  const rank = await page.waitForFunction(() => {
    const { ownRank } = Game.Module.GetModule("game.ui.practise.PractisePanelUI") as PractisePanelUI;
    return Number(ownRank?.text);
  });
  return rank.jsonValue();
}

/** Challenges the weakest of those who stand higher. */
async function climb(page: Page): Promise<void> {
  const name = await page.evaluate((head) => {
    const { ranklist = [], selfrank = 0 } = Game.GameData.getValue(head)?.targetlist ?? {};
    const higher = ranklist.filter(({ rank }) => rank < selfrank);
    return higher.sort((a, b) => a.param - b.param)[0].name;
  }, MsgHead.DseArenaOpt);
  await tap(page, "fight", name);
  await skipFight(page);
}

/** Wins for the so many-th time in a row. Nobody wins each fight: then the run is given back. */
async function winDuel(page: Page, run: number): Promise<void> {
  for (let isWon = false; !isWon; ) {
    await tap(page, "challenge");
    await placeOf(page, "btnCity");
    isWon = await isShown(page, `连胜 ${run}`, 1000);
    if (!isWon) await command(page, "setseason", 1, run - 1);
    await tap(page, "btnCity");
  }
}

/** Where the tab of a board is, now that it takes taps. */
async function tabOf(page: Page, place: number): Promise<{ x: number; y: number }> {
  const at = await page.waitForFunction((index) => {
    const { slidingGroup } = Game.Module.GetModule("game.ui.rank.RankPanel") as RankPanel;
    const tab = slidingGroup?.rows[index];
    if (!tab?.onStage || Game.Layer.LoadIconLayout.children.length) return null;
    return tab.localToGlobal(60, 36);
  }, place);
  return (await at.jsonValue()) as { x: number; y: number };
}

/** Looks at a board, until it says this. */
async function chooseBoard(page: Page, place: number, says: string): Promise<void> {
  // a board that is still coming takes no taps, and moves
  do await tapAt(page, await tabOf(page, place));
  while (!(await isShown(page, says, 4000)));
}

test("a player climbs in the arena, buys a ticket and looks through the boards", async () => {
  const page = await enter("oldfighter");
  await open(page, "game.ui.practise.PractisePanelUI");
  const before = await rankOf(page);
  // some of the others are as strong, so a fight may be lost
  for (let tries = 0; tries < 5 && (await rankOf(page)) >= before; tries++) {
    await command(page, "settickets", 1);
    await climb(page);
  }
  expect(await rankOf(page)).toBeLessThan(before);
  await tap(page, "fight");
  await tap(page, "confirmBtn");
  await untilText(page, "买好了");

  await tap(page, "btnRank");
  for (const [place, says] of ["我的名次", "千灯塔", "战力", "等级", "换头像框"].entries())
    await chooseBoard(page, place, says);
  await tap(page, "btnClose");
  await tap(page, "btnClose");
});

test("a run of wins leads on in the championship, with reports, news and a step to claim", async () => {
  const page = await enter("oldrunner");
  // the contest has its hours
  await command(page, "sethour", 12);
  await command(page, "setseason", 1, 4);
  await open(page, CHAMPIONSHIP);
  await winDuel(page, 5);
  await tap(page, "battlefield_report");
  await tap(page, "camera");
  await skipFight(page);
  // the reports are open again
  await leave(page, "game.ui.champtionships.ChamptionBattleBaoUI");
  await winDuel(page, 6);
  await untilText(page, "晋级到");
  await leave(page, "game.ui.champtionships.ChamptionGongXiZhiShengUI");
  await tap(page, "btnClose");

  await command(page, "newday");
  await open(page, CHAMPIONSHIP);
  await readNews(page);
  await tap(page, "interim_award");
  await tap(page, "getBtn");
  await takeRewards(page);
});
