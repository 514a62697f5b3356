/*
 * Plays the daily parts of the game in a browser page: tasks and their boxes, a research, and the
 * town with its small games. Each test enters with an account of its own, brings the server into
 * the wanted state with a command, and goes on by taps and by waiting for text. The town tests
 * share come, which sets the next event and walks to it, and placesIn, which turns parts of a
 * panel into points to tap. Where text is not enough, functions run in the page and read the
 * modules there.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Node } from "../src/engine";
import { TownEvent } from "../src/protocol/requests/patrol";
import type { Game as GameHub } from "../src/runtime";
import type { TownHamsterUI } from "../src/screens/patrol/town-hamster-ui";
import type { TownPanelUI } from "../src/screens/patrol/town-panel-ui";
import { enter } from "./browser";
import { command, powerOf, takeRewards, tap, tapAt, untilText } from "./play";

/**
 * Exists only in the page. Functions handed to evaluate and waitForFunction may use it; the test's
 * own code would meet a ReferenceError.
 */
declare const Game: typeof GameHub;

test("tasks of the day and their boxes are claimed, and begin anew the next day", async () => {
  const page = await enter("olddaily");
  await command(page, "setdeeds", 9);
  await tap(page, "委托");
  for (const task of ["灯还亮着", "门外有人", "叮叮当当"]) {
    await tap(page, "btnClaim", task);
    await takeRewards(page);
  }
  await tap(page, "box_0");
  await takeRewards(page);
  await tap(page, "allgetBtn");
  await takeRewards(page);
  await untilText(page, "100");
  await command(page, "newday");
  // Goes to the other tab and back, so that 0/3 is looked for in a tab opened after the day has
  // changed.
  await tap(page, "tab_1");
  await tap(page, "tab_0");
  await untilText(page, "0/3");
});

test("a research begins, is sped up, and strengthens the spirits", async () => {
  const page = await enter("oldstudy");
  await command(page, "adddrop", 1, 1153, 9);
  // Read after the items are given, so that they don't count as strength won by the research.
  const before = await powerOf(page);
  await tap(page, "studyGroup");
  await tap(page, "拳谱残页");
  await tap(page, "studyBtn");
  await tap(page, "useBtn");
  await untilText(page, "日晷");
  await tap(page, "useBtn", "日晷");
  await tap(page, "btnConfirm");
  await untilText(page, "4/20");
  // it may come after the answer
  await expect.poll(() => powerOf(page)).toBeGreaterThan(before);
});

/** Throws the dice, walks to what waits there, and listens to what somebody has to say. */
async function come(page: Page, event: TownEvent): Promise<void> {
  await command(page, "settown", event);
  // While the button is missing or disabled the result is falsy and the wait goes on. Without it
  // the dice could be tapped while the last event is still under way.
  await page.waitForFunction(() => {
    const board = Game.Module.GetModule("game.ui.town.TownPanelUI") as TownPanelUI;
    return board.patrolBtn?.enabled;
  });
  await tap(page, "patrolBtn");
  // who is in a hurry taps on
  await page.touchscreen.tap(180, 250);
  await tap(page, "targetContent");
  await tap(page, "ownContent");
}

test("the town has gifts, a hand to beat and steps to add", async () => {
  const page = await enter("oldtown");
  await tap(page, "moreBtn");
  await tap(page, "巡镇");
  for (const event of [TownEvent.Reward, TownEvent.Gift]) {
    await come(page, event);
    await tap(page, "btnClose0");
  }
  // Nothing is closed after these two; the next come waits for the dice button instead.
  for (const event of [TownEvent.OneStep, TownEvent.TwoSteps]) await come(page, event);
  await come(page, TownEvent.Morra);
  await tap(page, "rock");
  await tap(page, "btnClose0");
  await untilText(page, "8/60");
});

/** Where the children of a part of a panel are. */
const placesIn = (page: Page, panel: string, part: string) =>
  page.evaluate(
    ([name, id]) => {
      const group = (Game.Module.GetModule(name as "game.ui.town.TownHamsterUI") as unknown as Record<string, Node>)[
        id
      ];
      return group.children.map((child) => {
        // The middle of the child, in its own coordinates: one 80 wide and 60 high gives (40, 30),
        // which localToGlobal then turns into a point of the stage.
        const { width, height } = child as Node;
        return (child as Node).localToGlobal(width / 2, height / 2);
      });
    },
    [panel, part],
  );

test("a field is dug over, and moles are hit until the lanterns go out", async () => {
  const page = await enter("oldgames");
  await tap(page, "moreBtn");
  await tap(page, "巡镇");
  await come(page, TownEvent.Field);
  await untilText(page, "当心爆竹");
  // The places are read once, before the first tap, so the loop relies on the fields staying where
  // they are.
  for (const place of await placesIn(page, "game.ui.town.TownTurnupUI", "landGroup")) await tapAt(page, place);
  await untilText(page, "没翻的地");
  await tap(page, "btnClose0");

  await come(page, TownEvent.Moles);
  await tap(page, "startBtn");
  await page.waitForFunction(() => Game.Module.GetModule("game.ui.town.TownHamsterUI").state === "playing");
  await page.waitForTimeout(100);
  const holes = await placesIn(page, "game.ui.town.TownHamsterUI", "field");
  await tapAt(page, holes[0]);
  const out = await page.waitForFunction(() => {
    const { field } = Game.Module.GetModule("game.ui.town.TownHamsterUI") as TownHamsterUI;
    const place = field.children.findIndex((hole) => {
      const { mouse } = hole as unknown as { mouse: { y: number; source: string } };
      // The dot after mole counts: a source with mole.png fits, one with mole_hit.png would not.
      return mouse.y < 100 && /mole\./.test(mouse.source);
    });
    // The bare index 0 would be falsy and keep the wait going for the first hole, so the index is
    // wrapped in an object.
    return place < 0 ? null : { place };
  });
  await tapAt(page, holes[((await out.jsonValue()) as { place: number }).place]);
  await tap(page, "btnClose0");
});
