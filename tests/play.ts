import type { Page } from "playwright-core";
import type { Component, Label, Node, Stage } from "../src/engine";
import { MsgHead } from "../src/protocol/message-head";
import type { Game as GameHub, PanelName } from "../src/runtime";
import type { BattleScenes } from "../src/scenes";

declare const Game: typeof GameHub;

/** What a journey does with the running game: it reads what is shown, and taps parts by their names in the skins. */

/** Waits until the page says that the player sees this screen: "login", "main", "battle" … */
export async function untilScreen(page: Page, name: string): Promise<void> {
  await page.waitForFunction((wanted) => document.documentElement.dataset.screen === wanted, name);
}

/** From the login screen into the game, as the account of this name. */
export async function logIn(page: Page, name: string): Promise<void> {
  await untilScreen(page, "login");
  await write(page, "logininput", name);
  await page.keyboard.press("Enter");
}

type Told = readonly [user: typeof MsgHead.DseUserInfo, result: typeof MsgHead.DseClientGMResult, line: string];

/** Has the GM console do something to this player, once it is known who plays: `command(page, "setlevel", 5)`. */
export async function command(page: Page, name: string, ...numbers: number[]): Promise<void> {
  const tell = ([user, result, line]: Told) => {
    const uid = "Game" in globalThis && Game.GameData.getValue(user)?.info?.uid;
    if (!uid) return false;
    const done = new Promise((resolve) => Game.SocketC.Once(result, () => resolve(true)));
    Game.SocketC.SendString(line.replace("%", uid));
    return done;
  };
  const line = ["gm", name, "u%", ...numbers].join();
  await page.waitForFunction(tell, [MsgHead.DseUserInfo, MsgHead.DseClientGMResult, line] as const);
}

/** Frames in which a part must stand still before it is tapped: dialogs move while they open. */
const STILL = 12;

/**
 * Where a skin part, or a label with this text, is on the page: once a finger reaches it and it has come to rest. `words`
 * stand in the same row or panel.
 */
export async function placeOf(
  page: Page,
  part: string,
  words = "",
  timeout?: number,
): Promise<{ x: number; y: number }> {
  const isReady = ({ id, words, frames }: { id: string; words: string; frames: number }) => {
    const says = (node: Node): boolean =>
      node.visible && ((node as Label).text?.includes(words) || (node.children as Node[]).some(says));
    const layers = "Game" in globalThis ? ([...Game.Layer.children] as Node[]) : [];
    // the curtain and the spinner take the touches for what lies below them
    const covers = layers.findIndex(({ name, children }) => name === "loadIconLayout" && children.length);
    const layerOf = (node: Node) => layers.findIndex((layer) => layer.contains(node));
    const panelOf = (node: Node) => (Game.Layer.Uilayout.children as Node[]).find((panel) => panel.contains(node));
    // a list cuts off what is scrolled out of it
    const isInSight = (node: Node | null, x: number, y: number): boolean => {
      if (!node) return true;
      const at = node.globalToLocal(x, y);
      return node.clip?.contains(at.x, at.y) !== false && isInSight(node.parent as Node | null, x, y);
    };
    const waiting = layers.slice(covers + 1);
    for (const node of waiting) {
      if (!node.visible) continue;
      const found = (node as Component).getPart?.(id) ?? ((node as Label).text === id ? node : undefined);
      const isEnabled = (found as Component | undefined)?.enabled !== false;
      let takesTaps = !!found?.stage && found.visible && isEnabled && (!words || says(node));
      for (let above = found?.parent as Node | null; above; above = above.parent as Node | null) {
        takesTaps &&= above.visible && (above.touchChildren || above.touchEnabled);
      }
      if (found && takesTaps) {
        const { x, y } = found.localToGlobal(found.width / 2, found.height / 2);
        const { width, height, touches } = found.stage as Stage;
        if (x < 0 || y < 0 || x > width || y > height || !isInSight(found, x, y)) continue;
        // a panel or a celebration over it would get the tap, and may have a part of the same name
        const [touched] = touches.under(x, y);
        const panel = panelOf(touched);
        if ((panel && panel !== panelOf(found)) || layerOf(touched) > layerOf(found)) continue;
        const memory = globalThis as { lastPlace?: { at: string; frames: number } };
        const at = `${id} ${Math.round(x)} ${Math.round(y)}`;
        const count = memory.lastPlace?.at === at ? memory.lastPlace.frames + 1 : 1;
        memory.lastPlace = { at, frames: count };
        if (count < frames) return null;
        const scale = innerWidth / width;
        return { x: x * scale, y: y * scale };
      }
      waiting.push(...(node.children as Node[]));
    }
    return null;
  };
  const place = await page.waitForFunction(isReady, { id: part, words, frames: STILL }, { timeout });
  return (await place.jsonValue()) as { x: number; y: number };
}

