/*
 * Plays server messages into a test game and checks what the offer panels and icons show and send.
 * The tests build their own game with the config rows they need, open a panel or make an icon, and
 * then feed answers in order, as later ones build on the state left by earlier ones. Reading told
 * or game.sent also empties it, so an expectation covers what happened since the last reading.
 * Times are set relative to now, or the clock is fixed by a heartbeat.
 */
import { expect, test, vi } from "vitest";
import { Image, type Label } from "#engine";
import { Config, Dates } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame } from "#runtime/testing/index";
import { EntryStatus } from "#screens/home/entry";
import { answer, openPanel, told } from "../testing";
import { ActDoubleResetUI } from "./act-double-reset-ui";
import { FirstRechargePanel } from "./first-recharge-panel";
import { GratefulGiftIcon } from "./grateful-gift-icon";
import { GratefulGiftMain } from "./grateful-gift-main";
import { HuntMasterUI } from "./hunt-master-ui";
import "./chip-number";
import { SuitReward, SuitRewardBuy, type SuitRewardItem } from "./suit-reward";
import { TimeGiftIcon } from "./time-gift-icon";
import { TimeGiftMain } from "./time-gift-main";
import { YiYeBaoFuPanelUI } from "./yi-ye-bao-fu-panel-ui";

/**
 * Different words for each code, so that the text on the screen tells which refusal was given.
 */
const errors = { err_code: { 4: { ErrorWords_l: "not yet" }, 1000049: { ErrorWords_l: "yours already" } } };
/**
 * Whole seconds, from which start and end times are built before they are sent as strings.
 */
const now = () => Math.floor(Dates.GetServerTime());

// The first two labels follow summoney after operation 1 and read 0 after operation 2; the third
// follows getmoney in both cases.
test.each([
  { optype: 1, summoney: 300, getmoney: 0, shown: ["300", "300", "0"] },
  { optype: 2, summoney: 300, getmoney: 300, shown: ["0", "0", "300"] },
  { optype: 1, summoney: 300, getmoney: 300, shown: ["300", "300", "300"] },
  { optype: 2, summoney: 0, getmoney: 0, shown: ["0", "0", "0"] },
])("returns of $summoney, $getmoney taken, read $shown after operation $optype", ({ shown, ...state }) => {
  const game = createTestGame(errors);
  const panel = openPanel(game, YiYeBaoFuPanelUI);
  expect(panel.btnget.enabled).toBe(false);
  game.receive(MsgHead.DseOneGetMoreOpt, { ...state, showed: true });
  // This refusal carries no amounts. The numbers drawn before it must stay, and the button must be
  // usable again.
  game.receive(MsgHead.DseOneGetMoreOpt, { optype: 2, res: 4 });
  expect([panel.have1.text, panel.have2.text, panel.have3.text]).toEqual(shown);
  expect([told(), panel.btnget.enabled]).toEqual([["not yet"], true]);
});

// The first tier needs 60, the second 300. With 80 recharged the first is reached and 0 are
// missing; once it is taken, 300 - 80 = 220 are missing for the second.
test.each([
  { progress: 0, hasgetid: [], missing: "60", isReady: false },
  { progress: 80, hasgetid: [], missing: "0", isReady: true },
  { progress: 80, hasgetid: [1], missing: "220", isReady: false },
])(
  "with $progress recharged and $hasgetid taken, $missing are missing for thanks",
  ({ missing, isReady, ...state }) => {
    const tiers = { 1: { id: 1, Cashcount: 60, Reward: 0 }, 2: { id: 2, Cashcount: 300, Reward: 0 } };
    const game = createTestGame({ grateful_feedback: tiers, ...errors });
    const panel = openPanel(game, GratefulGiftMain);
    game.receive(MsgHead.DseGratefulFeedback, { type: 1, ...state });
    expect([panel.cashcountTxt.text, panel.getBtn.visible, panel.rechargeBtn.visible]).toEqual([
      missing,
      isReady,
      !isReady,
    ]);
    // a refusal may know better
    game.receive(MsgHead.DseGratefulFeedback, { type: 2, res: 4, progress: 100, hasgetid: [1] });
    // The refusal reports 100 recharged and tier 1 as taken, so the panel moves on to 300 - 100 =
    // 200 in spite of the error.
    expect([told(), panel.cashcountTxt.text]).toEqual([["not yet"], "200"]);
    // With both tiers taken, a third row is looked for and not found, which closes the panel.
    game.receive(MsgHead.DseGratefulFeedback, { type: 2, hasgetid: [1, 2] });
    expect(panel.onStage).toBe(false);
  },
);

