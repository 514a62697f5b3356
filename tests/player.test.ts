/*
 * Plays through the player's own screens in a browser and checks them by the texts that appear.
 * The first test goes from the portrait on the home screen through name, face, skin and settings,
 * and closes each dialog before it needs what lies below. The second opens a neighbour's card and
 * a story straight from the module registry, without the taps that lead there. Both end by waiting
 * for a word of the home screen, which shows that no panel was left in the way.
 */
import { test } from "vitest";
import type { Node } from "../src/engine";
import type { Game as GameHub } from "../src/runtime";
import type { OtherPlayerUI } from "../src/screens/player/other-player-ui";
import type { UserChangeHead } from "../src/screens/player/user-change-head";
import type { StoryDialogueUI } from "../src/screens/story/story-dialogue-ui";
import { enter } from "./browser";
import { command, isShown, leave, tap, tapAt, untilText, write } from "./play";

declare const Game: typeof GameHub;

test("a player takes a new name and face, sets the game up and redeems a code", async () => {
  const page = await enter("oldplayer");
  await tap(page, "imageHead");

  await tap(page, "editBtn");
  // nobody else has it, not even from a run before
  const name = `阿圆${Date.now() % 10000}`;
  await write(page, "inputTxt", name);
  await tap(page, "submitBtn");
  await tap(page, "btnConfirm");
  await untilText(page, name);

  await tap(page, "userhead");
  // The row has no name to tap by, so its middle is asked for by index, 4 being the fifth. Null
  // keeps the wait going until the row is on the stage. The point is in game units, which tapAt
  // turns into page pixels.
  const place = await page.waitForFunction(() => {
    const { groupContent } = Game.Module.GetModule("game.ui.user.UserChangeHead") as UserChangeHead;
    const row = groupContent?.rows[4] as Node | undefined;
    if (!row?.stage) return null;
    return row.localToGlobal(row.width / 2, row.height / 2);
  });
  await tapAt(page, (await place.jsonValue()) as { x: number; y: number });
  await untilText(page, "说书人");
  await tap(page, "useBtn");
  await page.waitForFunction(() =>
    String(Game.Module.GetModule("game.ui.user.UserMain").userhead.userhead.source).includes("105"),
  );

  // A tap that comes during the movement is lost, so the loop taps again whenever the wanted skin
  // has not shown within 3 seconds.
  await tap(page, "skinBtn");
  // the cards take no tap while they move
  do await tap(page, "rightBtn");
  while (!(await isShown(page, "守夜玄甲", 3000)));
  await tap(page, "closeBtn");

  await tap(page, "setupBtn");
  await tap(page, "music1");
  await tap(page, "push");
  await untilText(page, "夜里不要吵我");
  await leave(page, "game.ui.user.NotificationSettings");
  await tap(page, "changeReward");
  await write(page, "inputTxt", "LANTERN");
  await tap(page, "btnGet");
  await untilText(page, "兑换成功，奖励发往邮箱");
  await leave(page, "game.ui.user.UserSetup");
  await tap(page, "closeBtn");
  await untilText(page, "游历");
});

test("a rise, a neighbour and a story each come and go", async () => {
  const page = await enter("oldplayer");
  // The jump in level brings up its own dialog, which has to be left before anything below it can
  // be tapped.
  await command(page, "setlevel", 50);
  await untilText(page, "灵怪可升到");
  await leave(page, "game.ui.user.UserLevelup");

  await page.evaluate(() => {
    const card = Game.Module.GetModule("game.ui.user.OtherPlayerUI") as OtherPlayerUI;
    card.userId = "2900000002";
    card.Load();
  });
  await tap(page, "getFriend");
  await untilText(page, "邀请已送出");
  await tap(page, "btnClose");

  await page.evaluate(() => {
    const story = Game.Module.GetModule("game.ui.storyDialogue.StoryDialogueUI") as StoryDialogueUI;
    // The content is chosen before Load, as the user id is for the card above.
    story.setContent(905);
    story.Load();
  });
  await untilText(page, "狼的故事");
  await tap(page, "option2Btn");
  await untilText(page, "嗷嗷");
  await tap(page, "skipBtn");
  await untilText(page, "游历");
});
