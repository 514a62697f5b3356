/*
 * Opens the results of several kinds of fight in a test game and checks what can be seen, tapped
 * and sent. `outcomeOf` builds the fight, `settle` its rewards and `rest` the player's vitality,
 * while a mocked battle scene counts the ways home and the repeats. Many tests pass some time
 * before they tap, because a result ignores taps in its first moments and its numbers need time to
 * run up.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { type Component, registerClass } from "#engine";
import { BaseControl } from "#framework";
import { type BattleInfo, MsgHead, messageType } from "#protocol";
import type { FightOutcome } from "#rules";
import { GameDot } from "#runtime";
import { createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { Dot, DotKind } from "#uikit";
import type { ResultsBase } from "../results-base";
import { openPanel, told } from "../testing";
import { ResuiTower } from "./resui-tower";
import { Results } from "./results";
import { ResultsAgain } from "./results-again";
import { ResultsArena } from "./results-arena";
import { ResultsCount } from "./results-count";
import type { ResultsCountItem } from "./results-count-item";
import { ResultsExercise } from "./results-exercise";
import { ResultsWorldBoss } from "./results-world-boss";

let game: TestGame;
/**
 * Shared by all tests: beforeEach copies these mocks onto a new class, so calls on the registered
 * class are counted here.
 */
const battle = { goHome: vi.fn(), watchAgain: vi.fn(), setBattleBg: vi.fn(), isShowAutoBtnTip: 0 };

beforeEach(() => {
  // Forgets the calls of the test before, which would spoil each `toHaveBeenCalledOnce`.
  vi.clearAllMocks();
  registerClass("game.scene.BattleScenes", Object.assign(class {}, battle) as never);
  // Each stage asks for 6 vitality, which lies between the 3 and the 9 that the tests give.
  const stage = (id: number) => ({ id, reqStage: id - 1, vitality: 6, dayAtkCount: -1, background: [1, 1] });
  game = createTestGame({
    stage_data: { 10105: stage(10105), 10106: stage(10106), 10107: stage(10107) },
    tower_stage_data: { 7: { id: 7, conditionsType: 3, coefficient: 2500 } },
    arena_base_data: { 1: { id: 1, winscore: 20 } },
    awaken_new_data: { 1001: { id: 1001, type: 1, levelNum: 1, nextStage: 1002 } },
    spirits_data: { 5: { id: 5, Name_l: "wolf", SpiritsModelId: 50 } },
    npc_data: { 100006: { id: 100006, Name_l: "fox", ShikiModelId: 60 } },
    spirits_model: {
      50: { id: 50, SpiritsModel: "wolf", SpiritsHeadSculp: "wolf", SpiritsID: 5 },
      60: { id: 60, SpiritsModel: "fox", SpiritsHeadSculp: "fox", SpiritsID: 6 },
    },
    battle_lost: {
      1: {
        id: 1,
        StartLevel: 1,
        EndLevel: 9,
        Target1: ["star", "game.ui.mail.MailUI", "11"],
        Target2: ["equip", "game.ui.mail.MailUI", "12"],
        Target3: ["battle_handful"],
      },
    },
    err_code: { 6: { ErrorWords_l: "too tired" } },
  });
  // Too little for a stage: a test that wants to go on has to call `rest(9)`.
  rest(3);
});

/**
 * Makes the player "me", who is also the attacker in each outcome.
 */
const rest = (vitality: number) =>
  game.receive(MsgHead.DseUserInfo, { info: { uid: "me", level: 4 }, currency: { vitality } });

/**
 * `uid` is the defender's, from which the panels read a floor or an awaken stage; `more` comes
 * last and so replaces the fields before it.
 */
const outcomeOf = (type: number, score: number, uid: string, more: Partial<FightOutcome> = {}): FightOutcome => {
  // Two empty slots with the id "0", then one fighter in slot 2, which is the first row of the
  // statistics.
  const side = (id: string, statproperty: string[]) => ({
    uid: id,
    name: `name of ${id}`,
    power: 7,
    spiritslist: [{ id: "0" }, { id: "0" }, { id: `${id}3`, spiritsid: 5, statproperty }],
  });
  const fields = { score, attackTac: side("me", ["40", "0", "9", "2"]), defendTac: side(uid, ["80", "3"]) };
  const codec = messageType("BattleInfo");
  // Encoding and decoding gives the fight the shape of a received message rather than that of the
  // literal above.
  const info = codec.decode(codec.encode(fields).finish()) as BattleInfo;
  return { type, isReview: false, isAuto: true, info, settle: null, start: {}, closing: null, ...more } as FightOutcome;
};

