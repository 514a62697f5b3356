/*
 * Plays the patrol panels against a test game instead of a server: a test pushes answers in with
 * game.receive, taps controls, moves the clock on and then looks at the panels and at what was
 * sent. game.sent() hands over the requests since its last call, so a bare call clears those of
 * the opening before the part that counts. MsgHead.DseMainScreenReady plays the line coming back
 * after an answer was lost. Tables and player are set anew before each test, and the numbers
 * expected below come from those rows.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { type Component, Group, type Node, UIEvent } from "#engine";
import { Config, ModuleManager } from "#framework";
import { MsgHead } from "#protocol";
import { KillMouse, TownEvent, TownPatrol } from "#protocol/requests/patrol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { BagManager, ItemGrid, MultipleRewards } from "#uikit";
import { answer, openPanel, told } from "../testing";
import { TownAchieveUI } from "./town-achieve-ui";
import { TownDialogueUI } from "./town-dialogue-ui";
import "./town-dice-ui";
import { opposing, TownGuessResultUI } from "./town-guess-result-ui";
import { TownGuessUI } from "./town-guess-ui";
import { paceOf, TownHamsterUI } from "./town-hamster-ui";
import { roadCell, TownPanelUI } from "./town-panel-ui";
import { TownPurchaseUI } from "./town-purchase-ui";
import { RewardKind, sumMoves, TownRewards } from "./town-rewards";
import { TownTurnupUI } from "./town-turnup-ui";

let game: TestGame;

const achievement = { Rank: 1, Tasktype: 1, Judge: 1, AchieveGift: 0 };

beforeEach(() => {
  game = createTestGame({
    patrol_base: {
      1: { id: 1, PatrolTotal: 20, PatrolCost: [20, 30], GiftID: 0, HoeingTime: 20000, MineCostTime: 3000 },
    },
    vip_privilege: { 16: { id: 16, number: [0, 0, 5] } },
    patrol_event: { 1: { id: 1, Icon: "event_talk", IncidentName_l: "a stranger", Remarks_l: "", Remarks2_l: "" } },
    patrol_achievement: {
      101: { ...achievement, id: 101, Taskpara: 1, Taskremark_l: "one lap", AchieveGift: 7 },
      102: { ...achievement, id: 102, Taskpara: 5, Taskremark_l: "five laps" },
      301: { ...achievement, id: 301, Rank: 3, Tasktype: 3, Judge: 2, Taskpara: 10000, Taskremark_l: "fast" },
    },
    patrol_event_level: {
      1: {
        id: 1,
        StartLevel: 1,
        EndLevel: 99,
        Landmice_point: [100],
        Interval: [400],
        Duration: [1000],
        MorraGift: [0],
      },
    },
    landmice: { 4: { id: 4, Points: 0, Normalpic: "mole_box", Dizzypic: "mole_box_open" } },
    gift_data: { 1: { GiftID: 7, Type: 4, Item: 0, Count: 5 } },
    err_code: { 13: { ErrorWords_l: "busy" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { name: "阿圆", level: 45, vipLevel: 2, usedsuitid: 1 } });
  told();
});

/**
 * Sixty places with one event: index 9 is place 10, since places count from 1 and the list from 0.
 */
const slatelist = Array.from({ length: 60 }, (_, i) => (i === 9 ? TownEvent.Morra : TownEvent.None));
const info = (fields = {}) => ({ pos: 1, patrolspells: 3, remainbuy: 0, slatelist, ...fields });

// Place and steps are added and wrap after 60: 58 and 3 make 61, which is place 1, the start, and
// 58 and 5 make place 3. Places behind the player are unlit, even the start.
test.each([
  { pos: 8, steps: 2, state: "event", isLit: true },
  { pos: 10, steps: 0, state: "now", isLit: true },
  { pos: 11, steps: -1, state: "plain", isLit: false },
  { pos: 3, steps: -2, state: "start", isLit: false },
  { pos: 58, steps: 3, state: "start", isLit: true },
  { pos: 58, steps: 5, state: "plain", isLit: true },
])("the place $steps steps from place $pos is $state", ({ pos, steps, state, isLit }) => {
  expect(roadCell({ pos, slatelist }, steps)).toMatchObject({ state, isLit });
});

