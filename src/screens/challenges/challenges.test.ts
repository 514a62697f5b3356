/*
 * Drives the tower, the three beasts and the demon through a test game. Tests lay out config rows,
 * feed in server messages, tap where a player would, then compare model values, labels or the
 * requests that went out. Models keep their state from the messages received, so config and clock
 * are set before anything is read. Reading sent() or told() also empties them: a bare game.sent()
 * drops what came before, and the next read holds just what the step under test caused.
 */
import { expect, test, vi } from "vitest";
import type { Button } from "#engine";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { byId, createTestGame, type TestGame } from "#runtime/testing/index";
import { BagManager, type ItemGrid } from "#uikit";
import { answer, openPanel, told } from "../testing";
import { ChallengeDemonModel as Demon } from "./beasts/challenge-demon-model";
import { ThreeBossChengJiu } from "./beasts/three-boss-cheng-jiu";
import { ThreeBossPanelUI } from "./beasts/three-boss-panel-ui";
import { ThreeBossRankUI } from "./beasts/three-boss-rank-ui";
import { ChallengeTower } from "./tower/challenge-tower";
import { ChallengeTowerModel as Tower } from "./tower/challenge-tower-model";

/**
 * Seconds, as Config.ServerTimer counts them. Sweep starts are reckoned back from it, so the
 * seconds a sweep has run are exact and don't hang on the real clock.
 */
const NOW = 1_800_000_000;

/**
 * Starts a game with a tower of 100 floors whose ids run from 1 without gaps, so the id of a stage
 * can be read as its floor. The argument is the player's own state as the server would tell it;
 * fields left out stay unset.
 */
function towerWith(deviltower: object): TestGame {
  const floors = Array.from({ length: 100 }, (_, i) => [i + 1, { id: i + 1, npcList: [] }]);
  const base = { freeFightNumber: 3, resetNumber: 1, resetCost: [50, 100, 200], maxLevel: 100, sweepIntervalTime: 60 };
  const prices = { sweepLayerCost: 2, moneyFightFirst: 20, moneyFightAdd: 10, buyTimesMax: 5 };
  const game = createTestGame({
    tower_base_data: { 1: { id: 1, ...base, ...prices } },
    tower_stage_data: Object.fromEntries(floors),
  });
  Config.ServerTimer = NOW;
  game.receive(MsgHead.DseDevilTowerOpt, { type: 1, deviltower });
  Tower.Initialize();
  return game;
}

// 3 free tries, less 1 lost, plus 2 bought leave 4. The next one costs 20 + 2 × 10 = 40, since two
// have been bought already.
test("tries that were bought count, and each one more is dearer", () => {
  towerWith({ losetimes: 1, buychallenge: 2 });
  expect([Tower.RemainingFightNumber, Tower.FreeFightNumber, Tower.BuyChallengeCost()]).toEqual([4, 3, 40]);
});

// The price is picked from resetCost by the resets already paid: none gives 50, one gives 100.
// With 3 paid the list has run out, so the last price, 200, stays and 3 - 3 = 0 are left.
test.each([
  [0, 50, 3],
  [1, 100, 2],
  [3, 200, 0],
])("after %i paid resets the next one costs %i, and %i are left", (buyreset, price, left) => {
  towerWith({ buyreset });
  expect([Tower.ResetCost, Tower.RemainingCostResetNumber]).toEqual([price, left]);
});

// One floor takes 60 s and costs 2 to skip. After 130 s two floors are done, 11 and 12, so the
// sweep stands at 13 and the 13 floors up to 25 cost 26. From 15 × 60 = 900 s on everything is
// done: the floor stops at 26, one above the last, and the price at 0.
test.each([
  [0, 11, 30],
  [130, 13, 26],
  [900, 26, 0],
  [5000, 26, 0],
])("a sweep from floor 10 to 25 stands at its floor after %i s", (since, floor, price) => {
  towerWith({ curlayer: 10, maxlayer: 25, sweepstart: String(NOW - since) });
  expect([Tower.CurrTowerStage?.id, Tower.SweepFinishCost()]).toEqual([floor, price]);
});