/**
 * `drops` is how many equal rewards there are; `firstpass` tells a first victory from a later one.
 */
const settle = (firstpass: boolean, drops = 0) => ({
  star: 2,
  gold: 500,
  exp: 30,
  firstpass,
  droplist: { drops: Array.from({ length: drops }, () => ({ type: 3, index: 0, amount: 1, trans: false })) },
});

/** What is to be seen of these parts. */
function seen(panel: ResultsBase, ...names: string[]): string {
  // Names come back in the order asked for; a part that the panel lacks counts as unseen.
  return names.filter((name) => panel.getPart<Component>(name)?.visible).join(" ");
}

// A first victory leads on, a later one offers the same fight again, and where neither is offered
// the way home is golden.
test.each([
  ["the first victory", 1, 2, "10105", true, "win nextBtn", "nextBtn"],
  ["the first victory at the end of a scene", 1, 2, "10106", true, "win", "btnCity"],
  ["a later one", 1, 3, "10105", false, "win oncemoreBtn", "oncemoreBtn"],
  ["an elite stage", 2, 3, "1010101", true, "win", "btnCity"],
  ["a defeat", 1, 0, "10105", false, "lose oncemoreBtn", "oncemoreBtn"],
])("%s shows the way on", (_name, type, score, uid, isFirst, expected, golden) => {
  // Has to come before the panel opens: with 3 vitality the golden button after a first victory
  // would be the way home.
  rest(9);
  const panel = openPanel(game, Results, {
    data: [outcomeOf(type, score, uid, { settle: settle(isFirst, 5) as never })],
  });
  expect(seen(panel, "win", "lose", "nextBtn", "oncemoreBtn")).toBe(expected);
  const ways = seen(panel, "btnCity", "nextBtn", "oncemoreBtn").split(" ");
  // All golden names are joined, so a second golden button would fail the test too.
  expect(ways.filter((name) => panel.getPart<Component>(name)?.skinName === "btn_primary").join()).toBe(golden);
  const cells = [panel.dropitem1, panel.dropitem2, panel.dropitem3, panel.dropitem4];
  if (score) expect(cells.every(({ visible }) => visible)).toBe(true);
});

test("rewards run up to what has been won, and touches count from then on", async () => {
  const panel = openPanel(game, Results, { data: [outcomeOf(1, 2, "10105", { settle: settle(true) as never })] });
  game.stage.tap(panel.btnCity);
  // Tapped at once, the button does nothing yet.
  expect(battle.goHome).not.toHaveBeenCalled();
  // After 1100 ms taps count; the step of 1500 ms then lets the numbers reach 500 and 30.
  await game.stage.wait(1100);
  game.stage.step(1500);
  expect([panel.silverCount.text, panel.expCount.text]).toEqual(["500", "30"]);
  game.stage.tap(panel.nextBtn);
  // 3 vitality don't pay for 6: this tap sends nothing, as the single message below shows.
  expect(told()).toEqual(["too tired"]);
  rest(9);
  game.stage.tap(panel.nextBtn);
  expect(game.sent()).toEqual([["DceBattleStart", { type: 1, targetID: "10106" }]]);
  // that may be refused: then there are other ways
  game.stage.tap(panel.repeatBtn);
  expect(battle.watchAgain).toHaveBeenCalledOnce();
  expect(panel.stage).toBeNull();
});

// Score and settlement get the same number of stars, so that they agree.
test.each([
  [2, true],
  [3, false],
])("a victory with %i stars tells what brings more: %s", async (star, isTold) => {
  const panel = openPanel(game, Results, {
    data: [outcomeOf(1, star, "10105", { settle: { ...settle(true), star } as never })],
  });
  await game.stage.wait(1100);
  expect(panel.starTip.visible).toBe(isTold);
});

test("who taps through the closing story doesn't tap away the result", async () => {
  let endStory = () => {};
  class Story extends BaseControl {
    setContent(_group: number, owner: unknown, ended: () => void) {
      // Keeps the callback and plays nothing, so the test decides when the story ends.
      endStory = () => ended.call(owner);
    }
  }
  registerClass("game.ui.storyDialogue.StoryDialogueUI", Story);
  // With a `bookId` the stage brings up a story at its result.
  useTables({ stage_data: { 10105: { id: 10105, bookShowTime: [2], bookId: [7] } } });
  const panel = openPanel(game, Results, { data: [outcomeOf(1, 2, "10105", { settle: settle(true) as never })] });
  endStory();
  // 1500 ms after the story's end a tap is still lost, though 1100 ms are enough for a result
  // without a story. After 3000 ms it counts.
  await game.stage.wait(1500);
  game.stage.tap(panel.btnCity);
  expect(battle.goHome).not.toHaveBeenCalled();
  await game.stage.wait(1500);
  game.stage.tap(panel.btnCity);
  expect(battle.goHome).toHaveBeenCalledOnce();
});

