/*
 * Plays the incanter town on a simulated stage: taps go in, `game.receive` feeds the server's
 * answers, and the tests read back the requests, messages and visible texts. Each test gets a
 * fresh game, and its modules are closed afterwards. `game.sent()` hands out only the requests
 * since its last call, so a bare call drops what came before. Owned incanters get their ids by
 * position, counted from "1", which is why requests name "2" or "3".
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import type { TestGame } from "#runtime/testing/index";
import { MultipleRewards, type TabPage } from "#uikit";
import { openPanel, told } from "../testing";
import { IncanterCutReview } from "./incanter-cut-review";
import { IncanterFast } from "./incanter-fast";
import { IncanterGetPart } from "./incanter-get-part";
import { IncanterPreview } from "./incanter-preview";
import { IncanterTownCut } from "./incanter-town-cut";
import { IncanterTownMain } from "./incanter-town-main";
import { createIncanterGame, ownIncanters } from "./testing";

let game: TestGame;

beforeEach(() => {
  game = createIncanterGame();
});
afterEach(() => Game.Module.closeModule(false));

/**
 * Opens the town on one tab and takes the first child of `partGroup`. The class is checked at run
 * time, so a wrong tab number fails here with a clear message and not later on a missing button.
 */
function openTown<P extends TabPage>(tab: number, Page: new () => P): P {
  const page = openPanel(game, IncanterTownMain, { panelType: [tab] }).partGroup.children[0];
  if (!(page instanceof Page)) throw new Error(`The town shows another page than ${Page.name}`);
  return page;
}

test("a draw leads to another storey and shows what came, also to those who have left", async () => {
  const page = openTown(0, IncanterGetPart);
  expect(game.sent()).toEqual([["DceIncanterDraw", { action: 1 }]]);
  game.receive(MsgHead.DseIncanterDraw, { res: 0, action: 1, layer: 0 });
  // Two taps make one request, because the second falls into the time when the answer is still
  // awaited.
  game.stage.tap(page.confirmBtn);
  game.stage.tap(page.confirmBtn);
  expect(game.sent()).toEqual([["DceIncanterDraw", { action: 3, param: 0 }]]);
  // A refusal (`res` 4) is told to the player, leaves the price at 72 and reveals nothing. The
  // page must accept the next tap after it.
  game.receive(MsgHead.DseIncanterDraw, { res: 4, action: 3, layer: 0 });
  expect([told(), page.costNumber.text, page.reveal.alpha]).toEqual([["not now"], "72", 0]);

  game.stage.tap(page.confirmBtn);
  const awardlist = {
    drops: [
      { type: 17, index: 101, amount: 1 },
      { type: 17, index: 201, amount: 1 },
    ],
  };
  // The draw leads from layer 0 to layer 2. The new price, 400, is checked only after the stage
  // has moved on by 2000, while the `cost` of 72 from the answer shows up in the rewards panel.
  game.receive(MsgHead.DseIncanterDraw, { res: 0, action: 3, layer: 2, awardlist, cost: 72 });
  expect(page.rarityTxt.text).toBe("珍品");
  game.stage.step(2000);
  expect(page.costNumber.text).toBe("400");
  // The town is released before the rewards appear, so their display must not depend on the page
  // that asked for the draw.
  Game.Module.Get(IncanterTownMain).Release();
  await game.stage.wait(700);
  const rewards = Game.Module.Get(MultipleRewards);
  expect([rewards.moneyNum.text, rewards.downGroup.visible]).toEqual(["72", true]);
});

test("ten draws for cash need ten times the price", async () => {
  const page = openTown(0, IncanterGetPart);
  game.stage.tap(page.insideBtn);
  game.sent();
  // Both sides of the limit: 599 sends nothing, 600 sends one request, which is ten times a price
  // of 60.
  for (const [cash, requests] of [
    [599, 0],
    [600, 1],
  ]) {
    game.receive(MsgHead.DseUserInfo, { info: { level: 45 }, currency: { cash } });
    game.stage.tap(page.findOutBtn10);
    await game.stage.wait();
    expect(game.sent().length).toBe(requests);
    // Closes the question of this round, so that it can't stand in the way of the next one.
    Game.Module.GetModule("game.ui.alert.ConfirmUI").Release();
  }
});