// The gold, the item and the end of the sweep come in three messages whose order isn't fixed. Both
// orders must give the same rewards, so the panel may not count on the bag being up to date when
// its answer comes.
test.each(["before", "after"])(
  "a sweep is ended for its price, and shows what the bag tells %s its answer",
  async (order) => {
    // Replaced by a stub, so no reward window opens and the arguments of the call can be read
    // afterwards.
    const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReturnValue();
    const deviltower = { curlayer: 10, maxlayer: 25, sweepstart: String(NOW - 130) };
    const game = towerWith(deviltower);
    game.receive(MsgHead.DseUserInfo, { info: { uid: "me", level: 60 }, currency: { cash: 50, gold: "70" } });
    const panel = openPanel(game, ChallengeTower);
    game.receive(MsgHead.DseDevilTowerOpt, { type: 1, deviltower });
    game.sent();
    game.stage.tap(panel.btnStop);
    // 130 s into the sweep the rest costs 26, as in the table above, and the 50 cash cover it.
    expect(await answer(game, true)).toContain("26");
    expect(game.sent()).toEqual([["DceDevilTowerOpt", { type: 6 }]]);
    // Kept as functions so that nothing is received until the loop below runs them, forwards or
    // backwards.
    const news = [
      () => game.receive(MsgHead.DseUserInfo, { currency: { gold: "990" } }),
      () => game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 1, index: 7, amount: 3 }] } }),
      () => game.receive(MsgHead.DseDevilTowerOpt, { type: 6, deviltower: { curlayer: 25, maxlayer: 25 } }),
    ];
    for (const tell of order === "before" ? news : news.toReversed()) tell();
    await game.stage.wait(1000);
    // Gold went from 70 to 990, so 920 is shown as gained, not the new total. The drop's index 7
    // comes out as the id.
    expect(told()).toEqual(["扫荡完成"]);
    expect(rewards.mock.lastCall).toMatchObject([
      [
        { type: 1, id: 7, count: 3 },
        { type: 4, id: 0, count: 920 },
      ],
    ]);
  },
);