test("who taps at once still sees a new level", async () => {
  // Names `levelup` before its declaration, which works because the mock runs only later. It turns
  // `isShow` on and returns the same object.
  const show = vi.fn(() => Object.assign(levelup, { isShow: true }));
  const levelup = { isShow: false, show };
  registerClass("game.ui.user.UserLevelup", Object.assign(class {}, { Ins: levelup }) as never);
  const panel = openPanel(game, Results, { data: [outcomeOf(1, 2, "10105", { settle: settle(true) as never })] });
  await game.stage.wait(1500);
  game.stage.tap(panel.btnCity);
  // If this tap led home, the new level would be skipped.
  expect(battle.goHome).not.toHaveBeenCalled();
  await game.stage.wait(1500);
  expect(show).toHaveBeenCalledOnce();
  game.stage.tap(panel.btnCity);
  expect(battle.goHome).toHaveBeenCalledOnce();
});

test("a finger that hurries a fight on doesn't tap its result away, and later it does", async () => {
  openPanel(game, Results, { data: [outcomeOf(1, 0, "10105")] });
  const homeAfter = async (ms: number) => {
    await game.stage.wait(ms);
    // A point rather than a button, as a finger still tapping from the fight would hit it.
    game.stage.tap(640, 44);
    return battle.goHome.mock.calls.length;
  };
  // The waits add up and so do the calls: none after 500 ms, one after 1500 ms.
  expect([await homeAfter(500), await homeAfter(1000)]).toEqual([0, 1]);
});

test("after a defeat there is advice: to play by hand, or another panel", async () => {
  const panel = openPanel(game, Results, { data: [outcomeOf(1, 0, "10105")] });
  await game.stage.wait(400);
  // The third advice is `battle_handful`. The first tap sends the switch to playing by hand and
  // sets `isAuto` to false, so the second only tells something.
  game.stage.tap(panel.increaseWay3);
  game.stage.tap(panel.increaseWay3);
  expect(game.sent()).toEqual([["DceBattleOpt", { opt_type: 5 }]]);
  expect(told()).toEqual([
    "已换成手动。头像走到金色处时点一下，伤害最多加六成",
    "下一场，头像走到金色处时点一下，伤害最多加六成",
  ]);
  // Advice that names a panel also leaves the battle, once.
  game.stage.tap(panel.increaseWay1);
  expect(battle.goHome).toHaveBeenCalledOnce();
});

test("the first advice that helps at once is golden, and the next time another one", () => {
  const { spiritEquip, spiritStar } = GameDot.enumClient;
  const golden = (...lit: number[]) => {
    // Both dots are set each time, so that none stays lit from the call before.
    for (const dot of [spiritEquip, spiritStar]) Dot.SetDotState(DotKind.Function, dot, lit.includes(dot));
    const panel = openPanel(game, Results, { data: [outcomeOf(1, 0, "10105")] });
    const { increaseWay1, increaseWay2, increaseWay3, oncemoreBtn } = panel;
    const buttons = [increaseWay1, increaseWay2, increaseWay3, oncemoreBtn];
    const best = buttons.filter(({ skinName }) => /best|primary/.test(String(skinName)));
    // Follows the golden advice, so that the next result has a last choice to turn away from;
    // oncemoreBtn is no advice.
    for (const button of best) if (button !== oncemoreBtn) panel.onGotoPanel(button);
    return best.map(({ name }) => name.split("|")[0]).join();
  };
  const both = [spiritEquip, spiritStar];
  // With both lit the choice turns from equip to star and back. Lit alone, equip is golden even
  // twice in a row, and with none lit no button is.
  expect([golden(spiritEquip), golden(...both), golden(...both), golden(spiritEquip), golden()]).toEqual([
    "equip",
    "star",
    "equip",
    "equip",
    "",
  ]);
});

