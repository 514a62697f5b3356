import type { Page } from "playwright-core";
import { test } from "vitest";
import { MsgHead } from "../src/protocol/message-head";
import type { Game as GameHub, PanelName } from "../src/runtime";
import type { MonopolyUI } from "../src/screens/dice-board/monopoly-ui";
import { enter } from "./browser";
import { command, takeRewards, tap } from "./play";

declare const Game: typeof GameHub;

const REWARDS = "game.ui.bagSystem.MultipleRewards";

/** An event begins, and the player looks at its game. */
async function begin(page: Page, event: number, panel: PanelName): Promise<void> {
  await command(page, "setevent", event);
  const isRunning = ({ head, id }: { head: typeof MsgHead.DseFuncSwitch; id: number }) =>
    Game.GameData.getValue(head)?.funcswitch.some((one) => one.id === id);
  await page.waitForFunction(isRunning, { head: MsgHead.DseFuncSwitch, id: event });
  await page.evaluate((name) => Game.Module.GetModule(name).Load(), panel);
}

const leave = (page: Page, panel: PanelName) => page.evaluate((name) => Game.Module.GetModule(name).Release(), panel);

/** Plays on, as one who can't wait, until a panel shows what came. */
async function hurryTo(page: Page, panel: PanelName, act?: () => Promise<void>): Promise<void> {
  while (!(await page.evaluate((name) => Game.Module.GetModule(name).onStage, panel))) {
    await (act?.() ?? page.touchscreen.tap(180, 130));
    await page.waitForTimeout(200);
  }
}

/** Throws until something lies on the square, and takes what is offered. */
async function throwDice(page: Page): Promise<void> {
  const next = await page.evaluate(() => {
    if (Game.Module.GetModule("game.ui.activity.MonopolyDoubleEventUI").onStage) return "getBtn";
    const { throwBtn } = Game.Module.GetModule("game.ui.activity.MonopolyUI") as MonopolyUI;
    return throwBtn.enabled ? "throwBtn" : "";
  });
  if (next) await tap(page, next);
  else await page.touchscreen.tap(180, 130);
}

test("each game of the events is played to a reward", async () => {
  const page = await enter("games");
  await command(page, "adddrop", 2, 0, 5000);

  await begin(page, 320001, "game.ui.activity.luckyCat.LuckyCatMain");
  await tap(page, "btnStart");
  await hurryTo(page, REWARDS);
  await takeRewards(page);
  await leave(page, "game.ui.activity.luckyCat.LuckyCatMain");

  await begin(page, 450001, "game.ui.activity.LuckyDoubleUI");
  await tap(page, "free");
  await hurryTo(page, "game.ui.activity.LuckyDoubleRewards");
  await tap(page, "determine");
  await leave(page, "game.ui.activity.LuckyDoubleUI");

  await begin(page, 460001, "game.ui.activity.MasterFishingUI");
  await tap(page, "bait2");
  await tap(page, "once_time");
  await hurryTo(page, REWARDS);
  await takeRewards(page);
  await leave(page, "game.ui.activity.MasterFishingUI");

  await begin(page, 390001, "game.ui.activity.MonopolyUI");
  await tap(page, "rewardbutton");
  await tap(page, "tab_1");
  await tap(page, "getBtn", "来过镇上");
  await leave(page, "game.ui.activity.MonopolyRewardUI");
  await hurryTo(page, REWARDS, () => throwDice(page));
  await takeRewards(page);
  await leave(page, "game.ui.activity.MonopolyUI");

  await begin(page, 30001, "game.ui.songGuo.SongGuoPanel");
  await tap(page, "startBtn");
  await tap(page, "confirmBtn");
  await tap(page, "endBtn");
  await hurryTo(page, REWARDS);
  await takeRewards(page);
  await leave(page, "game.ui.songGuo.SongGuoPanel");

  await begin(page, 10001, "game.ui.activity.ShiShenJiangLinUI");
  await tap(page, "summon10");
  await hurryTo(page, "game.ui.activity.ShiShenJiangLinChouJiang");
  await leave(page, "game.ui.activity.ShiShenJiangLinChouJiang");
  await tap(page, "pointsGroup");
  await tap(page, "getBtn");
  await takeRewards(page);
}, 120_000);