// One game is carried through the boards of beasts 2 and 3 and then the tasks, so the steps build
// on each other. The main panel stays open beneath, yet a refusal may be told just once.
test("each beast has its hunters and its prizes, and a refused claim is told once", () => {
  const game = createTestGame({
    three_boss_base_data: { 1: { id: 1, freeNumbers: 3, buyNumbers: 2, coolDownPrice: [50, 100] } },
    three_boss_rank: { 1: { id: 1, rank: 1, rank_1: 1, giftone: 1, gifttwo: 2, giftthree: 3 } },
    three_boss_task: { 1: { id: 1, Task_type: 1, Task_goalX: 5, Remarks_l: "hunt" } },
    gift_data: byId([1, 2, 3].map((id) => ({ id, GiftID: id, Type: 2, Item: 0, Count: 10 * id }))),
    err_code: { 8: { ErrorWords_l: "no" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { uid: "me", level: 60 }, currency: { cash: 500 } });
  openPanel(game, ThreeBossPanelUI);
  const hunters = openPanel(game, ThreeBossRankUI, { panelType: [2] });
  expect(game.sent().at(-1)).toEqual(["DceHeianThreeBossOpt", { optype: 2, param: 2 }]);
  const ranklist = { ranklist: [{ uid: "a", name: "anna", rank: 1, param: 90 }], selfrank: 1 };
  game.receive(MsgHead.DseHeianThreeBossOpt, { optype: 2, param: 2, ranklist, score: [1, 90, 3] });
  game.stage.tap(hunters.tab_0);
  // Beast 2 takes its prize from gifttwo, which names gift 2, and that gift counts 10 × 2 = 20.
  const [prize] = hunters.prizes.rows as unknown as { item0: ItemGrid }[];
  expect([hunters.labelDamage.text, hunters.prizePanel.visible, prize.item0.itemCountTxt.text]).toEqual([
    "90",
    true,
    "20",
  ]);
  // A reply without a ranklist means an empty board. The notice for it belongs to the board alone
  // and goes when the prizes are shown.
  game.receive(MsgHead.DseHeianThreeBossOpt, { optype: 2, param: 2 });
  expect(hunters.noPerson.visible).toBe(true);
  game.stage.tap(hunters.tab_0);
  expect(hunters.noPerson.visible).toBe(false);
  // the board of the next beast is refused: nobody stays from this one, and the prizes can be seen
  game.receive(MsgHead.DseHeianThreeBossOpt, { optype: 2, param: 2, ranklist });
  hunters.Release();
  openPanel(game, ThreeBossRankUI, { panelType: [3] });
  // A refusal carries only its code, without optype or param, so the panel can't tell from it
  // which board was meant.
  game.receive(MsgHead.DseHeianThreeBossOpt, { res: 8 });
  expect([told(), hunters.groupContent.items.length, hunters.tab_0.visible]).toEqual([["no"], 0, true]);
  hunters.Release();
  const tasks = openPanel(game, ThreeBossChengJiu);
  // Progress 5 meets the goal of 5 in the task row, and tapping the button asks for the prize by
  // the task's id.
  game.receive(MsgHead.DseHeianThreeBossOpt, { optype: 4, tasklist: [{ taskid: 1, param: 5, state: 1 }] });
  game.sent();
  game.stage.tap((tasks.taskA.rows as unknown as { getBtn: Button }[])[0].getBtn);
  expect(game.sent()).toEqual([["DceHeianThreeBossOpt", { optype: 5, param: 1 }]]);
  // The refused claim leaves the task in the list.
  game.receive(MsgHead.DseHeianThreeBossOpt, { res: 8 });
  expect([told(), tasks.taskA.rows.length]).toEqual([["no"], 1]);
});

// The player agrees to 50, the price with none bought. If an answer raises buytimes to 1 while the
// question is open, the next fight would cost 100, so the yes sends nothing.
test.each([
  [0, [["DceHeianThreeBossOpt", { optype: 3 }]]],
  // the answer to the purchase before
  [1, []],
])("another fight is bought while it costs what was agreed to: %i bought by then", async (buytimes, sent) => {
  const game = createTestGame({
    three_boss_base_data: { 1: { id: 1, freeNumbers: 3, buyNumbers: 2, coolDownPrice: [50, 100] } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 60 }, currency: { cash: 500 } });
  const panel = openPanel(game, ThreeBossPanelUI);
  game.receive(MsgHead.DseHeianThreeBossOpt, { optype: 1 });
  game.sent();
  game.stage.tap(panel.add);
  await game.stage.wait(400);
  game.receive(MsgHead.DseHeianThreeBossOpt, { optype: 3, buytimes });
  expect(await answer(game, true)).toContain("50");
  expect(game.sent()).toEqual(sent);
});

// A phase begins with its minute: 12:00 is already phase 1, 14:00 phase 2 and 14:10 phase 3. Phase
// 3 also covers the time before the first window and lasts until the second one opens at 19:00.
test.each([
  ["11:59", 3],
  ["12:00", 1],
  ["13:59", 1],
  ["14:00", 2],
  ["14:10", 3],
  ["19:00", 1],
  ["22:10", 3],
])("at %s the beast is in phase %i", (time, phase) => {
  const windows = { StartTime1: [12, 0], EndTime1: [14, 0], AwardTime1: [14, 10] };
  const later = { StartTime2: [19, 0], EndTime2: [22, 0], AwardTime2: [22, 10] };
  createTestGame({ demon_disrupt_base_data: { 1: { id: 1, ...windows, ...later } } });
  const [hour, minute] = time.split(":").map(Number);
  Config.ServerTimer = new Date(2027, 0, 1, hour, minute, 30).getTime() / 1000;
  expect(Demon.CheckPhase(1)).toBe(phase);
});

/**
 * Life left, out of 10000, at the end of each quarter of the fight.
 */
const CHECKPOINTS = [9000, 6000, 5000, 0];

// Without checkpoints life falls evenly, to 5000 at half time. With them it falls evenly within
// each quarter: 12:20 is 5 of 15 minutes into the second, so 9000 - 3000 / 3 = 8000.
test.each([
  ["11:50", [], 10000],
  ["12:30", [], 5000],
  ["13:00", [], 0],
  ["12:00", CHECKPOINTS, 10000],
  ["12:20", CHECKPOINTS, 8000],
  ["12:45", CHECKPOINTS, 5000],
])("at %s the beast of one hour has its share of life left, with the checkpoints %j: %i", (time, ramdomlist, life) => {
  const hour = { StartTime1: [12, 0], EndTime1: [13, 0], AwardTime1: [13, 10] };
  const game = createTestGame({ demon_disrupt_base_data: { 1: { id: 1, ...hour } } });
  game.receive(MsgHead.DseWorldBossOpt, { ramdomlist });
  const [hours, minutes] = time.split(":").map(Number);
  Config.ServerTimer = new Date(2027, 0, 1, hours, minutes, 0).getTime() / 1000;
  Demon.CheckPhase(1);
  // Compared with a margin of 20 in 10000, so a small rounding difference doesn't fail the case.
  expect(Math.abs(Demon.GetBossHPRatio() - life)).toBeLessThan(20);
});
