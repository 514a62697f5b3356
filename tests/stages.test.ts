import type { Page } from "playwright-core";
import { test } from "vitest";
import type { Node } from "../src/engine";
import { MsgHead } from "../src/protocol/message-head";
import type { Game as GameHub } from "../src/runtime";
import type { StoryStageChapter } from "../src/screens/stages/map/story-stage-chapter";
import { openPage } from "./browser";
import { logIn, tap, untilScreen, untilText } from "./play";

declare const Game: typeof GameHub;

/** Makes the player somebody who has come as far as that stage. */
async function comeTo(page: Page, stage: number): Promise<void> {
  await page.evaluate(
    ([id, last]) => {
      const uid = Game.GameData.getValue({ id } as typeof MsgHead.DseUserInfo)?.info?.uid;
      Game.SocketC.SendString(`gm,setstage,u${uid},${last}`);
    },
    [Number(MsgHead.DseUserInfo.id), stage],
  );
}

/** Enters a scene from the map, once the map takes taps. */
async function tapScene(page: Page, place: number): Promise<void> {
  const at = await page.waitForFunction((index) => {
    const map = Game.Module.GetModule("game.ui.missionStage.StoryStageChapter") as StoryStageChapter;
    if (!map.isOpen || Game.Layer.LoadIconLayout.children.length) return null;
    const scene = map.groupMap.getChildByName(`scene${index}`) as Node | null;
    if (!scene?.stage) return null;
    const { x, y } = scene.localToGlobal(70, 90);
    return [x, y].map((length) => (length * innerWidth) / 720);
  }, place);
  const [x, y] = (await at.jsonValue()) as number[];
  await page.touchscreen.tap(x, y);
}

/** One after the other, until the next one is still far. */
async function claimMilestones(page: Page): Promise<void> {
  const isFar = () =>
    untilText(page, "接着走", 2000).then(
      () => true,
      () => false,
    );
  while (!(await isFar())) {
    await tap(page, "领取");
    await untilText(page, "点击任意处继续");
    await page.touchscreen.tap(180, 16);
  }
  await tap(page, "接着走");
}

test("the road: a fight and the way back, its milestones and the boxes of stars", async () => {
  const page = await openPage();
  await logIn(page, `road${Date.now()}`);
  await untilScreen(page, "main");
  await comeTo(page, 10503);

  await tap(page, "storyBtn");
  await tapScene(page, 5);
  await untilText(page, "浇水时间");
  await tap(page, "btnFight");
  await untilScreen(page, "battle");
  await tap(page, "btnSkip");
  await tap(page, "btnCity");
  // back in the scene, with new stars
  await untilText(page, "12/18");
  await claimMilestones(page);

  await tap(page, "btnBack");
  await tap(page, "groupNormalBox");
  await untilText(page, "打铁巷口");
}, 120_000);