// The icon needs state 3 and a row after the last taken one. Nothing taken counts like [1], so
// both look for row 2, while [1, 2] looks for row 3.
test.each([
  [[], 3, EntryStatus.Shown],
  [[1], 3, EntryStatus.Shown],
  [[1], 2, EntryStatus.Hidden],
  [[1, 2], 3, EntryStatus.Hidden],
])(
  "with %j taken and the first recharge's gift in state %i, the icon for thanks is in state %i",
  (hasgetid, state, wanted) => {
    const game = createTestGame({ grateful_feedback: { 1: { id: 1 }, 2: { id: 2 } } });
    game.receive(MsgHead.DseGratefulFeedback, { hasgetid });
    game.receive(MsgHead.DseFirstRechargeData, { state });
    // GetStatus needs no home screen, as it reads stored messages and config alone; the icon is
    // never loaded here.
    expect(new GratefulGiftIcon().GetStatus()).toBe(wanted);
  },
);

// Marks count for others, the start time for the player. That is why [2] with "99" shows nothing,
// and [1] shows nothing either when the badge is the player's own and the time is "0".
test.each([
  [[3, 1], false, "0", true],
  [[2], false, "99", false],
  [null, false, "99", false],
  [null, true, "99", true],
  [[1], true, "0", false],
])("the marks %j, own: %s, bought at %s: a badge %s", (marks, isOwn, buffstarttime, isShown) => {
  const game = createTestGame();
  game.receive(MsgHead.DseGuardianMaster, { buffstarttime });
  const image = new Image();
  expect(HuntMasterUI.RegistHuntMasterLogo(marks, image, isOwn)).toBe(isShown);
  expect(image.visible).toBe(isShown);
});

// The first offer is one second past its three days. The second is still running, but it has been
// bought, so the other refusal is given.
test.each([
  [3 * 86_400 + 1, "0", "来晚一步，已经收摊了"],
  [60, "5", "yours already"],
])("an offer that began %i seconds ago, bought at %s, isn't sold: %s", (ago, buffstarttime, words) => {
  const terms = { 1: { id: 1, keepDays: 3, giftId: 1 } };
  // Two entries under the same gift, because the panel reads a first and a second thing from it.
  const gifts = [1, 2].map((Item) => ({ GiftID: 1, Type: 1, Item, Count: 1 }));
  const game = createTestGame({
    guardian_master_base_data: terms,
    gift_data: Object.fromEntries(gifts.entries()),
    ...errors,
  });
  const panel = openPanel(game, HuntMasterUI);
  game.receive(MsgHead.DseGuardianMaster, { starttime: String(now() - ago), buffstarttime });
  game.stage.tap(panel.btnRecharge);
  expect(told()).toEqual([words]);
});

test.each([
  [100050001, /^还剩01:02:0\d$/, true],
  [100070001, /^还剩01:02:0\d$/, false],
  [100060001, /^\d+\/\d+\/\d+ \d+:\d\d开始$/, true],
  [100080001, /^\d+\/\d+\/\d+ \d+:\d\d开始$/, false],
  [100050002, "", true],
])("the notice of %i reads %s", (id, words, isCash) => {
  const game = createTestGame();
  // The end is 3729 seconds away, which is 01:02:09. The patterns leave the last digit open, as
  // the clock may move on before the text is read.
  const window = { startTime: String(now() + 99), endTime: String(now() + 3729) };
  game.receive(MsgHead.DsePushTblOpt, { datalist: [{ id, ...window }] });
  const panel = openPanel(game, ActDoubleResetUI, { panelType: [id] });
  expect(panel.time.text).toMatch(words);
  expect([panel.gouyu.visible, panel.liquan.visible]).toEqual([isCash, !isCash]);
});

