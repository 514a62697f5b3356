/*
 * Tests the dice board from its small rules up to whole throws. The first tables check the way
 * over the squares, the recharge still needed for a die, and the direction that a piece faces. The
 * later tests open the board on a test game, play the server's messages to it, and look at the
 * ranks, the offer, the dice count, and the piece after time has passed.
 */
import { expect, test, vi } from "vitest";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { Square } from "#protocol/requests/games";
import { Game } from "#runtime";
import { createTestGame } from "#runtime/testing/index";
import { BagManager } from "#uikit";
import { openPanel } from "../testing";
import { facing, squaresAhead } from "./board-way";
import { untilNextDie } from "./event";
import "./monopoly-dice-ui";
import { MonopolyDoubleEventUI } from "./monopoly-double-event-ui";
import { MonopolyUI } from "./monopoly-ui";

test.each([
  [27, 5, [28, 29, 0]],
  [3, 2, [4, 5]],
  [29, 1, [0]],
])("from square %i a throw of %i leads over %j: a lap ends where it began", (square, steps, way) => {
  expect(squaresAhead(square, steps)).toEqual(way);
});

// After 100 the tiers go on in lengths of 50: 230 lies between 200 and 250, so 20 are still
// needed. Exactly 100 has used up its tier and needs the full 50.
test.each([
  [0, 10],
  [5, 5],
  [40, 20],
  [100, 50],
  [230, 20],
])("who has recharged %i needs %i more for the next die", (recharged, more) => {
  const amounts = [10, 30, 60, 100, -1];
  const tiers = amounts.map((Rechargeamount) => ({ Rechargeamount, Length: Rechargeamount < 0 ? 50 : undefined }));
  expect(untilNextDie(recharged, tiers)).toBe(more);
});

// Smaller y is higher up. The last row has equal heights, fits none of the three strict
// comparisons and falls to "br".
test.each([
  [{ x: 2, y: -1 }, "tr"],
  [{ x: -2, y: 1 }, "bl"],
  [{ x: -2, y: -1 }, "tl"],
  [{ x: 2, y: 0 }, "br"],
] as const)("who goes to %j looks %s", (to, look) => {
  expect(facing({ x: 0, y: 0 }, to)).toBe(look);
});

function openBoard(tables = {}) {
  const game = createTestGame(tables);
  // Lies between the start and end times below, so the function counts as open.
  Config.ServerTimer = 1000;
  game.receive(MsgHead.DseFuncSwitch, {
    funcswitch: [{ id: 390001, starttime: "1", endtime: "99999", showposition: 1 }],
  });
  // The tests build on these two: uid 2 is the second player of the rank list, and 50 cash pays
  // for one offer but not the other.
  game.receive(MsgHead.DseUserInfo, { info: { uid: "2", name: "me" }, currency: { cash: 50 } });
  return { game, panel: openPanel(game, MonopolyUI) };
}

test("each place goes to the first who is left and has enough for it", () => {
  const { game, panel } = openBoard({
    monopoly_reward_data: Object.fromEntries(
      [1000, 500, 100].map((NeedPoint, i) => [i + 1, { id: i + 1, NeedPoint, Reward: 0 }]),
    ),
  });
  // With 800 points the first player misses the 1000 for first place and takes the second, which
  // needs 500. The player with 600 follows on the third, which needs 100; 90 is enough for none.
  // The own rank therefore reads 3, although uid 2 comes second in the list.
  const ranklist = [800, 600, 90].map((param, i) => ({ uid: String(i + 1), name: `player ${i + 1}`, param }));
  game.receive(MsgHead.DseMonopolyData, { type: 1, curstep: 1, ranklist: { ranklist } });
  game.stage.step(50);
  const names = panel.rankGroup.rows.map((row) => (row as unknown as { username: { text: string } }).username.text);
  expect([names, panel.rank.text]).toEqual([["第1名 需1000分", "player 1", "player 2"], "3"]);
});

