/*
 * Plays six event games on one page, one after another, each until it has something to give. Each
 * round sets the event by command, loads the game's panel, taps through it and releases it before
 * the next event begins. Functions handed to the page run in the browser, where Game is a global,
 * so what they need from here, such as a panel's name or a message head, must be passed as an
 * argument.
 */
import type { Page } from "playwright-core";
import { test } from "vitest";
import { MsgHead } from "../src/protocol/message-head";
import type { Game as GameHub, PanelName } from "../src/runtime";
import type { MonopolyUI } from "../src/screens/dice-board/monopoly-ui";
import type { SongGuoPanel } from "../src/screens/pinecones/song-guo-panel";
import { enter } from "./browser";
import { command, takeRewards, tap } from "./play";

declare const Game: typeof GameHub;

/** An event begins, and the player looks at its game as soon as it lets him in. */
async function begin(page: Page, event: number, panel: PanelName): Promise<void> {
  await command(page, "setevent", event);
  // Runs in the browser every 500 ms until the panel is on stage. Load is tried again at each
  // poll, because one call may come before the event has reached the game.
  const enters = (name: PanelName) => {
    const game = Game.Module.GetModule(name);
    if (!game.onStage) game.Load();
    return game.onStage;
  };
  await page.waitForFunction(enters, panel, { polling: 500 });
}

const leave = (page: Page, panel: PanelName) => page.evaluate((name) => Game.Module.GetModule(name).Release(), panel);

const untilOpen = (page: Page, panel: PanelName) =>
  page.waitForFunction((name) => Game.Module.GetModule(name).onStage, panel);

/** Who taps on while a game runs has its end sooner. */
async function hurry(page: Page): Promise<void> {
  // The tap goes to a fixed point of the page, not to a named node, after a second in which the
  // game can get going.
  await page.waitForTimeout(1000);
  await page.touchscreen.tap(180, 300);
}

/** Throws until something lies on the square, and takes what is offered there. */
async function throwDice(page: Page): Promise<void> {
  await tap(page, "throwBtn");
  await hurry(page);
  // Gives a word once the throw has ended; while the throw button is disabled the result is false,
  // which keeps the wait going. An open offer is looked for first. Otherwise the last move
  // decides: two drops on it make "gift", an empty or absent list makes "nothing".
  const arrived = await page.waitForFunction((head) => {
    if (Game.Module.GetModule("game.ui.activity.MonopolyDoubleEventUI").onStage) return "offer";
    const { throwBtn } = Game.Module.GetModule("game.ui.activity.MonopolyUI") as MonopolyUI;
    const things = Game.GameData.getValue(head)?.movelist.at(-1)?.droplist?.drops ?? [];
    return throwBtn.enabled && (things.length ? "gift" : "nothing");
  }, MsgHead.DseMonopolyData);
  const found = await arrived.jsonValue();
  // A gift needs no tap here, since the caller goes on to takeRewards. An empty square leads to
  // another throw, and the test's time limit is the only bound on how many.
  if (found === "offer") await tap(page, "getBtn");
  else if (found === "nothing") await throwDice(page);
}

test("each game of the events is played to a reward", async () => {
  const page = await enter("oldgames");
  await command(page, "adddrop", 2, 0, 5000);

  await begin(page, 320001, "game.ui.activity.luckyCat.LuckyCatMain");
  await tap(page, "btnStart");
  await hurry(page);
  await takeRewards(page);
  await leave(page, "game.ui.activity.luckyCat.LuckyCatMain");

  await begin(page, 450001, "game.ui.activity.LuckyDoubleUI");
  await tap(page, "free");
  await untilOpen(page, "game.ui.activity.LuckyDoubleRewards");
  await tap(page, "determine");
  await leave(page, "game.ui.activity.LuckyDoubleUI");

  await begin(page, 460001, "game.ui.activity.MasterFishingUI");
  await tap(page, "bait2");
  await tap(page, "once_time");
  await takeRewards(page);
  await leave(page, "game.ui.activity.MasterFishingUI");

  await begin(page, 390001, "game.ui.activity.MonopolyUI");
  await tap(page, "rewardbutton");
  await tap(page, "tab_1");
  await tap(page, "getBtn", "来过镇上");
  // The reward panel is released here, not the board: the board is needed for the throw that
  // follows.
  await leave(page, "game.ui.activity.MonopolyRewardUI");
  await throwDice(page);
  await takeRewards(page);
  await leave(page, "game.ui.activity.MonopolyUI");

  await begin(page, 30001, "game.ui.songGuo.SongGuoPanel");
  await tap(page, "startBtn");
  await tap(page, "confirmBtn");
  // The end button has to be both visible and enabled before it is tapped, which is how the test
  // waits for the round to be over.
  await page.waitForFunction(() => {
    const { endBtn } = Game.Module.GetModule("game.ui.songGuo.SongGuoPanel") as SongGuoPanel;
    return endBtn.visible && endBtn.enabled;
  });
  await tap(page, "endBtn");
  await takeRewards(page);
  await leave(page, "game.ui.songGuo.SongGuoPanel");

  await begin(page, 10001, "game.ui.activity.ShiShenJiangLinUI");
  await tap(page, "summon10");
  await untilOpen(page, "game.ui.activity.ShiShenJiangLinChouJiang");
  await leave(page, "game.ui.activity.ShiShenJiangLinChouJiang");
  await tap(page, "pointsGroup");
  await tap(page, "getBtn");
  await takeRewards(page);
});