export async function tap(page: Page, part: string, words?: string): Promise<void> {
  const { x, y } = await placeOf(page, part, words);
  await page.touchscreen.tap(x, y);
}

/** A point of the game, where it is on the page. */
export async function onPage(page: Page, { x, y }: { x: number; y: number }): Promise<{ x: number; y: number }> {
  const scale = (await page.evaluate(() => innerWidth)) / 720;
  return { x: x * scale, y: y * scale };
}

/** A tap on a point of the game that has no name. */
export async function tapAt(page: Page, point: { x: number; y: number }): Promise<void> {
  const { x, y } = await onPage(page, point);
  await page.touchscreen.tap(x, y);
}

/** Turns the wheel over the middle of the page. */
export async function scrollBy(page: Page, distance: number): Promise<void> {
  await page.mouse.move(180, 400);
  await page.mouse.wheel(0, distance);
}

/** A tap beside a dialog, which closes it. */
export const tapBeside = (page: Page) => page.touchscreen.tap(180, 16);

/** Closes a dialog with taps beside it; the curtain of a scene that is still opening takes the first ones. */
export async function leave(page: Page, dialog: PanelName): Promise<void> {
  const isOpen = (name: PanelName) => Game.Module.GetModule(name).onStage;
  await page.waitForFunction(isOpen, dialog);
  while (await page.evaluate(isOpen, dialog)) {
    await tapBeside(page);
    await page.waitForTimeout(100);
  }
}

/** Into a text field, which can be written in once it has been drawn. */
export async function write(page: Page, input: string, words: string): Promise<void> {
  do await tap(page, input);
  while ((await page.locator("input, textarea").count()) === 0);
  await page.keyboard.type(words);
}

/** Keeps the finger there until something has happened. */
export async function hold(page: Page, part: string, until: () => Promise<void>): Promise<void> {
  const { x, y } = await placeOf(page, part);
  await page.mouse.move(x, y);
  await page.mouse.down();
  await until();
  await page.mouse.up();
}

/** Waits until the player can read this. */
export async function untilText(page: Page, text: string, timeout?: number): Promise<void> {
  const isShown = (wanted: string) => {
    const waiting: Node[] = "Game" in globalThis ? [Game.Layer] : [];
    for (const node of waiting) {
      if (!node.visible) continue;
      if ("textWidth" in node && (node as Label).text.includes(wanted)) return true;
      waiting.push(...(node.children as Node[]));
    }
    return false;
  };
  await page.waitForFunction(isShown, text, { timeout });
}

/** Whether the player can read this before so many milliseconds are over. */
export const isShown = (page: Page, text: string, ms: number): Promise<boolean> =>
  untilText(page, text, ms).then(
    () => true,
    () => false,
  );

/** Looks at what has come, and goes on. */
export async function takeRewards(page: Page): Promise<void> {
  const isOpen = () => Game.Module.GetModule("game.ui.bagSystem.MultipleRewards").onStage;
  await page.waitForFunction(isOpen);
  await untilText(page, "轻触继续");
  while (await page.evaluate(isOpen)) {
    await tapBeside(page);
    await page.waitForTimeout(300);
  }
}

export const powerOf = (page: Page) =>
  page.evaluate((head) => Game.GameData.getValue(head)?.info?.power ?? 0, MsgHead.DseUserInfo);

/** The cards of a scene have come to rest, and take taps. */
export async function untilCardsRest(page: Page): Promise<void> {
  await page.waitForFunction(() => Game.Module.GetModule("game.ui.missionStage.StoryStageChooseFight").isOpen);
}

/** Begins the stage that the cards have rolled to. */
export async function fightStage(page: Page): Promise<void> {
  await untilCardsRest(page);
  await tap(page, "btnFight");
}

/** The offer that waits for players who come home from a fight would take the journey's taps. */
export const refuseOffers = (page: Page) =>
  page.evaluate(() => {
    Game.Module.GetModule("game.ui.activity.TimeGiftMain").constructor.prototype.Load = () => {};
  });

/** Fights run faster than life, so that nobody has to watch them for a minute. */
export function hurry(page: Page, rate: number): Promise<void> {
  return page.evaluate((wanted) => {
    (Game.Scene().getCurScene()?.constructor as typeof BattleScenes).PLAYFRAMES = wanted;
  }, rate);
}