const packs = {
  gift_data: {},
  timed_gift: { 1: { id: 1, Price: 388, GiftID: 0 }, 2: { id: 2, Price: 188, GiftID: 0 } },
};
/**
 * Reads the chips from the highest place to the lowest, which gives hours, minutes and seconds as
 * six digits. The label is the last child of a chip.
 */
const digits = (panel: TimeGiftMain) =>
  [5, 4, 3, 2, 1, 0].map((place) => (panel[`chip_${place as 0}`].children.at(-1) as Label).text).join("");

test("a timed pack that comes after the login opens by itself once the player comes home and nothing else is open", async () => {
  const game = createTestGame(packs);
  const icon = new TimeGiftIcon();
  const RightMenu = { RegistActivity: vi.fn(), UnregistActivity: vi.fn() };
  // OnUpdate writes the remaining time to leftTimeTxt_0 and would fail without it.
  icon.mainFace = { leftTimeTxt_0: {}, RightMenu } as never;
  // Receives the given offers, runs one update of the icon, waits, and says whether the pack's
  // panel is open. Without ids it just updates and waits.
  const opensAfter = async (...ids: number[]) => {
    for (const timegiftid of ids) game.receive(MsgHead.DseTimeLimitGiftData, { timegiftid, endtime: `${now() + 99}` });
    icon.OnUpdate();
    await game.stage.wait(400);
    return Game.Module.Get(TimeGiftMain).onStage;
  };
  // Pack 2 is on offer at the end, but the icon becomes due in OnLoad, which hasn't run yet.
  expect(await opensAfter(1, 0, 2)).toBe(false);
  icon.OnLoad();
  const other = openPanel(game, HuntMasterUI);
  // The other panel holds the pack back without using it up: the icon stays due and opens it at
  // the next free update.
  expect(await opensAfter()).toBe(false);
  other.Release();
  expect(await opensAfter()).toBe(true);
  Game.Module.Get(TimeGiftMain).Release();
  // Opening the panel has cleared the mark for a new offer, so loading the icon again doesn't make
  // it due a second time.
  icon.OnLoad();
  expect(await opensAfter()).toBe(false);
});

// 99.5 hours still fit into two digits, so no days are shown. 120.5 hours become five days and
// 00:30, or 00:29 once a second has gone by.
test.each([
  [99 * 3600 + 1800, "", /^99(30|29)/],
  [120 * 3600 + 1800, "5天", /^00(30|29)/],
])("a timed pack that ends in %i seconds shows the days '%s'", (left, days, time) => {
  const game = createTestGame(packs);
  game.receive(MsgHead.DseTimeLimitGiftData, { timegiftid: 2, endtime: String(now() + left) });
  const panel = openPanel(game, TimeGiftMain);
  expect([panel.days.visible ? panel.days.text : "", digits(panel)]).toEqual([days, expect.stringMatching(time)]);
});

test("a timed pack counts down to its own end, whatever is on offer next, and isn't sold later", () => {
  const game = createTestGame(packs);
  game.receive(MsgHead.DseHeartbeat, { time: 10_000 });
  // The heartbeat has put the clock at 10,000, so 3725 seconds are left, which is 01:02:05.
  game.receive(MsgHead.DseTimeLimitGiftData, { timegiftid: 2, endtime: String(10_000 + 3600 + 125) });
  const panel = openPanel(game, TimeGiftMain);
  expect(digits(panel)).toMatch(/^01020[45]$/);
  game.receive(MsgHead.DseTimeLimitGiftData, { timegiftid: 1, endtime: "99999" });
  game.stage.step(400);
  // Pack 1 is on offer now, yet the open panel keeps the price and the end of pack 2.
  expect([panel.buyBtn.label, digits(panel)]).toEqual(["188", expect.stringMatching(/^01020[45]$/)]);
  game.stage.tap(panel.buyBtn);
  // The ids differ, so the tap is turned away before any question about the price, and nothing is
  // sent.
  expect([told(), game.sent()]).toEqual([["来晚一步，已经收摊了"], []]);
  // The id fits again, but the end lies before the clock. The time is shown as zeros, and the
  // deadline alone stops the sale.
  game.receive(MsgHead.DseTimeLimitGiftData, { timegiftid: 2, endtime: "9999" });
  expect(digits(openPanel(game, TimeGiftMain))).toBe("000000");
  game.stage.tap(panel.buyBtn);
  expect([told(), game.sent()]).toEqual([["来晚一步，已经收摊了"], []]);
});