// Rows are the own hand 1 to 3, columns a loss, a draw and a win for it. Hand 1 loses to 2 and
// beats 3, so its row is 2, 1, 3.
test("a hand meets the one that fits the result", () => {
  const results = [1, 2, 3].map((own) => [-1, 0, 1].map((result) => opposing(own, result)));
  expect(results).toEqual([
    [2, 1, 3],
    [3, 2, 1],
    [1, 3, 2],
  ]);
});

// The steps are 4 + 3 + 1 + 6 + 2 = 16. The other moves carry a guessres of 0 as well, but with
// another event type they don't count as draws.
test("ten throws are summed up", () => {
  const move = (slatenum: number, eventtype: number, guessres = 0) => ({ slatenum, eventtype, guessres }) as never;
  const sums = sumMoves([move(4, 1, 1), move(3, 4), move(1, 0), move(6, 5), move(2, 3)]);
  expect(sums).toEqual({ steps: 16, extraSteps: 3, guesses: [1, 0, 0], rewards: 0, gifts: 0, fields: 1 });
});

// A score of 99 is below the first limit and takes the first pace; 100 already takes the second,
// and 5000, past both limits, stays with the last. The duration is split into 200, 500 and 300 of
// 1000, each part rounded down, so 999 gives 199, 499 and 299.
test("moles are faster for who has more points", () => {
  const level = { Landmice_point: [100, 300], Interval: [400, 200], Duration: [1000, 999] } as never;
  expect(paceOf(99, level)).toEqual({ gap: 400, rise: 200, stand: 500, fall: 300 });
  for (const score of [100, 5000]) expect(paceOf(score, level)).toEqual({ gap: 200, rise: 199, stand: 499, fall: 299 });
});

// The throw has two moves because the first place leads one step on: from place 1 by 3 to place 4,
// then by 1 to place 5, where the answer's patrolinfo already puts the player. The button must
// stay off between the two.
test("a throw is paid once and walked to its last move", () => {
  const board = openPanel(game, TownPanelUI);
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, patrolinfo: info() });
  game.sent();
  game.stage.tap(board.patrolBtn);
  expect(game.sent()).toEqual([["DceTownPatrolOpt", { type: TownPatrol.Roll }]]);
  expect(board.patrolBtn.enabled).toBe(false);

  const movelist = [
    { slatenum: 3, eventtype: TownEvent.OneStep, getgold: 30, costspell: true },
    { slatenum: 1, eventtype: TownEvent.None, getgold: 10 },
  ];
  const patrolinfo = info({ pos: 5, patrolspells: 2 });
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.Roll, movelist, patrolinfo });
  // the stranger waits at place 10
  const stepsToEvent = () => {
    // The cells lie in road order, so the difference of the two indexes is how far the event is
    // ahead of the player.
    const cells = board.patrolGroup.children.flatMap((place) => (place instanceof Group ? place.children : []));
    const states = cells.map((cell) => (cell as Component).state);
    return states.indexOf("event") - states.indexOf("now");
  };
  board.moveForward();
  game.stage.step(3 * 385 + 1000);
  // At place 4 the event at place 10 is 6 steps ahead; after the second move it is 5. The progress
  // of 4/60 counts the steps from the start, one less than the place.
  expect([board.moreStepsGroup.visible, board.patrolBtn.enabled, stepsToEvent()]).toEqual([true, false, 6]);
  board.moveForward(true);
  game.stage.step(385 + 1000);
  expect(stepsToEvent()).toBe(5);
  expect(board.progress.text).toBe("4/60");
  expect(board.patrolBtn.enabled).toBe(true);
});

// Without dice the board opens the shop if some can be bought and otherwise only says so. The
// button goes off just in the case where a request is under way.
test.each([
  { patrolspells: 0, remainbuy: 2, sent: [], words: [], sells: true },
  { patrolspells: 0, remainbuy: 0, sent: [], words: ["今日骰子已用完"], sells: false },
  { patrolspells: 1, remainbuy: 2, sent: [TownPatrol.Roll], words: [], sells: false },
])("with $patrolspells dice and $remainbuy to buy a throw sends $sent", ({ sent, words, sells, ...dice }) => {
  const board = openPanel(game, TownPanelUI);
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, patrolinfo: info(dice) });
  game.sent();
  game.stage.tap(board.patrolBtn);
  expect([game.sent(), told()]).toEqual([sent.map((type) => ["DceTownPatrolOpt", { type }]), words]);
  const shop = Game.Module.Get(TownPurchaseUI);
  expect([shop.onStage, board.patrolBtn.enabled]).toEqual([sells, !sent.length]);
  shop.Release();
});