test("who comes back finds the offer still waiting, and chooses once what can be paid", () => {
  const { game, panel } = openBoard({
    monopoly_event_data: { 3: { id: 3, costs: [0, 30, 100], addtimes: [0, 1, 4] } },
  });
  const offer = () => Game.Module.Get(MonopolyDoubleEventUI);
  const board = { type: 1, curstep: 7, hasdouble: true };
  game.receive(MsgHead.DseMonopolyData, board);
  // The flag hasdouble alone opens nothing; the offer comes with the message that also carries
  // drops.
  expect(offer().onStage).toBe(false);
  const waiting = { ...board, droplist: { drops: [{ type: 4, index: 0, amount: 5 }] } };
  game.receive(MsgHead.DseMonopolyData, waiting);
  game.stage.step(500);
  const { fiveGet, doubleGet } = offer();
  // Empties the record, so that what follows holds nothing but the requests caused by these taps.
  game.sent();
  // Costs 100 with 50 at hand, so no request goes out. The other button costs 30, the second entry
  // of costs, and is sent as param 2.
  game.stage.tap(fiveGet);
  expect(game.sent()).toEqual([]);
  // The point is noted beforehand, so that the second tap hits the same spot whatever the first
  // has done to the button.
  const { x, y } = doubleGet.localToGlobal(20, 20);
  game.stage.tap(x, y);
  game.stage.tap(x, y);
  expect(game.sent()).toEqual([["DceMonopolyData", { type: 4, param: 2 }]]);
  // refused, it waits until the next throw: one may leave
  game.receive(MsgHead.DseMonopolyData, { res: 7 });
  expect(game.sent()).toEqual([["DceMonopolyData", { type: 1 }]]);
  // The same message that opened the offer before leaves it closed after the refusal, and the
  // board can be closed.
  game.receive(MsgHead.DseMonopolyData, waiting);
  game.stage.step(500);
  expect([offer().onStage, panel.btnClose.enabled]).toEqual([false, true]);
  // The throw button brings the offer back instead of throwing, so nothing is sent.
  game.stage.tap(panel.throwBtn);
  expect([offer().onStage, game.sent()]).toEqual([true, []]);
});

test("dice are counted when they come, be it after the answer that brings them", () => {
  const { game, panel } = openBoard({ item: { 1141: { id: 1141, Name_l: "" } } });
  game.receive(MsgHead.DseMonopolyData, { type: 1, curstep: 1 });
  const before = panel.remaintimes.text;
  game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 1, index: 1141, amount: 2 }] } });
  // The patterns look at the end of the label alone, which leaves its wording free.
  expect([before, panel.remaintimes.text]).toEqual([expect.stringMatching(/0$/), expect.stringMatching(/2$/)]);
});

test("a square leads on to the next, and what lies there is given", () => {
  // Replaces the reward window, so that the walk isn't held up by it and the calls can be counted.
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReturnValue();
  const { game, panel } = openBoard({ item: { 1141: { id: 1141, Name_l: "" } } });
  // Thirty squares: two steps on from 2, one step on from 4, a reward on 5. From square 0 the
  // throw leads to 2, that square to 4, and that one to 5.
  const gridlist = [0, 0, Square.TwoSteps, 0, Square.OneStep, Square.Reward, ...Array(24).fill(0)];
  game.receive(MsgHead.DseMonopolyData, { type: 1, curstep: 1, freenum: 5, gridlist });
  game.stage.tap(panel.throwBtn);
  const droplist = { drops: [{ type: 4, index: 0, amount: 700 }] };
  const movelist = [{ slatenum: 2 }, { slatenum: 2 }, { slatenum: 1, droplist }];
  // The message counts squares from 1, the panel from 0: curstep 6 is curPositionId 5.
  game.receive(MsgHead.DseMonopolyData, { type: 3, curstep: 6, freenum: 5, movelist });
  game.stage.step(12_000);
  expect([panel.curPositionId, rewards.mock.calls.map(([[drop]]) => drop.count)]).toEqual([5, [700]]);
});

test("a new login on the way leaves one piece that walks to where the throw leads", () => {
  const { game, panel } = openBoard({ item: { 1141: { id: 1141, Name_l: "" } } });
  const board = { type: 1, curstep: 1, freenum: 5, gridlist: Array(30).fill(0) };
  game.receive(MsgHead.DseMonopolyData, board);
  game.stage.tap(panel.throwBtn);
  game.receive(MsgHead.DseMonopolyData, { type: 3, curstep: 7, freenum: 5, movelist: [{ slatenum: 6 }] });
  // Six squares at 810 ms take 4860 ms, so the new login below finds the piece still on its way.
  game.stage.step(4000);
  game.receive(MsgHead.DseMainScreenReady, {});
  // The server already has the piece at the end of the throw: curstep 7 is square 6.
  game.receive(MsgHead.DseMonopolyData, { ...board, curstep: 7 });
  game.sent();
  const { x, y } = panel.throwBtn.localToGlobal(20, 20);
  // Tapped by its place on the stage, where the button was drawn. The tap must not start another
  // throw, hence the empty record below.
  game.stage.tap(x, y);
  game.stage.step(9000);
  expect([panel.curPositionId, game.sent()]).toEqual([6, []]);
});