test("the next result's way on is open again, and alone golden while it can be paid", () => {
  const open = () => openPanel(game, Results, { data: [outcomeOf(1, 2, "10105", { settle: settle(true) as never })] });
  const ways = (vitality: number) => {
    // Leaves the button disabled, as `goOn` does, to see that the next opening enables it.
    open().nextBtn.enabled = false;
    rest(vitality);
    const { btnCity, nextBtn } = open();
    return [nextBtn.enabled, nextBtn.skinName, btnCity.skinName];
  };
  expect([ways(9), ways(3)]).toEqual([
    [true, "btn_primary", "btn_secondary"],
    [true, "btn_secondary", "btn_primary"],
  ]);
});

// Floor 7 has condition 3 with the coefficient 2500, told as 2500 / 100 = 25 percent.
test.each([
  ["all conditions met", 2, true, "win nextBtn", ""],
  ["a plain victory", 2, false, "winButLose", "剩余生命高于25%取得胜利"],
  ["a defeat", 0, false, "lose", ""],
])("the tower tells of %s", (_name, score, satifycon, expected, condition) => {
  const closing = { satifycon } as FightOutcome["closing"];
  const panel = openPanel(game, ResuiTower, { data: [outcomeOf(3, score, "7", { closing })] });
  expect(seen(panel, "win", "winButLose", "lose", "nextBtn", "oncemoreBtn")).toBe(expected);
  if (condition) expect(panel.winCondition.text).toBe(condition);
});

// Type 10 offers the next stage after a defeat too, since only the type and the next id count
// there.
test.each([
  [10, 2, "win nextBtn"],
  [10, 0, "lose nextBtn"],
  [4, 2, "win"],
])("practice of type %i with the score %i shows %s", (type, score, expected) => {
  const panel = openPanel(game, ResultsExercise, { data: [outcomeOf(type, score, "1001")] });
  expect(seen(panel, "win", "lose", "nextBtn", "oncemoreBtn")).toBe(expected);
});

test.each([
  ["opens", true, 0],
  ["doesn't open", false, 1],
])("the way home stays when the next floor %s", async (_name, isEntered, timesHome) => {
  registerClass("game.ui.challengeTower.ChallengeTowerModel", { EnterNextTowerBattle: async () => isEntered } as never);
  const closing = { satifycon: true } as FightOutcome["closing"];
  const panel = openPanel(game, ResuiTower, { data: [outcomeOf(3, 2, "7", { closing })] });
  await game.stage.wait(1100);
  game.stage.tap(panel.nextBtn);
  await game.stage.wait(10);
  // When the floor opens, the panel stays and its way home is still unused; when it doesn't,
  // `goOn` has already gone home. Either way home is reached once in the end.
  expect([battle.goHome.mock.calls.length, panel.onStage]).toEqual([timesHome, isEntered]);
  if (isEntered) game.stage.tap(panel.btnCity);
  expect(battle.goHome).toHaveBeenCalledOnce();
});

test("the next floor can be entered again when the line was lost before it opened", async () => {
  const enter = vi.fn(async () => true);
  registerClass("game.ui.challengeTower.ChallengeTowerModel", { EnterNextTowerBattle: enter } as never);
  const closing = { satifycon: true } as FightOutcome["closing"];
  const panel = openPanel(game, ResuiTower, { data: [outcomeOf(3, 2, "7", { closing })] });
  await game.stage.wait(1100);
  // In each round the second tap meets a disabled button. DseMainScreenReady makes it usable
  // again, so two rounds enter twice.
  for (const _ of [1, 2]) {
    game.stage.tap(panel.nextBtn);
    game.stage.tap(panel.nextBtn);
    game.receive(MsgHead.DseMainScreenReady);
  }
  expect(enter.mock.calls).toEqual([[7], [7]]);
});

test("the first fight leads back into the tutorial, the next one home", async () => {
  // Type 12 closes without `goHome`. Type 4 then has to go home, which would fail if the flag were
  // still false from the fight before.
  for (const type of [12, 4]) {
    const panel = openPanel(game, ResultsExercise, { data: [outcomeOf(type, 2, "0")] });
    await game.stage.wait(1100);
    game.stage.tap(panel.btnCity);
    expect(panel.stage).toBeNull();
  }
  expect(battle.goHome).toHaveBeenCalledOnce();
});

test("the damage to the world boss is told after a defeat too", async () => {
  const start = { worldbossinfo: { origindamage: 1200, finaldamage: 1500 } } as FightOutcome["start"];
  const panel = openPanel(game, ResultsWorldBoss, { data: [outcomeOf(9, 0, "0", { start })] });
  await game.stage.wait(400);
  game.stage.step(1500);
  // 1500 - 1200 = 300; the parts that end in 1 are those for a defeat.
  expect([panel.damage_sum1.text, panel.inspire_damage1.text]).toEqual(["1500", "300"]);
});