// Ten dice need both VIP 5 and level 50; one short of either, the tick changes nothing and a
// single throw is sent.
test.each([
  { vipLevel: 5, level: 50, type: TownPatrol.RollTen },
  { vipLevel: 4, level: 50, type: TownPatrol.Roll },
  { vipLevel: 5, level: 49, type: TownPatrol.Roll },
])("who ticks ten dice with VIP $vipLevel at level $level throws by $type", ({ type, ...who }) => {
  game.receive(MsgHead.DseUserInfo, { info: who });
  const board = openPanel(game, TownPanelUI);
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, patrolinfo: info() });
  game.sent();
  game.stage.tap(board.btnChoose);
  game.stage.tap(board.patrolBtn);
  expect(game.sent()).toEqual([["DceTownPatrolOpt", { type }]]);
});

// What brings the talk back is the board's own memory of a throw that ended on an event, not the
// flags in the state: the same state opens nothing before the throw, opens the talk after it, and
// opens nothing once the game is over.
test("a game that was left comes back until the server refuses it", () => {
  const board = openPanel(game, TownPanelUI);
  const talk = () => Game.Module.Get(TownDialogueUI);
  // nobody reads these: they may always be set
  const patrolinfo = info({ canguess: true, canhoeing: true });
  const state = { type: TownPatrol.State, patrolinfo };
  game.receive(MsgHead.DseTownPatrolOpt, state);
  expect([talk().onStage, board.patrolBtn.enabled]).toEqual([false, true]);
  game.stage.tap(board.patrolBtn);
  const movelist = [{ slatenum: 1, eventtype: TownEvent.Morra, costspell: true }];
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.Roll, movelist, patrolinfo });
  game.stage.step(4000);
  expect([talk().targetName.text, talk().onStage]).toEqual(["a stranger", true]);
  talk().Release();
  // the answer to the gesture was lost with the line
  game.receive(MsgHead.DseMainScreenReady, {});
  game.receive(MsgHead.DseTownPatrolOpt, state);
  expect(talk().onStage).toBe(true);
  talk().Release();
  const hands = openPanel(game, TownGuessUI);
  game.stage.tap(hands.rock);
  // The refusal ends the game on the board, so the state that follows leaves the talk closed and
  // frees the button.
  game.receive(MsgHead.DseTownPatrolOpt, { res: 13 });
  game.receive(MsgHead.DseTownPatrolOpt, state);
  expect([talk().onStage, board.patrolBtn.enabled]).toEqual([false, true]);
});

// Three cases that have nothing to go on with: a throw without a known state, a walk without
// moves, and mole 99, which the landmice table lacks. Each warns once and closes its panel.
test("what can't be is told to the exception log, and its panel closes", () => {
  const log = vi.spyOn(console, "warn").mockReturnValue();
  const board = openPanel(game, TownPanelUI);
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, res: 13 });
  game.stage.tap(board.patrolBtn);
  expect([board.onStage, log.mock.calls.length]).toEqual([false, 1]);
  openPanel(game, TownPanelUI);
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, patrolinfo: info() });
  board.moveForward();
  expect([board.onStage, log.mock.calls.length]).toEqual([false, 2]);
  const moles = openPanel(game, TownHamsterUI);
  game.receive(MsgHead.DseKillMouseOpt, { type: KillMouse.Start, mouseinfo: [99], times: 4 });
  game.stage.tap(moles.field);
  expect([moles.onStage, log.mock.lastCall]).toEqual([false, ["startMice.configNum is null -> 99"]]);
});

// The button is off while the throw runs, so the nine dice are held back and the count stays at 3
// until enableBtn(true) lets them in.
test("news wait for the end of a throw", () => {
  const board = openPanel(game, TownPanelUI);
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, patrolinfo: info() });
  game.stage.tap(board.patrolBtn);
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, patrolinfo: info({ patrolspells: 9 }) });
  expect(board.diceCount.text).toBe("3/20");
  board.enableBtn(true);
  expect(board.diceCount.text).toBe("9/20");
});

