/*
 * Tests the event panels that list gifts to claim, mostly through tables of cases that run
 * different panels through the same steps. A test fills the config tables, opens a panel, lets the
 * server answer and then looks at the rows or at the requests sent. The shared rules are that
 * claimable gifts come first, that a double tap claims once, and that a panel closes when its
 * event ends. `game.sent()` and `told()` empty what they give back, so each check sees what is new
 * since the last.
 */
import { expect, test } from "vitest";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import type { RewardRow } from "../reward-row";
import { openPanel, told } from "../testing";
import { ActAllWelfare } from "./act-all-welfare";
import { ActTowerTargetMain } from "./act-tower-target-main";
import { ConsumeRebateUI } from "./consume-rebate-ui";
import { EveryEquipPanelUI } from "./every-equip-panel-ui";
import { GouYuHuiKuiPanel } from "./gou-yu-hui-kui-panel";
import { NanWangNightUI } from "./nan-wang-night-ui";
import { RechargeRebateUI } from "./recharge-rebate-ui";
import { SingleRechargeUI } from "./single-recharge-ui";
import { XieShouChengZhangUI } from "./xie-shou-cheng-zhang-ui";

const errors = { err_code: { 4: { ErrorWords_l: "not yet" } } };
/**
 * Reduces a row to its task, its progress and its state, which is what the player can tell rows
 * apart by.
 */
const shown = (rows: unknown) =>
  (rows as RewardRow[]).map((row) => [row.rewardTask.text, row.rewardProgress.text, row.state]);

test("what can be claimed comes first, and is claimed once for each answer", () => {
  const money = [10, 20, 30, 40].map((money, place) => [place + 1, { id: place + 1, money, gift: 0 }]);
  const game = createTestGame({ consumption_gift: Object.fromEntries(money), ...errors });
  const panel = openPanel(game, ConsumeRebateUI);
  expect(game.sent()).toEqual([["DceConsumptionGift", { optype: 1 }]]);
  // The four states belong to the rows by place: rows 1 and 4 can be claimed, 2 waits and 3 is
  // claimed. Row 2 stays waiting though 25 is more than 20, as the server's state decides and not
  // the score.
  game.receive(MsgHead.DseConsumptionGift, { optype: 1, score: 25, state: [2, 1, 3, 2] });
  expect(shown(panel.content.rows)).toEqual([
    ["累计花费10灵玉", "25/10", "claim"],
    ["累计花费40灵玉", "25/40", "claim"],
    ["累计花费20灵玉", "25/20", "waiting"],
    ["累计花费30灵玉", "25/30", "claimed"],
  ]);
  const button = (panel.content.rows[0] as RewardRow).btnClaim;
  game.stage.tap(button);
  game.stage.tap(button);
  expect(game.sent()).toEqual([["DceConsumptionGift", { optype: 2, param: 1 }]]);
  // A refusal is told, and it must not empty the list although it brings no states.
  game.receive(MsgHead.DseConsumptionGift, { res: 4 });
  expect([told(), panel.content.rows.length]).toEqual([["not yet"], 4]);
});

/**
 * One row that serves three tables, with the columns of each.
 */
const tier = {
  id: 1,
  money: 10,
  gift: 0,
  severgroup: 1,
  neednum: 10,
  Giftid1: 0,
  getNumber: 1,
  giftId: 0,
  rechargeId: 5,
};
const tables = {
  consumption_gift: { 1: tier },
  all_welfare: { 1: tier },
  single_recharge_data: { 1: tier },
  ...errors,
};
const one = { id: 1, cangettimes: 1 };