test("ten are drawn once until they are seen, however often one taps", async () => {
  const page = openTown(0, IncanterGetPart);
  game.stage.tap(page.insideBtn);
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 }, currency: { cash: 6000 } });
  game.sent();
  const draw = async () => {
    game.stage.tap(page.findOutBtn10);
    game.stage.tap(page.findOutBtn10);
    await game.stage.wait();
    return game.sent().length;
  };
  // The first call taps twice and sends once. The second call sends nothing, as no answer has come
  // yet.
  expect([await draw(), await draw()]).toEqual([1, 0]);
  const awardlist = { drops: [{ type: 17, index: 101, amount: 1 }] };
  game.receive(MsgHead.DseIncanterDraw, { action: 2, layer: 0, awardlist });
  // The answer alone doesn't free the button. The rewards must have been shown and closed first,
  // and then the next pair of taps sends one request again.
  expect(await draw()).toBe(0);
  await game.stage.wait(800);
  const rewards = Game.Module.Get(MultipleRewards);
  expect(rewards.onStage).toBe(true);
  rewards.Release();
  expect(await draw()).toBe(1);
});

test("only who has too little gold is told so", () => {
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 }, currency: { gold: "100" } });
  expect(openPanel(game, IncanterFast).jinbi1.visible).toBe(false);
});

test("the pool shows each incanter once, and nothing else", () => {
  const data = [
    [17, 101],
    [1, 1001],
    [17, 201],
    [17, 101],
  ].map(([type, id]) => ({ type, id, count: 1 }));
  // Of the four entries, [1, 1001] is dropped for its type and the second [17, 101] as a
  // duplicate, which leaves 101 and 201.
  const panel = openPanel(game, IncanterPreview, { data });
  expect(panel.list.items.length).toBe(2);
});

test.each([
  ["have been cut", [{ tid: 201, pos: 1 }], false],
  ["are still there", [{ tid: 201, pos: 1 }, { tid: 202 }], true],
])("when the answer was lost and the incanters %s, their review is open: %s", (_what, owned, isOpen) => {
  // The review is opened for id "2", which is tid 202. The incanters owned afterwards decide the
  // outcome: without 202 the cut must have happened, so the review closes when the main screen is
  // ready again; with 202 it stays open.
  ownIncanters(game, { tid: 201, pos: 1 }, { tid: 202 });
  const review = openPanel(game, IncanterCutReview, { data: ["2"] });
  ownIncanters(game, ...owned);
  game.receive(MsgHead.DseMainScreenReady);
  expect(review.onStage).toBe(isOpen);
});

test("free incanters are cut once it is told what that brings", () => {
  ownIncanters(game, { tid: 201, pos: 1 }, { tid: 202 }, { tid: 101 });
  const page = openTown(2, IncanterTownCut);
  game.stage.tap(page.btnCut);
  expect(told()).toHaveLength(1);
  // Three are owned, but 201 is worn at `pos` 1, so only two can be chosen. Tapping the first row
  // then takes id "2" out again, and the request carries "3" alone.
  game.stage.tap(page.btnAll);
  expect(page.haveNumber.text).toBe("已选2/2");
  game.stage.tap(page.list.rows[0]);
  game.stage.tap(page.btnCut);
  game.stage.step(400);
  const review = Game.Module.Get(IncanterCutReview);
  // Action 2 only asks what the cut would bring, and the review can't be confirmed before that
  // answer. Action 1 is the cut itself.
  expect(review.confirmBtn.enabled).toBe(false);
  expect(game.sent()).toEqual([["DceReforgeIncanter", { action: 2, id: ["3"] }]]);
  game.receive(MsgHead.DseReforgeIncanter, {
    res: 0,
    action: 2,
    awardlist: { drops: [{ type: 9, index: 9, amount: 50 }] },
  });
  expect(review.dropItemList.cells).toHaveLength(1);
  game.stage.tap(review.confirmBtn);
  game.stage.tap(review.confirmBtn);
  expect(game.sent()).toEqual([["DceReforgeIncanter", { action: 1, id: ["3"] }]]);
  // A successful answer without an `awardlist` neither closes the review nor opens the rewards.
  // The one with a list does, even when its `drops` are empty.
  game.receive(MsgHead.DseReforgeIncanter, { res: 0, action: 1 });
  expect([review.onStage, Game.Module.Get(MultipleRewards).onStage]).toEqual([true, false]);
  // The owned incanters change before the final answer arrives, so the page counts one free
  // incanter and no chosen one: "已选0/1".
  ownIncanters(game, { tid: 201, pos: 1 }, { tid: 202 });
  game.receive(MsgHead.DseReforgeIncanter, { res: 0, action: 1, awardlist: { drops: [] } });
  expect([review.onStage, page.haveNumber.text]).toEqual([false, "已选0/1"]);
  Game.Module.Get(MultipleRewards).Release();
  game.stage.tap(page.btnAll);
  expect(page.haveNumber.text).toBe("已选1/1");
});