// The refusal belongs to another request and the state was told unasked, so neither may free the
// button. This is tried before the throw's answer, after it, and after the line came back; in the
// last case the answer is already here and its walk still has to end at the talk.
test("what else the town tells during a throw doesn't end it", () => {
  const board = openPanel(game, TownPanelUI);
  const state = { type: TownPatrol.State, patrolinfo: info() };
  game.receive(MsgHead.DseTownPatrolOpt, state);
  game.stage.tap(board.patrolBtn);
  const tell = () => {
    game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.ClaimAchievement, res: 13 });
    game.receive(MsgHead.DseTownPatrolOpt, state);
    expect(board.patrolBtn.enabled).toBe(false);
  };
  tell();
  const movelist = [{ slatenum: 1, eventtype: TownEvent.Morra, costspell: true }];
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.Roll, movelist, patrolinfo: info({ pos: 10 }) });
  tell();
  game.receive(MsgHead.DseMainScreenReady);
  tell();
  game.stage.step(4000);
  expect([board.onStage, Game.Module.Get(TownDialogueUI).onStage]).toEqual([true, true]);
  Game.Module.Get(TownDialogueUI).Release();
});

// Laps are the growth of circlereward, from 1 to 3, hence 2. The summary takes the place of the
// usual reward panel, which would otherwise tell the same drops a second time.
test("what ten throws bring is summed up, and told once", async () => {
  game.receive(MsgHead.DseUserInfo, { info: { vipLevel: 5, level: 50 } });
  const board = openPanel(game, TownPanelUI);
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, patrolinfo: info({ circlereward: 1 }) });
  game.stage.tap(board.btnChoose);
  game.stage.tap(board.patrolBtn);
  const optiondroplist = { drops: [{ type: 4, index: 0, amount: 700 }] };
  const movelist = [{ slatenum: 4, costspell: true }];
  const patrolinfo = info({ pos: 5, circlereward: 3 });
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.RollTen, movelist, optiondroplist, patrolinfo });
  await game.stage.wait(3000);
  const sum = Game.Module.Get(TownRewards);
  expect([sum.lapCounts.text, board.progress.text, board.patrolBtn.enabled]).toEqual(["2", "4/60", true]);
  expect([sum.onStage, Game.Module.Get(MultipleRewards).onStage]).toEqual([true, false]);
  sum.Release();
});

// Here the line breaks before the throw's answer has come, so the next state frees the button and
// a new throw goes out. In the second half the board is closed before the walk ends, and the drop
// of 700 must still be shown, exactly once.
test("a throw whose answer is lost gives the board back, and whoever leaves one sees what it brought", () => {
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReset().mockReturnValue();
  const board = openPanel(game, TownPanelUI);
  const state = { type: TownPatrol.State, patrolinfo: info() };
  game.receive(MsgHead.DseTownPatrolOpt, state);
  game.stage.tap(board.patrolBtn);
  game.receive(MsgHead.DseMainScreenReady);
  game.receive(MsgHead.DseTownPatrolOpt, state);
  game.sent();
  game.stage.tap(board.patrolBtn);
  expect(game.sent()).toEqual([["DceTownPatrolOpt", { type: TownPatrol.Roll }]]);
  const droplist = { drops: [{ type: 4, index: 0, amount: 700 }] };
  const movelist = [{ slatenum: 1, eventtype: TownEvent.Gift, costspell: true, droplist }];
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.Roll, movelist, patrolinfo: info() });
  board.Release();
  expect(rewards.mock.calls).toMatchObject([[[{ count: 700 }]]]);
});

// The clock is faked before the panel opens, so that the timers it starts are fake ones too. With
// no dice left and 60 seconds to the next, 62 seconds bring one request for the state.
test("a die that has come back is asked for", async () => {
  vi.useFakeTimers();
  openPanel(game, TownPanelUI);
  const patrolinfo = info({ patrolspells: 0, recoverinterval: 60 });
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, patrolinfo });
  game.sent();
  vi.advanceTimersByTime(62_000);
  vi.useRealTimers();
  expect(game.sent()).toEqual([["DceTownPatrolOpt", { type: TownPatrol.State }]]);
});