// For each panel: its answer's head, the name of its list, an answer that makes the gift claimable
// and one that doesn't. The welfare does the latter by leaving out `rechargenum`, so the 10 needed
// aren't reached.
test.each([
  [ConsumeRebateUI, MsgHead.DseConsumptionGift, "content", { optype: 1, state: [2] }, { optype: 1, state: [1] }],
  [
    ActAllWelfare,
    MsgHead.DseAllWelfare,
    "itemGroup",
    { type: 1, channel: 1, rechargenum: 10 },
    { type: 1, channel: 1 },
  ],
  [
    SingleRechargeUI,
    MsgHead.DseSingleRecharge,
    "content",
    { type: 1, rewardlist: [one] },
    { type: 1, rewardlist: [{ id: 1 }] },
  ],
] as const)(
  "%o asks again when its event ends meanwhile, and after a refused claim",
  (Panel, head, list, ready, over) => {
    const game = createTestGame(tables);
    // The casts are for the type checker; the panel opened is the one from the case.
    const panel = openPanel(game, Panel as typeof ConsumeRebateUI);
    const rows = () => panel[list as "content"].rows as RewardRow[];
    // The first request after opening is the question for the state, kept to compare the later
    // ones with.
    const [question] = game.sent();
    game.receive(head as typeof MsgHead.DseConsumptionGift, ready as object);
    game.stage.tap(rows()[0].btnClaim);
    expect(game.sent()).toHaveLength(1);
    // The claim is refused, so the panel asks how things stand.
    game.receive(head as typeof MsgHead.DseConsumptionGift, { res: 4 });
    expect(game.sent()).toEqual([question]);
    // a refused question isn't asked for ever
    game.receive(head as typeof MsgHead.DseConsumptionGift, { res: 4 });
    expect(game.sent()).toEqual([]);
    // A change of the event switches makes it ask once more, even though the last question was
    // refused.
    game.receive(MsgHead.DseFuncSwitch);
    expect(game.sent()).toEqual([question]);
    game.receive(head as typeof MsgHead.DseConsumptionGift, over as object);
    expect(rows()[0].state).not.toBe("claim");
  },
);

const three = (row: object) => Object.fromEntries([1, 2, 3].map((id) => [id, { id, ...row }]));
/**
 * Gives the states to ids 1, 2, 3 by place. The number is sent as `id` and as `taskid`, since the
 * messages differ in which one they use.
 */
const told3 = (...states: number[]) => states.map((state, place) => ({ id: place + 1, taskid: place + 1, state }));
/**
 * Goals of 10, 20, 30 and 40, where `Target1` is the lower end of each span: 1, 11, 21 and 31.
 */
const four = [1, 2, 3, 4].map((id) => [id, { id, Target: 10 * id, Target1: 10 * id - 9, GiftId: 0 }]);

/**
 * What one panel needs for the common test. `states` are the rows' states from top to bottom, and
 * `claim` is the request for the topmost row.
 */
interface TaskList {
  Panel: unknown;
  panelType?: number[];
  tables?: Parameters<typeof createTestGame>[0];
  list: string;
  answer: [head: unknown, fields: object];
  states: string[];
  claim: [name: string, fields: object];
}

// In the cases with `told3(2, 0, 1)` gift 3 is the claimable one, so it moves to the top and the
// claim has to carry 3, not the row's place. The last case counts its states from 1, where 2 can
// be claimed, so there gift 1 is on top. The order of the rest differs: two panels put claimed
// gifts before unfinished ones.
test.each<TaskList>([
  {
    Panel: EveryEquipPanelUI,
    tables: { day_day_equipment: three({ score: 5, gift: 0 }) },
    list: "content0",
    answer: [MsgHead.DseDayDayEquipment, { type: 1, rewardlist: told3(2, 0, 1) }],
    states: ["claim", "go", "claimed"],
    claim: ["DceDayDayEquipment", { type: 2, param: 3 }],
  },
  {
    Panel: RechargeRebateUI,
    list: "content",
    answer: [MsgHead.DseRechargeReward, { type: 1, rewardlist: told3(2, 0, 1) }],
    states: ["claim", "go", "claimed"],
    claim: ["DceRechargeReward", { type: 2, param: 3 }],
  },
  {
    Panel: ActTowerTargetMain,
    tables: { tower_target_data: three({ GiftID: 0, TowerTargets: 5 }) },
    list: "itemGroup",
    answer: [MsgHead.DseDevilTowerTarget, { type: 1, growuplist: told3(2, 0, 1) }],
    states: ["claim", "waiting", "claimed"],
    claim: ["DceDevilTowerTarget", { type: 2, param: 3 }],
  },
  {
    Panel: NanWangNightUI,
    tables: {
      tonight_task_base: { 1: { id: 1, startTime: [19, 5], endTime: [21, 45] } },
      tonight_task_data: three({ Taskname_l: "", Count: 3, Giftid: 0, Jumpto: ["-1"] }),
    },
    list: "rewardGroup",
    answer: [MsgHead.DseTonightTaskOpt, { type: 1, tasklist: told3(2, 0, 1) }],
    states: ["claim", "waiting", "claimed"],
    claim: ["DceTonightTaskOpt", { type: 2, taskid: 3 }],
  },
  {
    Panel: XieShouChengZhangUI,
    tables: { growup_data: three({ type: 2, title_l: "", liveness: 5, giftid: [0, 0] }) },
    list: "rewardGroup",
    answer: [MsgHead.DseGrowUpOpt, { type: 1, growuplist: told3(2, 0, 1) }],
    states: ["claim", "claimed", "go"],
    claim: ["DceGrowUpOpt", { type: 2, param: 3 }],
  },
  {
    Panel: GouYuHuiKuiPanel,
    panelType: [1],
    tables: { buy_vitality_repay: Object.fromEntries(four) },
    list: "sliding",
    answer: [MsgHead.DseBuyVitalityRepayOpt, { optype: 1, score: 15, state: [2, 3, 1, 1] }],
    states: ["claim", "claimed", "go", "go"],
    claim: ["DceBuyVitalityRepayOpt", { optype: 2, taskid: 1 }],
  },
])("$claim.0: what it tells stands in order, and is claimed by its number", ({ list, answer, ...event }) => {
  const game = createTestGame({ gift_data: {}, ...event.tables });
  const { panelType } = event;
  const panel = openPanel(game, event.Panel as typeof EveryEquipPanelUI, { panelType });
  game.receive(answer[0] as typeof MsgHead.DseDayDayEquipment, answer[1]);
  const rows = panel[list as "content0"].rows as RewardRow[];
  expect(rows.map(({ state }) => state)).toEqual(event.states);
  game.sent();
  // The second tap comes before any answer and must not send a second claim.
  game.stage.tap(rows[0].btnClaim);
  game.stage.tap(rows[0].btnClaim);
  expect(game.sent()).toEqual([event.claim]);
});

