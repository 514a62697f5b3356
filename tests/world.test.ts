import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Component } from "../src/engine";
import { MsgHead } from "../src/protocol/message-head";
import type { Game as GameHub } from "../src/runtime";
import { enter } from "./browser";
import { command, placeOf, tap, untilScreen, untilText } from "./play";

declare const Game: typeof GameHub;

const GUILD = 8001;
const LEADER = 1;

/** On the guilds' map, as somebody who leads a guild there. */
async function enterLand(name: string, hasLearnt = true): Promise<Page> {
  const page = await enter(name);
  await command(page, "setguild", GUILD, LEADER);
  if (hasLearnt) await command(page, "setland", 1);
  await page.waitForFunction((head) => Number(Game.GameData.getValue(head)?.id) > 0, MsgHead.DseGuildData);
  await tap(page, "guildBtn");
  await untilScreen(page, "world");
  return page;
}

/** Looks at a place for the hall; false where there is no room. */
async function isRoomAt(page: Page, x: number, y: number): Promise<boolean> {
  await page.touchscreen.tap(x, y);
  await tap(page, "btnMove");
  await placeOf(page, "labelPrice");
  return page.evaluate(() => {
    const move = Game.Module.GetModule("game.scene.world.component.WorldBuildingMove");
    return (move as Component & { btnConfirm: Component }).btnConfirm.enabled;
  });
}

test("the first visit: a beast to practise on, a hall that moves, and a look round", async () => {
  const page = await enterLand("settler", false);
  // the beast of the lesson has lost a little already
  await tap(page, "body", "80%");
  await tap(page, "btnKill");
  await untilText(page, "队伍回来了");

  let hasRoom = false;
  for (const [x, y] of [
    [230, 190],
    [120, 250],
    [260, 470],
    [90, 420],
  ]) {
    hasRoom = await isRoomAt(page, x, y);
    if (hasRoom) break;
    await tap(page, "btnClose", "算了");
  }
  expect(hasRoom).toBe(true);
  await tap(page, "btnConfirm", "搬家");
  await tap(page, "btnConfirm", "搬家符");
  const moved = (head: typeof MsgHead.DseGuildBigEarthUpdateGuild) =>
    Game.GameData.getValue(head)?.updateguild?.guildid === "8001";
  await page.waitForFunction(moved, MsgHead.DseGuildBigEarthUpdateGuild);

  for (let i = 0; i < 4; i++) {
    await page.mouse.move(180, 600);
    await page.mouse.down();
    await page.mouse.move(180, 200, { steps: 5 });
    await page.mouse.up();
  }
  // far from home, an arrow knows the way
  await tap(page, "groupDirection");
  await tap(page, "btnExit");
  await untilScreen(page, "main");
}, 90_000);