test.each([
  ["rises", 45, ["120", "45", "75"]],
  ["stays", 300, ["120", "", ""]],
])("a winner's rank %s", (_name, rank, texts) => {
  // Comes before the opening, as `draw` reads these ranks. The own rank is 120: a target of 45
  // gives a rise of 75, one of 300 gives none.
  ResultsArena.setRank(rank, 120);
  const panel = openPanel(game, ResultsArena, { data: [outcomeOf(5, 2, "2")] });
  expect([panel.rankOld, panel.rankNew, panel.rankUp].map(({ text }) => text)).toEqual(texts);
  expect([panel.arenaNumber.text, panel.noChange.visible]).toEqual(["20", rank > 120]);
});

test("the arena's own advice doesn't shine for the one that it replaces", () => {
  const advice = { Target1: ["star"], Target2: ["battle_handful"], Target3: ["equip"] };
  useTables({ battle_lost: { 1: { id: 1, StartLevel: 1, EndLevel: 9, ...advice } } });
  // Equip is lit, but the arena puts `changeLocation` in its place: the third button may keep
  // neither the old label nor its shine.
  Dot.SetDotState(DotKind.Function, GameDot.enumClient.spiritEquip, true);
  const { increaseWay3 } = openPanel(game, ResultsArena, { data: [outcomeOf(5, 0, "2")] });
  expect([increaseWay3.label, increaseWay3.skinName]).toEqual(["换个站位", "results_advice"]);
});

test("a share waits for its answer", async () => {
  const panel = openPanel(game, ResultsArena, { data: [outcomeOf(5, 2, "2")] });
  await game.stage.wait(1100);
  game.stage.tap(panel.shareBtn);
  game.stage.tap(panel.shareBtn);
  expect(game.sent()).toEqual([["DceBattleShare", {}]]);
  game.receive(MsgHead.DseBattleShare, { res: 6 });
  game.stage.tap(panel.shareBtn);
  // A refusal gives the button back too: the third tap sends one more message.
  expect([told(), game.sent().length]).toEqual([["too tired"], 1]);
});

// Each row holds the watcher's uid, the score, the groups to be seen and the best fighter. The
// defender is "2" and wins with a score of 0.
test.each([
  ["me", 2, "othersWin mineLose", "wolf"],
  ["me", 0, "mineWin othersLose", ""],
  ["2", 0, "othersWin mineLose", "fox"],
  ["2", 2, "mineWin othersLose", ""],
])("whoever watches an old fight sees the own side: %s, score %i", (uid, score, groups, best) => {
  game.receive(MsgHead.DseUserInfo, { info: { uid, level: 4 } });
  const outcome = outcomeOf(7, score, "2", { isReview: true });
  // Gives the defender a fox, so that the best fighter tells whose side was taken.
  Object.assign(outcome.info.defendTac?.spiritslist[2] ?? {}, { spiritsid: 100006 });
  const panel = openPanel(game, ResultsAgain, { data: [outcome] });
  expect(seen(panel, "othersWin", "mineWin", "othersLose", "mineLose")).toBe(groups);
  // After the watcher's victory the own name is in othersName, otherwise in myName0.
  const names = best ? [panel.othersName, panel.myName] : [panel.myName0, panel.othersName0];
  expect(names.map(({ text }) => text)).toEqual([uid, uid === "me" ? "2" : "me"].map((one) => `name of ${one}`));
  expect(panel.best.visible ? panel.bestName.text : "").toBe(best);
});

test("the statistics compare both sides kind by kind", () => {
  const panel = openPanel(game, ResultsCount, { data: [outcomeOf(1, 2, "10105").info] });
  const [row, ...others] = panel.list.rows as ResultsCountItem[];
  // Slots that are empty on both sides make no rows.
  expect(others).toEqual([]);
  // 80 is the largest value, so 40 fills half of the 156.
  expect([row.own_damage.text, row.enemy_damage.text, row.own_damagebar.width]).toEqual(["40", "80", 78]);
  game.stage.tap(panel.othersBtn);
  // The defender has just two values; the missing one at 3 reads as 0.
  expect([row.own_otherGroup.visible, row.own_criCounts.text, row.enemy_criCounts.text]).toEqual([true, "2", "0"]);
});
