/*
 * Plays the server for the festival panels and checks what they show and send. A test builds a
 * game from small tables, opens a panel, feeds it an answer and taps its rows. `game.sent()` hands
 * over the requests made since it was last called, so its calls also mark off the steps of a test,
 * and a bare call discards what came before.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { MsgHead } from "#protocol";
import { Holiday, HolidayPart } from "#protocol/requests/festivals";
import { byId, createTestGame } from "#runtime/testing/index";
import { Button } from "#uikit";
import type { RewardRow } from "../reward-row";
import { openPanel, told } from "../testing";
import { ChunJieActivityPanelUI, WuYiactivityPanel } from "./holiday-panel";
import type { ExchangeRow, SaleRow } from "./holiday-rows";
import { LimitedSummonUI } from "./limited-summon-ui";
import { WeekZhaoHuanUI } from "./week-zhao-huan-ui";

const errors = { err_code: { 4: { ErrorWords_l: "not yet" } } };
/**
 * Reduces reward rows to task, progress and state, which lets one comparison cover both their
 * content and their order.
 */
const shown = (rows: unknown) =>
  (rows as RewardRow[]).map((row) => [row.rewardTask.text, row.rewardProgress.text, row.state]);

// Reads the floating texts once so that leftovers from an earlier test don't count in the next.
beforeEach(() => void told());

test("the weekend's gifts: open ones first, each leads on or is claimed once", () => {
  // Ids run from 1 to 3 for the goals 5, 10 and 20.
  const rewards = [5, 10, 20].map((Summon_times, place) => ({ id: place + 1, Summon_times, Reward: 0 }));
  const game = createTestGame({ weekend_summon_reward: byId(rewards), ...errors });
  const panel = openPanel(game, WeekZhaoHuanUI);
  expect(game.sent()).toEqual([["DceWeekEndSummon", { type: 1 }]]);
  // Ten summons reach the goals 5 and 10, but id 1 is already claimed. That leaves 10 to claim and
  // 20 to work for, and 5 moves to the end.
  game.receive(MsgHead.DseWeekEndSummon, { type: 1, counts: 10, rewardlist: [1] });
  const rows = [
    ["招灵10次", "10/10", "claim"],
    ["招灵20次", "10/20", "go"],
    ["招灵5次", "10/5", "claimed"],
  ];
  expect(shown(panel.rewardGroup.rows)).toEqual(rows);
  const [claim] = panel.rewardGroup.rows as RewardRow[];
  // Two taps without an answer between them may cause one request only.
  game.stage.tap(claim.btnClaim);
  game.stage.tap(claim.btnClaim);
  expect(game.sent()).toEqual([["DceWeekEndSummon", { type: 2, param: 2 }]]);
  // The refusal carries no counts or claimed ids; the rows must stay as they were.
  game.receive(MsgHead.DseWeekEndSummon, { res: 4, type: 2 });
  expect([told(), shown(panel.rewardGroup.rows)]).toEqual([["not yet"], rows]);
});

/**
 * The server's windows name a visitor by `clientId`, so window 8 means spirit 2.
 */
const visit = {
  limit_summon_spirit: byId([
    { id: 1, clientId: 7, spiritId: 1 },
    { id: 2, clientId: 8, spiritId: 2 },
  ]),
  limit_summon_day: byId([1, 2, 3].map((id) => ({ id, gift: 0 }))),
};

// The first number is today, the list holds the server's state for each day. On day 2 with 1, 2, 0
// the first day is past and lost, the second can be claimed and the third is still to come. A day
// already taken stays claimed even when it is past.
test.each([
  [2, [1, 2, 0], ["lost", "claim", "later"]],
  [3, [3, 3, 2], ["claimed", "claimed", "claim"]],
  [1, [0, 0, 0], ["waiting", "later", "later"]],
  [3, [0, 3, 3], ["lost", "claimed", "claimed"]],
])("a visitor's gifts on day %i with the states %j", (index, state, days) => {
  const game = createTestGame(visit);
  game.receive(MsgHead.DsePushTblOpt, { datalist: [{ id: 8, startTime: "0", endTime: "9" }] });
  const panel = openPanel(game, LimitedSummonUI);
  expect(game.sent()).toEqual([["DceLimitSummonOpt", { optype: 1 }]]);
  game.receive(MsgHead.DseLimitSummonOpt, { optype: 1, index, state });
  expect([panel.day1, panel.day2, panel.day3].map((day) => day.state)).toEqual(days);
  // Only some cases have a gift to claim. The request carries no day, whichever button was tapped.
  const due = days.indexOf("claim");
  if (due < 0) return;
  game.stage.tap([panel.day1, panel.day2, panel.day3][due].btnGet);
  expect(game.sent()).toEqual([["DceLimitSummonOpt", { optype: 2 }]]);
});