test("a timed pack stays on offer after a refusal, and is paid for once", async () => {
  const game = createTestGame({ timed_gift: { 2: { id: 2, Price: 188, GiftID: 0 } }, ...errors });
  // 200 in cash is enough for the price of 188.
  game.receive(MsgHead.DseUserInfo, { currency: { cash: 200 } });
  game.receive(MsgHead.DseTimeLimitGiftData, { timegiftid: 2, endtime: String(now() + 99) });
  const panel = openPanel(game, TimeGiftMain);
  game.stage.tap(panel.buyBtn);
  await answer(game, true);
  game.stage.tap(panel.buyBtn);
  await answer(game, true);
  // Two taps, both confirmed, must lead to a single request while the answer is outstanding.
  expect(game.sent()).toEqual([["DceTimeLimitGiftData", { type: 2 }]]);
  game.receive(MsgHead.DseTimeLimitGiftData, { type: 2, res: 4 });
  expect([told(), panel.onStage]).toEqual([["not yet"], true]);
  // The refusal named no pack. The label shows that the stored offer has survived it, as a newly
  // opened panel reads its price from there.
  expect(openPanel(game, TimeGiftMain).buyBtn.label).toBe("188");
});

test("clothes: what is sold out, how many one can have, and an event that ends meanwhile", () => {
  // A limit of -1 stands for no limit, and checkhave 0 leaves the bag out of account. The rows
  // below override what they need to.
  const base = { type: 1, itemtype: 1, itemid: 5, costitemid: 6, costcount: 10, limittimes: -1, checkhave: 0 };
  const game = createTestGame({
    suit_exchange: {
      1: { ...base, id: 1, rank: 3 },
      2: { ...base, id: 2, rank: 1, limittimes: 3, checkhave: 1 },
      3: { ...base, id: 3, rank: 2 },
    },
    err_code: {
      1000051: { ErrorWords_l: "too dear" },
      1000052: { ErrorWords_l: "no more" },
      21: { ErrorWords_l: "over" },
    },
  });
  game.receive(MsgHead.DseHeartbeat, { time: 1000 });
  // The parameters are read as price 68, kind of goods 1 and material 6. Three of them are needed
  // for the material to be sold.
  const event = { id: 481001, starttime: "999", endtime: "9999", showposition: 1, param: ["68", "1", "6"] };
  game.receive(MsgHead.DseFuncSwitch, { funcswitch: [event] });
  game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 1, index: 6, amount: 45 }] } });
  const panel = openPanel(game, SuitReward, { panelType: [481001] });
  game.receive(MsgHead.DseSuitExchangeOpt, {
    type: 1,
    exchangelist: [{ id: 1 }, { id: 2, count: 3 }, { id: 3, count: -1 }],
  });
  // The rows are sorted by rank: 2, 3, 1. Good 2 has used up 3 of 3, good 3 is closed by its
  // negative count though it has no limit, and good 1 can be had.
  expect((panel.groupItems.rows as SuitRewardItem[]).map(({ data, state }) => [data.cfg.id, state])).toEqual([
    [2, "soldout"],
    [3, "soldout"],
    [1, "up"],
  ]);

  game.stage.tap((panel.groupItems.rows[2] as SuitRewardItem).moneyType);
  game.stage.step(400);
  const dialog = Game.Module.Get(SuitRewardBuy);
  // Drops the requests sent so far, so that the next reading holds the purchase alone.
  game.sent();
  game.stage.tap(dialog.plus10Btn);
  // 45 of the material pay for four at 10 each, so ten more are cut down to 4 for 40. The good has
  // no limit, hence the words about the price.
  expect([told(), dialog.curNumberTxt.text, dialog.moneyNumber.text]).toEqual([["too dear"], "4", "40"]);
  game.stage.tap(dialog.btnConfirm);
  expect(game.sent()).toEqual([["DceSuitExchangeOpt", { type: 3, param: 1, count: 4 }]]);
  game.receive(MsgHead.DseSuitExchangeOpt, { res: 21 });
  // A refused answer leaves the goods as they were, so the three rows remain. The dialog was
  // closed by the confirmation already.
  expect([told(), panel.groupItems.rows.length, dialog.onStage]).toEqual([["over"], 3, false]);
  game.stage.tap(panel.btnBuy);
  game.stage.step(400);
  expect(dialog.moneyNumber.text).toBe("68");
  dialog.Release();
  // This answer replaces the whole list with good 2, of which 3 - 1 = 2 are left.
  game.receive(MsgHead.DseSuitExchangeOpt, { type: 1, exchangelist: [{ id: 2, count: 1 }] });
  game.stage.tap((panel.groupItems.rows[0] as SuitRewardItem).moneyType);
  game.stage.step(400);
  // fewer are left than could be paid for
  game.stage.tap(dialog.plus10Btn);
  expect([told(), dialog.curNumberTxt.text]).toEqual([["no more"], "2"]);
  dialog.Release();
  // the last ones come to the bag after their answer
  game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 1, index: 5, amount: 2 }] } });
  // Good 2 also counts what is owned: 3 - 1 bought - 2 in the bag = 0, without another answer from
  // the server.
  expect((panel.groupItems.rows[0] as SuitRewardItem).state).toBe("soldout");
  game.stage.tap(panel.btnBuy);
  game.stage.step(400);
  // Without the event in the list both panels have to go, the dialog along with the shop that
  // opened it.
  game.receive(MsgHead.DseFuncSwitch);
  game.stage.step(1000);
  expect([told(), panel.onStage, dialog.onStage]).toEqual([["来晚一步，已经收摊了"], false, false]);
});

