/*
 * Plays the story stages in the browser: one test takes a new account through its first fights,
 * the milestone gifts, a star box, sweeps and a reset of the attempts, the other buys stamina and
 * explores. The helpers wait for game state read through the global Game before they tap, because
 * a tap during loading or under another panel would miss its target. The steps of a test build on
 * one another's progress, so their order matters.
 */
import type { Page } from "playwright-core";
import { test } from "vitest";
import type { Node } from "../src/engine";
import { MsgHead } from "../src/protocol/message-head";
import { DropType } from "../src/rules/drop-type";
import type { Game as GameHub } from "../src/runtime";
import type { StoryStageChapter } from "../src/screens/stages/map/story-stage-chapter";
import type { StoryStageFight } from "../src/screens/stages/rewards/story-stage-fight";
import { enter, openPage } from "./browser";
import {
  command,
  fightStage,
  leave,
  logIn,
  refuseOffers,
  takeRewards,
  tap,
  tapAt,
  tapBeside,
  untilCardsRest,
  untilScreen,
  untilText,
} from "./play";

declare const Game: typeof GameHub;

const FRIEND = 30300;

/** Somebody on the first evening, who has the tutorial behind them. */
async function enterAsNewcomer(page: Page): Promise<void> {
  await logIn(page, `new${Date.now()}`);
  await command(page, "settutorial", 0, 0, 1);
  // one spirit alone may lose
  await command(page, "adddrop", DropType.Spirit, FRIEND, 1);
  // This function runs inside the page and sees none of the test's constants, hence the message
  // head and the spirit's id come in as arguments.
  await page.evaluate(
    ([head, tid]) => {
      const request = Game.getNewMsg(head);
      Object.assign(request, { pos1: 3, tid });
      request.send();
    },
    [MsgHead.DceSwitchFormation, FRIEND] as const,
  );
  // fights may be skipped at once
  await command(page, "setvip", 3);
  await page.reload();
  // the name is still there
  await logIn(page, "");
  await untilScreen(page, "main");
  // the first gifts would take the next tap
  await page.waitForFunction(() => {
    // The wait ends in the same poll that releases the greeting; until it is on stage, false keeps
    // the poll going.
    const greeting = Game.Module.GetModule("game.ui.activity.NewplayerSevenDayUI");
    const isSeen = greeting.onStage;
    if (isSeen) greeting.Release();
    return isSeen;
  });
  await refuseOffers(page);
}

/** Enters a scene from the map, once the map takes taps. */
async function tapScene(page: Page, place: number): Promise<void> {
  const at = await page.waitForFunction((index) => {
    const map = Game.Module.GetModule("game.ui.missionStage.StoryStageChapter") as StoryStageChapter;
    // Null keeps waiting: the map has to be open, no loading icon shown and the scene on stage.
    // Then a point at 70, 90 within the scene is turned into global coordinates, wherever the map
    // has placed it.
    if (!map.isOpen || Game.Layer.LoadIconLayout.children.length) return null;
    const scene = map.groupMap.getChildByName(`scene${index}`) as Node | null;
    if (!scene?.stage) return null;
    return scene.localToGlobal(70, 90);
  }, place);
  await tapAt(page, (await at.jsonValue()) as { x: number; y: number });
}

/** One after the other, until the next one is still far. */
async function claimMilestones(page: Page): Promise<void> {
  const isReached = async () => {
    // The gift comes back as a handle, so its visibility is read afterwards in the page. A hidden
    // gift still ends the wait and yields false, which ends the claiming.
    const shown = await page.waitForFunction(() => {
      const { onStage, gift } = Game.Module.GetModule("game.ui.missionStage.StoryStageFight") as StoryStageFight;
      return onStage ? gift : null;
    });
    return shown.evaluate((gift) => gift?.visible);
  };
  while (await isReached()) {
    await tap(page, "领取");
    await takeRewards(page);
  }
  await tap(page, "知道了");
}

/** The sweeps of a newcomer bring new levels, which are celebrated. */
async function celebrate(page: Page): Promise<void> {
  // A sweep may bring no new level. The timeout is swallowed then, and the loop in leaveLevelup
  // finds nothing to close.
  await untilText(page, "轻触继续").catch(() => {});
  await leaveLevelup(page);
}

async function leaveLevelup(page: Page): Promise<void> {
  // also while it loads
  while (await page.evaluate(() => Game.Module.GetModule("game.ui.user.UserLevelup").State > 0)) {
    await tapBeside(page);
    await page.waitForTimeout(300);
  }
}

async function winAndReturn(page: Page): Promise<void> {
  await untilScreen(page, "battle");
  await tap(page, "btnSkip");
  // a new level lies over the result by the time that it takes taps
  await page.waitForFunction(() => {
    const { onStage, touchEnabled } = Game.Module.GetModule("game.ui.battle.Results");
    return onStage && touchEnabled;
  });
  await leaveLevelup(page);
  await tap(page, "btnCity");
}

/** Rolls the cards up to the last one. */
async function swipeTo(page: Page, last: number): Promise<void> {
  await page.mouse.move(180, 560);
  await page.mouse.down();
  // Eight steps make it a drag that the list can follow. There is one swipe, so it has to reach
  // the wanted stage, or the wait below runs out.
  await page.mouse.move(180, 100, { steps: 8 });
  await page.mouse.up();
  await page.waitForFunction(
    (id) => Game.Module.GetModule("game.ui.missionStage.StoryStageChooseFight").currStage?.stageid === id,
    last,
  );
}

test("a newcomer's first stages, with the way back, a star box, sweeps and new attempts", async () => {
  const page = await openPage();
  await enterAsNewcomer(page);
  await tap(page, "storyBtn");
  await tapScene(page, 1);
  await fightStage(page);
  // the story before it
  await tap(page, "跳过");
  await winAndReturn(page);
  // A won fight adds three stars here: 3/18, then 6/18, and 18/18 once the command has set stage
  // 10106.
  await untilText(page, "3/18");
  await fightStage(page);
  await winAndReturn(page);
  await untilText(page, "6/18");
  await untilCardsRest(page);

  await command(page, "setstage", 10106);
  await untilText(page, "18/18");
  await tap(page, "btnBack");
  await claimMilestones(page);
  await tap(page, "groupNormalBox");
  await tap(page, "打开");
  await takeRewards(page);
  await leave(page, "game.ui.missionStage.MissionStageRewardChapter");

  await tapScene(page, 1);
  await untilCardsRest(page);
  await swipeTo(page, 10106);
  // One round of sweeps uses five attempts, so ten become 5/10 and then 0/10; the reset below
  // brings back 10/10.
  for (const left of ["5/10", "0/10"]) {
    await tap(page, "btnSweeps");
    await untilText(page, "扫荡归来");
    await celebrate(page);
    await tap(page, "btnClose");
    await untilText(page, left);
  }
  await tap(page, "btnReset");
  await tap(page, "btnGet");
  await untilText(page, "10/10");
});

test("who is on the road buys stamina, sends somebody to explore and collects what was found", async () => {
  const page = await enter("oldroad");
  await tap(page, "storyBtn");
  await tap(page, "number3");
  await tap(page, "btnBuyPower");
  await tap(page, "btnConfirm");
  await untilText(page, "购买成功");
  await leave(page, "game.ui.powerBuy.PowerBuyUi");

  await tap(page, "btnExplore");
  await untilText(page, "已探索");
  await tap(page, "spirit0");
  await tap(page, "useBtn");
  await untilText(page, "探索的队伍换好了");
  await tap(page, "btnGet");
  await takeRewards(page);
});