test("nobody is asked about a visitor who isn't there", () => {
  const game = createTestGame(visit);
  // Window 9 fits neither `clientId` 7 nor 8.
  game.receive(MsgHead.DsePushTblOpt, { datalist: [{ id: 9, startTime: "0", endTime: "9" }] });
  openPanel(game, LimitedSummonUI);
  expect(game.sent()).toEqual([]);
});

/**
 * Each table has one plain and one special row: a task without and with a jump, a sale with a
 * daily and with a total limit, an exchange with and without a limit. In the sale and exchange
 * tables -1 stands for no such limit.
 */
const holiday = {
  integration_recharge: byId([
    { id: 1, recharge: 60, rechargegift: 0 },
    { id: 2, recharge: 300, rechargegift: 0 },
  ]),
  integration_challenge: byId([
    { id: 1, remarks_l: "look", times: 1, reawardid: 0 },
    { id: 2, remarks_l: "summon", times: 5, reawardid: 0, jump: ["game.ui.summon.SummonEntrance"] as const },
  ]),
  integration_sale: byId([
    { id: 1, costdiamonds: 50, totaltimes: -1, everytimes: 3, viplevel: -1, discount: 5, salegoods: 0 },
    { id: 2, costdiamonds: 90, totaltimes: 1, everytimes: 0, viplevel: 6, discount: 5, salegoods: 0 },
  ]),
  integration_activityitem: byId([
    { id: 1, type: 1124 },
    { id: 2, type: 1125 },
  ]),
  integration_exchange: byId([
    { id: 1, exchangeitem: 1, itemid: 9, scale: 1, countlimit: 2, ...price(3, 4) },
    { id: 2, exchangeitem: 1, itemid: 9, scale: 1, countlimit: -1, ...price(0, 4) },
  ]),
  item: byId([{ id: 9 }, { id: 1124 }, { id: 1125 }]),
  ...errors,
};

/**
 * A count of 0 means that this token isn't part of the price.
 */
function price(activityitemcounts1: number, activityitemcounts2: number) {
  return { activityitem1: 1, activityitemcounts1, activityitem2: 2, activityitemcounts2 };
}

/**
 * The lists are deliberately not in display order: the claimed tier comes before the open one, and
 * the open task before the one that can be claimed.
 */
const state = {
  rechargelist: [
    { id: 1, state: 2 },
    { id: 2, state: 0 },
  ],
  tasklist: [
    { id: 2, state: 0, param: 3 },
    { id: 1, state: 1, param: 1 },
  ],
  discountlist: [
    { id: 1, state: 0, param: 1 },
    { id: 2, state: 2, param: 1 },
  ],
  exchangelist: [
    { id: 1, state: 2, param: 2 },
    { id: 2, state: 0, param: 7 },
  ],
  totalrecharge: 100,
  exchangereddot: true,
};

test.each([
  [WuYiactivityPanel, "累计充值：300灵玉", "已充值：100/300灵玉", "3/5次"],
  [ChunJieActivityPanelUI, "累计充值300灵玉", "已充值100/300", "3/5次"],
])("a holiday's four parts: %o", (Panel, tier, recharged, done) => {
  const game = createTestGame(holiday);
  const panel = openPanel(game, Panel);
  game.receive(MsgHead.DseIntegrationOpt, { optype: Holiday.State, ...state });
  expect(shown(panel.recharges.rows)[0]).toEqual([tier, recharged, "go"]);
  expect(shown(panel.tasks.rows)).toEqual([
    ["look", "1/1次", "claim"],
    ["summon", done, "go"],
  ]);
  // The daily sale has used 1 of 3, so 2 are left. The other has used its single one, and shows
  // the privilege level in place of a discount.
  const sales = panel.sales.rows as SaleRow[];
  expect(sales.map((row) => [row.state, row.sum.text, row.tagText.text])).toEqual([
    ["up", "今天还剩2/3份", "5折"],
    ["soldout", "还剩0/1份", "特权6"],
  ]);
  // State 0 goes before state 2, so the unlimited exchange with its single price comes first. The
  // second has used 2 of 2: its button is off, and its two prices bring the plus sign.
  const exchanges = panel.exchanges.rows as ExchangeRow[];
  expect(exchanges.map((row) => [row.Today.text, row.plus.visible, row.buy.enabled])).toEqual([
    ["", false, true],
    ["还能换0/2次", true, false],
  ]);
  // The first two dots follow from the lists, where one task but no tier can be claimed. The last
  // two are flags in the message.
  const dots = [panel.recharge2, panel.challenge1, panel.discount2, panel.exchange2];
  expect(dots.map((dot) => dot.visible)).toEqual([false, true, false, true]);
});