test("after a claim the next gift of the evening is in sight", () => {
  // Twelve rows make the list longer than its window, so that it can be scrolled at all.
  const ids = Array.from({ length: 12 }, (_, place) => place + 1);
  const row = { Taskname_l: "", Count: 1, Giftid: 0 };
  const game = createTestGame({
    tonight_task_base: { 1: { id: 1, startTime: [19, 5], endTime: [21, 45] } },
    tonight_task_data: Object.fromEntries(ids.map((id) => [id, { id, ...row }])),
    gift_data: {},
  });
  const panel = openPanel(game, NanWangNightUI);
  const tell = (type: number) =>
    game.receive(MsgHead.DseTonightTaskOpt, { type, tasklist: ids.map((id) => ({ id, state: 1 })) });
  tell(1);
  game.stage.step(100);
  panel.scroller.scrollV = 200;
  // Makes sure that the list really was scrolled; otherwise the 0 at the end would prove nothing.
  expect(panel.scroller.scrollV).toBe(200);
  // Type 2 is the answer to a claim, and it brings the list back to the top.
  tell(2);
  expect(panel.scroller.scrollV).toBe(0);
});

test("the second edition of growing up has gifts of its own", () => {
  const gifts = { 1: { GiftID: 101, Type: 4, Item: 0, Count: 7 }, 2: { GiftID: 102, Type: 4, Item: 0, Count: 8 } };
  const game = createTestGame({
    growup_data: { 1: { id: 1, type: 1, title_l: "", liveness: 5, giftid: [101, 102] } },
    funcswitch_client: { 222002: { id: 222002 } },
    gift_data: gifts,
  });
  // With this switch on, the second number of `giftid` counts, so the row's gift is 102 and not
  // 101.
  game.receive(MsgHead.DseFuncSwitch, { funcswitch: [{ id: 222002, endtime: "99999999999" }] });
  const panel = openPanel(game, XieShouChengZhangUI);
  game.receive(MsgHead.DseGrowUpOpt, { type: 1, growuplist: [{ taskid: 1, state: 1 }] });
  expect((panel.rewardGroup.rows[0] as RewardRow).data.gift).toBe(102);
});

test("the second list of the server's welfare is for those who recharged, and is claimed once for each answer", () => {
  const game = createTestGame({ all_welfare: { 1: tier } });
  const panel = openPanel(game, ActAllWelfare);
  // The tab is changed before the server has said anything, which the panel has to bear.
  game.stage.tap(panel.tab_1);
  // Sends a state with or without an own recharge, taps the first gift twice and gives back the
  // requests. The state's answer also frees the row for a new claim.
  const claim = (hasrecharge: boolean) => {
    game.receive(MsgHead.DseAllWelfare, { type: 1, channel: 1, rechargenum: 10, hasrecharge });
    game.sent();
    for (let i = 0; i < 2; i++) game.stage.tap((panel.itemGroup.rows[0] as RewardRow).btnClaim);
    return game.sent();
  };
  expect([claim(false), claim(true)]).toEqual([[], [["DceAllWelfare", { type: 3, param: 1 }]]]);
});