test("the first recharge's gift: how to get it, claimed once, refused, taken; and nothing of it under review", () => {
  const game = createTestGame({ gift_data: {}, ...errors });
  const panel = openPanel(game, FirstRechargePanel);
  // In this order: the way to recharge, the claim, and the sign that it is taken. States 1, 2 and
  // 3 show one of them each.
  const parts = () => [panel.rechargeBtn, panel.getBtn, panel.taken].map(({ visible }) => visible);
  game.receive(MsgHead.DseFirstRechargeData, { type: 1, state: 1 });
  expect(parts()).toEqual([true, false, false]);
  game.receive(MsgHead.DseFirstRechargeData, { type: 1, state: 2 });
  game.sent();
  game.stage.tap(panel.getBtn);
  // The second tap comes before the answer and must not send a second claim.
  game.stage.tap(panel.getBtn);
  expect(game.sent()).toEqual([["DceFirstRechargeData", { type: 2 }]]);
  game.receive(MsgHead.DseFirstRechargeData, { type: 2, res: 4 });
  // The refusal carries no state, so the gift can still be claimed afterwards.
  expect([told(), parts()]).toEqual([["not yet"], [false, true, false]]);
  game.receive(MsgHead.DseFirstRechargeData, { type: 2, state: 3 });
  expect(parts()).toEqual([false, false, true]);
  // The flag belongs to Config and not to this game, so it has to be set back at the end. While it
  // is on, the panel doesn't open and asks for nothing.
  Config.IsAudit = true;
  expect([openPanel(game, FirstRechargePanel).onStage, game.sent()]).toEqual([false, []]);
  Config.IsAudit = false;
});