// Goal 101 wants one lap and two are done, so its row can be claimed. The answer holds no drops:
// the 5 comes from gift 7 in the tables, and the panel is already closed when it is shown.
test("a claimed achievement shows its own gift, also to whoever has left: the answer only names it", () => {
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReturnValue();
  const panel = openPanel(game, TownAchieveUI);
  const achievementlist = [{ id: 1, times: 2 }];
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, achievementlist, patrolinfo: info() });
  game.stage.step(100);
  game.stage.tap((panel.giftGroup.rows[0] as unknown as { btnGet: Node }).btnGet);
  panel.Release();
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.ClaimAchievement, param: 101, patrolinfo: info() });
  expect(rewards.mock.lastCall?.[0]).toMatchObject([{ count: 5 }]);
});

// A refused throw is told in the words of err_code 13 and followed by one request for the state. A
// refusal of that must send nothing more, or the two would go round without end.
test("a refused throw gives the board back", () => {
  const board = openPanel(game, TownPanelUI);
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, patrolinfo: info() });
  game.stage.tap(board.patrolBtn);
  game.sent();
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.Roll, res: 13 });
  expect(told()).toEqual(["busy"]);
  expect(board.patrolBtn.enabled).toBe(true);
  expect(game.sent()).toEqual([["DceTownPatrolOpt", { type: TownPatrol.State }]]);
  // who is refused the state as well doesn't ask for ever
  game.receive(MsgHead.DseTownPatrolOpt, { res: 13 });
  expect(game.sent()).toEqual([]);
});

// Goal 101 is already awarded, so its chain moves on to 102, with 2 of 5 laps. The fast field is
// reached because 9500 is within 10000, and it comes first although its chain is the later one.
test("of each chain the next achievement is shown, first what can be claimed", () => {
  const panel = openPanel(game, TownAchieveUI);
  const achievementlist = [
    { id: 1, times: 2 },
    { id: 3, times: 9500 },
  ];
  game.receive(MsgHead.DseTownPatrolOpt, { type: 1, achievementlist, awardlist: [101], patrolinfo: info() });
  // told unasked, without a word of achievements
  game.receive(MsgHead.DseTownPatrolOpt, { type: 6, patrolinfo: info() });
  const rows = panel.giftGroup.rows as unknown as { taskTxt: { text: string }; state: string }[];
  expect(rows.map(({ taskTxt, state }) => [taskTxt.text, state])).toEqual([
    ["fast", "claim"],
    ["five laps", "go"],
  ]);
});

test("what was done in a field is counted", () => {
  const panel = openPanel(game, TownRewards, { data: [RewardKind.Field, [], [12.34, 1, 14, 0]] });
  expect([panel.time.text, panel.killcount.text, panel.remaindland.text]).toEqual(["12.34s", "1", "14"]);
});

// The check runs at the moment the duel leaves the stage: the prize must be on it by then. The
// second child of the congratulation group is the shine, there after a win and missing after a
// loss.
test("the town doesn't flash up between a duel and its prize, and nothing shines over a loss", async () => {
  const duel = openPanel(game, TownGuessResultUI, { data: { param: 1, guessres: -1 } as never });
  const prize = () => ModuleManager.Ins.GetModule("game.ui.town.TownRewards");
  let isCovered = false;
  duel.once(UIEvent.RemovedFromStage, () => {
    isCovered = prize().onStage;
  });
  game.stage.tap(duel.bg);
  for (let ms = 0; ms < 3000 && duel.onStage; ms += 34) await game.stage.wait(34);
  expect(isCovered).toBe(true);
  expect(prize().congratulationGroup.children).toHaveLength(1);
  prize().Release();
  const won = openPanel(game, TownRewards, { data: [RewardKind.Morra, [{ type: 4, id: 0, count: 5 } as never], [1]] });
  expect(won.congratulationGroup.children).toHaveLength(2);
});

// With five left to buy the first price of PatrolCost is due, 20; with four left one is bought,
// and the open shop must move on to 30 by itself.
test("the first die of the day has the first price, and each one more its own", () => {
  openPanel(game, TownPanelUI);
  const tell = (remainbuy: number) =>
    game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.State, patrolinfo: info({ remainbuy }) });
  tell(5);
  const { confirmBtn } = openPanel(game, TownPurchaseUI);
  expect(confirmBtn.label).toBe("20");
  // the answer to a purchase was lost with the line
  tell(4);
  expect(confirmBtn.label).toBe("30");
});

