import type { Page } from "playwright-core";
import { test } from "vitest";
import type { Component, Label, Node } from "../src/engine";
import type { Game as GameHub } from "../src/runtime";
import { openPage } from "./browser";
import { logIn, tap, untilScreen, untilText } from "./play";

declare const Game: typeof GameHub;

/** Taps a part of the row in which the player reads this. */
async function tapInRow(page: Page, words: string, part: string): Promise<void> {
  const place = await page.waitForFunction(
    ([wanted, id]) => {
      const waiting: Node[] = [...Game.Layer.children] as Node[];
      for (const node of waiting) {
        if (!node.visible) continue;
        const found = (node as Component).getPart?.(id);
        const texts: Node[] = found ? [node] : [];
        for (const inner of texts) {
          if ("textWidth" in inner && (inner as Label).text.includes(wanted)) {
            const { x, y } = found?.localToGlobal(found.width / 2, found.height / 2) ?? { x: 0, y: 0 };
            return [x, y].map((length) => (length * innerWidth) / 720);
          }
          texts.push(...(inner.children as Node[]));
        }
        waiting.push(...(node.children as Node[]));
      }
      return null;
    },
    [words, part],
  );
  const [x, y] = (await place.jsonValue()) as number[];
  await page.touchscreen.tap(x, y);
}

async function closeRewards(page: Page): Promise<void> {
  await untilText(page, "点击任意处继续");
  await page.touchscreen.tap(180, 16);
  await page.waitForFunction(() => !Game.Module.GetModule("game.ui.bagSystem.MultipleRewards").onStage);
}

test("things are used by the dozen, and pieces make a whole", async () => {
  const page = await openPage();
  await logIn(page, `bag${Date.now()}`);
  await untilScreen(page, "main");
  await page.waitForFunction(() => !Game.Layer.LoadIconLayout.children.length);

  await tap(page, "bagBtn");
  await tapInRow(page, "热汤包", "useBtn");
  await tap(page, "plusBtn");
  await tap(page, "confirmBtn");
  await closeRewards(page);

  await tap(page, "syntheticBtn");
  await tap(page, "tab_2");
  await tap(page, "TogetherBtn");
  await closeRewards(page);
});
