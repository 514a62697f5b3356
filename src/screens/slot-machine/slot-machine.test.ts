/*
 * Opens the slot machine with a state answer, optype 1, and checks what stands there without a
 * spin: the reels, the line of text and the buttons. Amounts serve as marks, since the text of
 * cell0 shows which drop a reel was given.
 */
import { expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame } from "#runtime/testing/index";
import { openPanel } from "../testing";
import { LuckyDoubleRewards } from "./lucky-double-rewards";
import { LuckyDoubleUI } from "./lucky-double-ui";

const drop = (amount: number) => ({ type: 4, index: 0, amount });
/**
 * Ten spins of three drops with amounts 0 to 29, so the amount tells the spin: the third one holds
 * 6, 7 and 8.
 */
const ten = Array.from({ length: 30 }, (_, i) => drop(i));

// In the last row two spins have 30. The earlier one is shown, so 6, 7, 8 is expected and not 24,
// 25, 26.
test.each([
  ["a plain spin", [1], [7, 8, 9], "两样相同就翻倍，三样相同更多"],
  ["three of a kind", [6], [7, 7, 7], "3个一样，翻6倍！"],
  ["the best of ten", [1, 2, 30, 1, 1, 1, 1, 1, 30, 1], [6, 7, 8], "3个一样，翻30倍！"],
])("who opens the machine finds %s as it was left", (_, doubletimes, amounts, words) => {
  const game = createTestGame({ luck_double_client_drop: { 1: { id: 1, mode: 1, type: 4, item: 0, count: 5 } } });
  const panel = openPanel(game, LuckyDoubleUI);
  const drops = doubletimes.length > 1 ? ten : amounts.map(drop);
  game.receive(MsgHead.DseSlotMachine, { optype: 1, doubletimes, droplist: { drops } });
  game.stage.step(1000);
  expect([panel.item1, panel.item2, panel.item3].map(({ cell0 }) => Number(cell0.itemCountTxt.text))).toEqual(amounts);
  expect(panel.describe.text).toBe(words);
  expect(Game.Module.Get(LuckyDoubleRewards).onStage).toBe(false);
});

test.each([
  [1, true],
  [0, false],
])("with ten spins ticked and %i free ones left, the free button is there: %s", (freetimes, isFree) => {
  const game = createTestGame();
  // Enough cash for ten spins; below 500 the panel would take the tick away when it unlocks.
  game.receive(MsgHead.DseUserInfo, { currency: { cash: 5000 } });
  const panel = openPanel(game, LuckyDoubleUI);
  game.receive(MsgHead.DseSlotMachine, { optype: 1, freetimes });
  game.stage.tap(panel.normalTxt);
  expect([panel.btnChoose.selected, panel.free.visible, panel.normal.visible]).toEqual([true, isFree, !isFree]);
});
