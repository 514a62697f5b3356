import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Component } from "../src/engine";
import { MsgHead } from "../src/protocol/message-head";
import type { Game as GameHub } from "../src/runtime";
import { enter } from "./browser";
import { command, hurry, placeOf, takeRewards, tap, tapBeside, untilScreen, untilText } from "./play";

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

/** Writes into a field what it shall hold. */
async function fill(page: Page, field: string, value: number): Promise<void> {
  await tap(page, field);
  await page.keyboard.press("Control+A");
  await page.keyboard.type(String(value));
  await page.keyboard.press("Enter");
}

/** Looks at a place for the hall; false where there is no room. */
async function isRoomAt(page: Page, x: number, y: number): Promise<boolean> {
  await page.touchscreen.tap(x, y);
  // a beast or a neighbour who runs past takes the tap, and tells of itself
  if (!(await placeOf(page, "btnMove", "", 3000).catch(() => null))) {
    await tapBeside(page);
    return false;
  }
  await tap(page, "btnMove");
  await placeOf(page, "labelPrice");
  const hasRoom = await page.evaluate(() => {
    const move = Game.Module.GetModule("game.scene.world.component.WorldBuildingMove");
    return (move as Component & { btnConfirm: Component }).btnConfirm.enabled;
  });
  if (!hasRoom) await tap(page, "btnClose", "算了");
  return hasRoom;
}

test("the first visit: a beast to practise on, a hall that moves, and a look round", async () => {
  const page = await enterLand("oldsettler", false);
  // the beast of the lesson has lost a little already, as others may have; it stands in the middle of the screen
  await placeOf(page, "body", "80%");
  // while something still loads, the spinner takes the taps
  do await page.touchscreen.tap(180, 340);
  while (!(await placeOf(page, "btnKill", "", 5000).catch(() => null)));
  await tap(page, "btnKill");
  await untilText(page, "队伍回来了");

  // the land is full of life: one place after the other, all over the screen
  let places = 0;
  while (!(await isRoomAt(page, 60 + ((places * 90) % 210), 120 + ((places * 130) % 490))))
    expect(++places).toBeLessThan(30);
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
});

test("a hunter finds a beast, loses the line on the way, hurries there, hurts it, sees the hunt again and exchanges trophies", async () => {
  const page = await enterLand("oldhunter");
  await command(page, "adddrop", 1, 1161, 10);
  const [x, y] = await page.evaluate((head) => {
    const { bosslist = [], guildlist = [] } = Game.GameData.getValue(head) ?? {};
    const placeOf = (city = 1) => [(city - 1) % 40, Math.floor((city - 1) / 40)];
    const home = placeOf(guildlist.find(({ guildid }) => guildid === "8001")?.cityno);
    // one of the first level that others don't fell meanwhile, a minute's march away
    const fresh = bosslist.filter(({ tblid, nowhp, maxhp }) => tblid === 1 && Number(nowhp) > 0.6 * Number(maxhp));
    const places = fresh.map(({ cityno }) => placeOf(cityno));
    const way = ([x, y]: number[]) => Math.abs(Math.hypot(x - home[0], y - home[1]) - 20);
    return places.sort((a, b) => way(a) - way(b))[0];
  }, MsgHead.DseGuildBigEarthData);
  await tap(page, "btnMap");
  await tap(page, "btnSearch");
  await fill(page, "inputTxtX", x);
  await fill(page, "inputTxtY", y);
  await tap(page, "btnGoto");
  // it stands in the middle of the screen then, below its mark
  await placeOf(page, "colorBlock");
  await page.touchscreen.tap(180, 340);
  await tap(page, "btnKill");
  // shortly before midnight, when other beasts come, hunters are asked once more
  if (await page.evaluate(() => Game.Module.GetModule("game.scene.world.WorldBossInfoUI").onStage))
    await tap(page, "btnConfirm");

  // the line breaks: home, and on the map the march has gone on meanwhile
  await placeOf(page, "btnSpeedup");
  await page.evaluate(() => Game.SocketC.Close());
  await untilScreen(page, "main");
  await tap(page, "guildBtn");
  await untilScreen(page, "world");
  await untilText(page, "出征");
  await tap(page, "btnSpeedup");
  await tap(page, "buyBtn", "追风鞍");
  await tap(page, "btnConfirm");
  await untilText(page, "返程");

  await tap(page, "btnRecord");
  await untilText(page, "1级吞灯兽");
  await tap(page, "useBtn");
  await untilScreen(page, "battle");
  await hurry(page, 20);
  await untilScreen(page, "world");

  await tap(page, "btnExchange");
  await untilText(page, "剩余信物：");
  await tap(page, "btnExchange", "剩余信物：");
  await takeRewards(page);
  expect(await page.evaluate(() => Game.Module.GetModule("game.scene.world.WorldMainUI").onStage)).toBe(true);
});