// An event can end in two ways: the clock passes its `endtime`, here 1000 + 60 against 1050, or
// the server sends switches without it.
test.each([
  [ConsumeRebateUI, 330001, () => (Config.ServerTimer += 60)],
  [ActAllWelfare, 440001, (game: TestGame) => game.receive(MsgHead.DseFuncSwitch)],
])("%o closes with a word when its event ends meanwhile", (Panel, id, end) => {
  const game = createTestGame(tables);
  Config.ServerTimer = 1000;
  game.receive(MsgHead.DseFuncSwitch, { funcswitch: [{ id, starttime: "1", endtime: "1050", showposition: 1 }] });
  const panel = openPanel(game, Panel as typeof ConsumeRebateUI);
  told();
  end(game);
  // The end is noticed as time goes on, so a second has to pass before the panel is gone.
  game.stage.step(1000);
  expect([panel.onStage, told()]).toEqual([false, ["来晚一步，已经收摊了"]]);
});

test("an event whose number is the server's own keeps its panel open as long as it runs", () => {
  const game = createTestGame({
    sweep_repay: Object.fromEntries(four),
    funcswitch_client: {
      770001: { id: 770001, PanelID: ["game.ui.activity.GouYuHuiKuiPanel", "1"] },
      780001: { id: 780001, PanelID: ["game.ui.activity.GouYuHuiKuiPanel", "2"] },
    },
  });
  Config.ServerTimer = 1000;
  // Two events share one panel class and are told apart by the "1" or "2" in `PanelID`. The panel
  // is opened with type 2, so 780001 is the one that counts.
  const funcswitch = [
    { id: 770001, endtime: "9999" },
    { id: 780001, endtime: "1050" },
  ];
  game.receive(MsgHead.DseFuncSwitch, { funcswitch });
  const panel = openPanel(game, GouYuHuiKuiPanel, { panelType: [2] });
  game.stage.step(3000);
  expect(panel.onStage).toBe(true);
  Config.ServerTimer += 60;
  game.stage.step(1000);
  // At 1060 the event 770001 is still running, so the panel must have closed for its own event's
  // end at 1050.
  expect([panel.onStage, told()]).toEqual([false, ["来晚一步，已经收摊了"]]);
});

// The goals are 10, 30, 60 and 100. A score of 15 lacks 30 - 15 = 15, and a score of 30 has
// reached its goal and lacks 30 for the next. From 100 on nothing is missing, and the bar stays at
// its full 656.
test.each([
  [0, "10", 0],
  [15, "15", 102],
  [30, "30", 246],
  [100, undefined, 656],
  [150, undefined, 656],
])("with a score of %i, %s are missing for the next gift", (score, missing, length) => {
  const goals = [10, 30, 60, 100];
  // Each span starts one above the goal before it: 0 to 10, 11 to 30, 31 to 60, 61 to 100.
  const tiers = goals.map((Target, place) => [
    place + 1,
    { id: place + 1, Target, Target1: place ? goals[place - 1] + 1 : 0, GiftId: 0 },
  ]);
  const game = createTestGame({ sweep_repay: Object.fromEntries(tiers) });
  const panel = openPanel(game, GouYuHuiKuiPanel, { panelType: [2] });
  game.receive(MsgHead.DseSweepRepayOpt, { optype: 1, score, state: [3, 2, 1, 1] });
  // Reads the number out of the title, or gives undefined when the hint is hidden.
  expect(panel.remaining.visible ? /再扫(\d+)回/.exec(panel.titileText.text)?.[1] : undefined).toBe(missing);
  expect(panel.progress0.height).toBe(length);
});

test("a gift that can be had several times says how often", () => {
  const game = createTestGame({
    single_recharge_data: { 1: { id: 1, rechargeId: 5, getNumber: 3, giftId: 0 } },
    recharge_data: { 5: { id: 5, number: 60 } },
  });
  const panel = openPanel(game, SingleRechargeUI);
  // Draws the gift after `rewardtimes` claims with `cangettimes` more on offer, and drops the task
  // text from the result.
  const draw = (cangettimes: number, rewardtimes: number) => {
    game.receive(MsgHead.DseSingleRecharge, { type: 1, rewardlist: [{ id: 1, cangettimes, rewardtimes }] });
    return shown(panel.content.rows)[0].slice(1);
  };
  // Three times in all, one of them had: one can be claimed out of the two that are left. After
  // the third the gift is claimed, even if `cangettimes` still says 1.
  expect(draw(1, 1)).toEqual(["已领1次 可领1/2", "claim"]);
  expect(draw(1, 3)).toEqual(["", "claimed"]);
  expect(draw(0, 0)).toEqual(["可领0/3", "go"]);
});
