/*
 * Tests what passes between players, and the replay of a fight from a broadcast. The first test
 * runs two pages side by side, and what one player does is awaited on the other's screen. The
 * friendship has to come before the gift. The second test needs one page and follows a broadcast
 * into the battle and back.
 */
import { test } from "vitest";
import { openPage } from "./browser";
import { leave, logIn, takeRewards, tap, untilScreen, untilText, write } from "./play";

test("two players talk, make friends and write to each other", async () => {
  // The time in the names gives new accounts on each run, so no earlier friendship or mail gets in
  // the way.
  const names = [`oldanna${Date.now()}`, `oldbert${Date.now()}`];
  const [anna, bert] = await Promise.all(names.map(() => openPage()));
  await Promise.all([logIn(anna, names[0]), logIn(bert, names[1])]);
  await Promise.all([untilScreen(anna, "main"), untilScreen(bert, "main")]);

  await tap(bert, "chatTip");
  await tap(anna, "chatTip");
  await write(anna, "inputChat", "今晚数灯吗");
  await anna.keyboard.press("Enter");
  await untilText(bert, "今晚数灯吗");
  // The open chat would take the taps meant for the home screen's buttons.
  for (const page of [anna, bert]) await leave(page, "game.ui.chat.ChatMain");

  await tap(anna, "friendsBtn");
  await tap(anna, "friendsLabel_1");
  await write(anna, "searchTxt", names[1]);
  await tap(anna, "searchBtn");
  // The name picks the row, since other players found may have a button of the same name.
  await tap(anna, "applyBtn", names[1]);
  await untilText(anna, "邀请已送出");
  await tap(bert, "friendsBtn");
  await tap(bert, "friendsLabel_2");
  await untilText(bert, names[0]);
  await tap(bert, "agreeBtn");
  await untilText(bert, "你们成为好友了");
  await tap(bert, "friendsLabel_0");
  await tap(bert, "getBtn");
  await untilText(bert, "情谊送到了");
  await tap(anna, "btnClose");
  await tap(bert, "btnClose");

  await tap(anna, "邮箱");
  await tap(anna, "mailLabel");
  await tap(anna, "newMailBtn");
  await write(anna, "nameinput", names[1]);
  await write(anna, "contentinput", "糖画给你留了一只");
  await tap(anna, "寄出");
  await untilText(anna, "鸦羽带着信飞走了");
  await tap(bert, "邮箱");
  await tap(bert, "readBtn");
  await tap(bert, "领取");
  await takeRewards(bert);
  await tap(bert, "mailLabel");
  await untilText(bert, "糖画给你留了一只");
});

test("a broadcast's fight is watched and ends where it began", async () => {
  const page = await openPage();
  await logIn(page, "oldwatcher");
  await untilScreen(page, "main");
  await tap(page, "chatTip");
  await tap(page, "systemLabel");
  await tap(page, "replyBtn");
  await untilScreen(page, "battle");
  await tap(page, "btnSkip2");
  await tap(page, "btnCity");
  await untilScreen(page, "main");
  // No tap on chatTip comes first: the chat must be open again after the fight. The last tap
  // succeeds only if the broadcast's button can be reached there.
  await tap(page, "systemLabel");
  await tap(page, "replyBtn");
});