test("a holiday's task leads to where it is done", () => {
  // The spy replaces the real jump, so only its target is recorded.
  const goTo = vi.spyOn(Button, "gotoPanel").mockReturnValue();
  const game = createTestGame(holiday);
  const panel = openPanel(game, WuYiactivityPanel);
  game.receive(MsgHead.DseIntegrationOpt, { optype: Holiday.State, ...state });
  game.stage.tap(panel.challenge);
  const [, summon] = panel.tasks.rows as RewardRow[];
  game.stage.tap(summon.btnClaim);
  expect([goTo.mock.lastCall?.[0], panel.onStage]).toEqual(["game.ui.summon.SummonEntrance", false]);
});

test.each([
  [WuYiactivityPanel, ["DceIntegrationOpt", { optype: 1 }]],
  [WeekZhaoHuanUI, ["DceWeekEndSummon", { type: 1 }]],
  [LimitedSummonUI, ["DceLimitSummonOpt", { optype: 1 }]],
])("who comes back to %o asks how it stands", (Panel, state) => {
  const game = createTestGame({ ...holiday, ...visit });
  game.receive(MsgHead.DsePushTblOpt, { datalist: [{ id: 8, startTime: "0", endTime: "9" }] });
  openPanel<WuYiactivityPanel | WeekZhaoHuanUI | LimitedSummonUI>(game, Panel);
  // Another panel is laid on top and released again. The requests made on opening are discarded
  // first, so what remains was caused by the return.
  const above = openPanel<WuYiactivityPanel | WeekZhaoHuanUI>(
    game,
    Panel === WeekZhaoHuanUI ? WuYiactivityPanel : WeekZhaoHuanUI,
  );
  game.sent();
  above.Release();
  game.stage.step(50);
  expect(game.sent()).toEqual([state]);
});

test("a sale is told when it is opened, is paid once for each answer, and outlives a bare refusal", () => {
  const game = createTestGame(holiday);
  const panel = openPanel(game, WuYiactivityPanel);
  game.receive(MsgHead.DseIntegrationOpt, { optype: Holiday.State, ...state });
  game.sent();
  const opened = ["DceIntegrationOpt", { optype: Holiday.Opened, acttype: HolidayPart.Sale }];
  game.stage.tap(panel.discount1);
  expect(game.sent()).toEqual([opened]);
  // The answer to an opening still updates the red dots, but must not cause another opening, or
  // the two would follow each other forever.
  game.receive(MsgHead.DseIntegrationOpt, { optype: Holiday.Opened, ...state, exchangereddot: false });
  expect([game.sent(), panel.exchange2.visible]).toEqual([[], false]);

  const buy = ["DceIntegrationOpt", { optype: Holiday.Buy, acttype: HolidayPart.Sale, param: 1, count: 1 }];
  const [good] = panel.sales.rows as SaleRow[];
  game.stage.tap(good.buygroup);
  // that is the answer to the opening
  game.receive(MsgHead.DseIntegrationOpt, { optype: Holiday.Opened, ...state });
  // The second tap stays without effect: the answer to the opening doesn't count as the answer to
  // the purchase.
  game.stage.tap(good.buygroup);
  expect(game.sent()).toEqual([buy]);
  // The refusal brings no lists, yet both sales are still there, and the open tab is reported
  // again.
  game.receive(MsgHead.DseIntegrationOpt, { res: 4, optype: Holiday.Buy });
  expect([told(), panel.sales.rows.length, game.sent()]).toEqual([["not yet"], 2, [opened]]);
  game.stage.step(50);
  // The answer gave the list new items, so the row is fetched anew. This tap is paid because the
  // first purchase has had its answer.
  game.stage.tap((panel.sales.rows as SaleRow[])[0].buygroup);
  game.receive(MsgHead.DseIntegrationOpt, { optype: Holiday.Buy, ...state });
  expect(game.sent()).toEqual([buy, opened]);
  // A refusal without `optype` ends before the tab is reported, so nothing is sent.
  game.receive(MsgHead.DseIntegrationOpt, { res: 4 });
  expect(game.sent()).toEqual([]);
});