// The second tap sends nothing while the first waits for its answer. Once the line is back the
// gesture can be sent again, as the first may not have arrived.
test("the third gesture is the third, and counts once unless its answer is lost", () => {
  const panel = openPanel(game, TownGuessUI);
  game.sent();
  const play = () => {
    game.stage.tap(panel.scissors);
    return game.sent();
  };
  const scissors = ["DceTownPatrolOpt", { type: TownPatrol.Guess, param: 3 }];
  expect([play(), play()]).toEqual([[scissors], []]);
  game.receive(MsgHead.DseMainScreenReady);
  game.sent();
  expect(play()).toEqual([scissors]);
  game.receive(MsgHead.DseTownPatrolOpt, { type: TownPatrol.Guess, param: 3, guessres: 1 });
  expect([panel.onStage, Game.Module.Get(TownGuessResultUI).onStage]).toEqual([false, true]);
});

// The field has a single plot, so digging it up ends the game and sends the time. The trap adds
// the 3000 of MineCostTime, which is why param can't be less however fast the taps are.
test("a trap in the field takes time", () => {
  const panel = openPanel(game, TownTurnupUI, { data: [{ farmland: { drops: [{ type: -1 }] } }] });
  game.sent();
  const [plot] = panel.landGroup.children;
  // the first touch only ends the counting-in
  game.stage.tap(plot as Node);
  expect(game.sent()).toEqual([]);
  game.stage.tap(plot as Node);
  const [[, request]] = game.sent() as [string, { param: number }][];
  expect(request.param).toBeGreaterThanOrEqual(3000);
  // it is told again when the answer is lost
  game.receive(MsgHead.DseMainScreenReady);
  expect(game.sent()).toContainEqual(["DceTownPatrolOpt", request]);
  game.receive(MsgHead.DseTownPatrolOpt, { res: 13 });
  expect(panel.onStage).toBe(false);
});

// The first tap ends the count and the second digs. The treasure lies in another group than the
// plot, so both middles are compared on the stage, with 20 to spare each way.
test("a treasure flies from its plot", () => {
  const farmland = { drops: [{ type: 0 }, { type: 4, amount: 5 }] };
  const panel = openPanel(game, TownTurnupUI, { data: [{ farmland }] });
  const [, plot] = panel.landGroup.children;
  const from = game.stage.middleOf(plot as Node);
  game.stage.tap(plot as Node);
  game.stage.tap(plot as Node);
  const treasure = panel.effectGroup.children.find((part) => part instanceof ItemGrid);
  const at = game.stage.middleOf(treasure as Node);
  expect([Math.abs(at.x - from.x) < 20, Math.abs(at.y - from.y) < 20]).toEqual([true, true]);
});

// The server's clock counts seconds and starts ten before midnight, so 14 seconds of play cross
// into the next day. Forty moles keep the game running that long.
test("midnight ends no game against the moles", () => {
  Config.ServerTimer = Date.UTC(2027, 0, 2, 23, 59, 50) / 1000;
  const panel = openPanel(game, TownHamsterUI);
  game.receive(MsgHead.DseKillMouseOpt, { type: KillMouse.Start, mouseinfo: Array(40).fill(4), times: 4 });
  game.sent();
  game.stage.step(14_000);
  expect([panel.state, game.sent()]).toEqual(["playing", []]);
  panel.Release();
});

// The start is sent but not yet answered when the panel is closed. The question is answered with
// no, so the panel stays and the late answer starts the game as usual.
test("whoever leaves the moles before they come is asked, too: the try is spent", async () => {
  const panel = openPanel(game, TownHamsterUI);
  game.receive(MsgHead.DseKillMouseOpt, { type: KillMouse.State, times: 5 });
  game.stage.tap(panel.startBtn);
  game.stage.tap(panel.btnClose);
  await answer(game, false);
  game.receive(MsgHead.DseKillMouseOpt, { type: KillMouse.Start, mouseinfo: [4, 4], times: 4 });
  expect([panel.onStage, panel.state]).toEqual([true, "playing"]);
  panel.Release();
});

// This message carries no count of tries, so the 4 from the start must stay as it is and the game
// go on.
test("a lost life is only taken note of", () => {
  const panel = openPanel(game, TownHamsterUI);
  game.receive(MsgHead.DseKillMouseOpt, { type: KillMouse.Start, mouseinfo: [1, 1], times: 4 });
  game.receive(MsgHead.DseKillMouseOpt, { type: KillMouse.LifeLost });
  expect([panel.state, panel.remainTimes.text.at(-1)]).toEqual(["playing", "4"]);
  panel.Release();
});
