/*
 * Plays whole draws against a test game: a tap or a stroke sends a request, a made-up server
 * message answers it, and the panels that come up are checked. Importing the results module
 * registers the listener that opens them. Each test starts with fresh tables and released panels,
 * then sets the purse with `own`, opens the entrance with `enter` and answers with `reply`. What
 * has been sent and told is taken out as it is read, so each check sees only what is new.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { type BaseControl, Controller, Dates } from "#framework";
import { type MDropData, MsgHead } from "#protocol";
import { Game, Socket } from "#runtime";
import { createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { MultipleRewards } from "#uikit";
import { answer, openPanel, told } from "../testing";
import { CheckCostEnough } from "./prices";
import { SummonEntrance } from "./summon-entrance";
import { SummonScrawl } from "./summon-scrawl";
import { SummonScrawlXianYu } from "./summon-scrawl-xian-yu";
import { SummonSpiritGet } from "./summon-spirit-get";
import { SummonSpiritGetNormal } from "./summon-spirit-get-normal";
import { SummonSpiritGetXianYu } from "./summon-spirit-get-xian-yu";
import { SummonSpiritsItem } from "./summon-spirits-item";
import { SummonSpiritsResult } from "./summon-spirits-result";
import { SummonSpiritsResultNormal } from "./summon-spirits-result-normal";
import "./results";

let game: TestGame;

/**
 * Pools and spirits have separate tables, so 1 and 2 may stand for both.
 */
const [Plain, Wish, Limited] = [1, 2, 9];
const [Owl, Fox] = [1, 2];
const [Paper, Order] = [1014, 1015];

/** One paper or 100 points of friendship; ten times as much for ten. */
const price = (draw: string, item: number, count: number, type: number, id: number, more: number) => ({
  [`${draw}ConsumeTypeFirst`]: 1,
  [`${draw}ConsumeIdFirst`]: item,
  [`${draw}ConsumeNumberFirst`]: count,
  [`${draw}ConsumeTypeSecond`]: type,
  [`${draw}ConsumeIdSecond`]: id,
  [`${draw}ConsumeNumberSecond`]: more,
});
/**
 * Only the plain pool has a free draw. The second price is given by type and currency, so each
 * pool can ask for another one.
 */
const pool = (id: number, summonSort: number, summonType: number, item: number, type: number, currency: number) => ({
  id,
  summonSort,
  summonType,
  freeSummon: id === Plain ? 1 : 0,
  freeSummonNumebei: 5,
  ...price("once", item, 1, type, currency, 100),
  ...price("times", item, 10, type, currency, 1000),
});
/**
 * A grade of 2 has no entrance in `SpiritArrival`, so the figure rises at once and the waits below
 * can be short.
 */
const spirit = (id: number, Name_l: string) => ({ id, Name_l, Grade: 2, SpiritsModelId: 1, Talent: "1", Quality: "3" });

const panels = [
  SummonEntrance,
  SummonScrawl,
  SummonScrawlXianYu,
  SummonSpiritGet,
  SummonSpiritGetNormal,
  SummonSpiritGetXianYu,
  SummonSpiritsResult,
  SummonSpiritsResultNormal,
];

beforeEach(() => {
  game = createTestGame({
    summon_expend_data: {
      [Plain]: pool(Plain, 1, 1, Paper, 9, 4),
      [Wish]: pool(Wish, 2, 2, Order, 2, 0),
      [Limited]: pool(Limited, 3, 2, Order, 2, 0),
    },
    global_options: { 102: { Num: 1000 } },
    spirits_data: { [Owl]: spirit(Owl, "owl"), [Fox]: spirit(Fox, "fox") },
    spirits_model: { 1: { SpiritsModel: "figure" } },
    talent: { 1: {} },
    err_code: {
      1000021: { ErrorWords_l: "no friends" },
      1000022: { ErrorWords_l: "no cash" },
      4: { ErrorWords_l: "not now" },
    },
  });
  // A panel is one instance that `Game.Module.Get` hands out again and again, so one left open
  // would still be on the stage in the next test.
  for (const Panel of panels) Game.Module.Get<BaseControl>(Panel).Release();
});

const own = (papers: number, orders: number) =>
  game.receive(MsgHead.DseStorageList, {
    type: 1,
    items: [
      { tid: Paper, amount: papers },
      { tid: Order, amount: orders },
    ],
  });

/**
 * The pools come out of order and with an id that has no row, 404; the entrance has to sort them
 * and do without that one. By default the next free draw is far off, while "0" makes it free now.
 */
const tell = (progress = 0, next_free = "99999999999") =>
  game.receive(MsgHead.DseSummonInterface, {
    pools: [Limited, Plain, 404, Wish].map((id) => ({ id, next_free })),
    progress,
    limitspirit: Fox,
  });

/** The panel on its pool. */
function enter(place: number): SummonEntrance {
  // Places count from 1 in the order of `summonSort`: 1 is the plain pool, 2 the wish and 3 the
  // limited one. Reading what was sent at the end drops the requests made by opening.
  const panel = openPanel(game, SummonEntrance, { panelType: [place] });
  tell();
  game.sent();
  return panel;
}

const drops = (...ids: number[]): Partial<MDropData>[] => ids.map((index) => ({ type: 5, index, amount: 1 }));
/**
 * Without a code the answer counts as a success.
 */
const reply = (id: number, mode: number, ...ids: number[]) =>
  game.receive(MsgHead.DseSummon, { id, mode, list: { drops: drops(...ids) } });

/** After each draw the pools are asked for as well. */
const draws = () => game.sent().filter(([name]) => name !== "DceSummonInterface");

/** From the light, over the board; the light takes it in. */
async function draw(board: SummonScrawl | SummonScrawlXianYu, ms = 2500): Promise<void> {
  // A stroke counts only if it begins inside `touchBegin`, so the drag starts from its middle. The
  // default wait outlasts the shrinking and both clips, after which the request goes out; a
  // shorter one stops in between.
  await game.stage.wait(200);
  const { x, y } = game.stage.middleOf(board.touchBegin);
  game.stage.drag({ x, y }, { x: x + 100, y: y - 300 });
  await game.stage.wait(ms);
}

test("a plain pool answers at once, and once for each answer", async () => {
  own(1, 0);
  const panel = enter(1);
  game.stage.tap(panel.btnSummon1);
  game.stage.tap(panel.btnSummon1);
  // The second tap came before the answer and sent nothing.
  expect(game.sent()).toEqual([["DceSummon", { id: Plain, mode: 1 }]]);
  // the carousel has been turned meanwhile
  panel.customScroller.SetSelectedIndex(1);
  reply(Plain, 1, Owl);
  // In `SpiritReveal` the figure rises in three steps of 300 ms, and the texts appear only after
  // that.
  await game.stage.wait(1200);
  const reveal = Game.Module.Get(SummonSpiritGetNormal);
  expect([reveal.labelName.text, reveal.singleSummon.visible]).toEqual(["owl", true]);
  own(0, 0);
  game.stage.tap(reveal.summonAgain);
  expect([told(), draws()]).toEqual([["no friends"], []]);
});

test("the pools and the codex may tell after the answer what a draw has changed", async () => {
  own(0, 0);
  const panel = enter(1);
  tell(0, "0");
  game.stage.tap(panel.btnSummon1);
  reply(Plain, 1, Owl);
  // The purse is empty, so this draw went out only because it was free. The pools are asked for
  // once the answer is there.
  expect(game.sent()).toEqual([
    ["DceSummon", { id: Plain, mode: 1 }],
    ["DceSummonInterface", {}],
  ]);
  await game.stage.wait(1200);
  const reveal = Game.Module.Get(SummonSpiritGetNormal);
  // the free draw is spent, whatever the pools said before it
  game.stage.tap(reveal.summonAgain);
  expect([told(), game.sent(), reveal.spiritNew.visible]).toEqual([["no friends"], [], false]);
  // Codex ids are ten times the spirit's id here. The mark must also appear when this message
  // comes after the reveal has begun.
  game.receive(MsgHead.DseCollectOpt, { type: 2, active_id: 10 * Owl, collect_id_list: [10 * Owl] });
  expect(reveal.spiritNew.visible).toBe(true);
});

test("what can't be paid isn't asked for, but a free draw is", () => {
  own(0, 0);
  const panel = enter(1);
  game.stage.tap(panel.btnSummon1);
  game.stage.step(40);
  game.stage.tap(panel.btnSummon2);
  // Neither papers nor friendship cover one draw or ten, so each tap is told why and nothing is
  // sent.
  expect([told(), game.sent()]).toEqual([["no friends", "no friends"], []]);
  tell(0, "0");
  expect([panel.costTxtFree.visible, panel.dotFree.visible]).toEqual([true, true]);
  // Only the single draw is free: ten are still refused, and the one request below comes from the
  // second tap.
  game.stage.tap(panel.btnSummon2);
  game.stage.tap(panel.btnSummon1);
  expect(game.sent()).toEqual([["DceSummon", { id: Plain, mode: 1 }]]);
});

test("a stroke calls ten spirits, whose cards turn over one by one", async () => {
  own(0, 30);
  const panel = enter(3);
  game.stage.tap(panel.btnSummon2);
  const board = Game.Module.Get(SummonScrawl);
  await game.stage.wait(100);
  // This drag begins outside `touchBegin`, so it is no stroke, and even a long wait sends nothing.
  game.stage.drag({ x: 100, y: 300 }, { x: 300, y: 400 });
  await game.stage.wait(2500);
  expect(game.sent()).toEqual([]);
  await draw(board);
  expect(game.sent()).toEqual([["DceSummon", { id: Limited, mode: 2 }]]);
  // Three drops are enough for the panel with cards, as the listener goes by their number.
  reply(Limited, 2, Owl, Fox, Owl);
  await game.stage.wait(250);
  const result = Game.Module.Get(SummonSpiritsResult);
  // The way to ten more stays hidden until the cards have turned.
  expect(result.tenSummon.visible).toBe(false);
  await game.stage.wait(600);
  expect(result.tenSummon.visible).toBe(true);
  // One order short of the price of ten: the refusal leaves the result open.
  own(0, 9);
  game.stage.tap(result.summonAgain);
  expect([told(), result.onStage]).toEqual([["no cash"], true]);
  own(0, 30);
  game.stage.tap(result.summonAgain);
  await draw(board);
  expect(draws()).toEqual([["DceSummon", { id: Limited, mode: 2 }]]);
  expect(result.cards.children).toHaveLength(0);
  // An error releases the board, as there is nobody to show over it.
  game.receive(MsgHead.DseSummon, { id: Limited, mode: 2, code: 4 });
  expect([told(), board.onStage]).toEqual([["not now"], false]);
});

// After 200 ms the stroke is still shrinking, which takes 500; the two later moments fall into
// what plays after that, but before the request.
test.each([200, 600, 1400])("a stroke that a reconnection has ended after %i ms calls nobody", async (ms) => {
  own(0, 30);
  const panel = enter(3);
  game.stage.tap(panel.btnSummon1);
  const board = Game.Module.Get(SummonScrawl);
  await draw(board, ms);
  Controller.SendName(Socket.SocketCONNECT);
  expect(board.onStage).toBe(false);
  // Long enough for the whole sequence to have ended, so a callback that outlived the board would
  // have sent its request by now.
  await game.stage.wait(3000);
  expect(draws()).toEqual([]);
});

test("whoever leaves the board while the answer takes its time sees who came, and goes on with ten from there", async () => {
  own(0, 30);
  const panel = enter(3);
  game.stage.tap(panel.btnSummon2);
  const board = Game.Module.Get(SummonScrawl);
  await draw(board);
  expect(draws()).toHaveLength(1);
  // The board hides its close button when the stroke ends and shows it again only 1500 ms after
  // the request.
  await game.stage.wait(1500);
  game.stage.tap(board.btnClose);
  expect(board.onStage).toBe(false);
  // one isn't ten, and may be called meanwhile
  game.stage.tap(panel.btnSummon1);
  // With no wait the new stroke is still shrinking when the answer to the earlier ten arrives. The
  // board then starts afresh, so this stroke sends nothing.
  await draw(board, 0);
  reply(Limited, 2, Owl, Fox, Owl);
  await game.stage.wait(3000);
  const result = Game.Module.Get(SummonSpiritsResult);
  expect([result.onStage, draws()]).toEqual([true, []]);
  game.stage.tap(result.summonAgain);
  await draw(board);
  // The result asks for ten again, though the board was last opened for one.
  expect(draws()).toEqual([["DceSummon", { id: Limited, mode: 2 }]]);
});

test("a wish that comes after its player has left is none that he has received", async () => {
  const panel = enter(2);
  tell(1000);
  game.stage.tap(panel.btnSummonYu);
  await draw(Game.Module.Get(SummonScrawlXianYu));
  // With both the board and the entrance gone there is no current pool, and the listener drops the
  // answer to a wish.
  Game.Module.Get(SummonScrawlXianYu).Release();
  panel.Release();
  reply(Wish, 3, Owl);
  await game.stage.wait(400);
  expect([MultipleRewards, SummonSpiritGetXianYu].map((Panel) => Game.Module.Get<BaseControl>(Panel).onStage)).toEqual([
    false,
    false,
  ]);
});

test("each new spirit of ten says so, though the last cards turn when all have come", async () => {
  own(10, 0);
  const panel = enter(1);
  game.stage.tap(panel.btnSummon2);
  // Here the codex tells of the fox before the answer does, so the card has to find out about it
  // when it turns.
  game.receive(MsgHead.DseCollectOpt, { type: 2, active_id: 10 * Fox });
  reply(Plain, 2, ...Array(9).fill(Owl), Fox);
  await game.stage.wait(1600);
  const cards = Game.Module.Get(SummonSpiritsResultNormal).cards.children as SummonSpiritsItem[];
  // The container may hold other children besides the cards, and those are left out.
  expect(cards.flatMap((card) => (card instanceof SummonSpiritsItem ? [card.new.visible] : []))).toEqual([
    ...Array(9).fill(false),
    true,
  ]);
});

test("a wish lets the player see others until they take one", async () => {
  const panel = enter(2);
  // Without progress the way to a wish is hidden; 1000 fills the meter.
  expect(panel.underXianyuGroup.visible).toBe(false);
  tell(1000);
  game.stage.tap(panel.btnSummonYu);
  await draw(Game.Module.Get(SummonScrawlXianYu));
  reply(Wish, 3, Owl);
  await game.stage.wait(1200);
  const offer = Game.Module.Get(SummonSpiritGetXianYu);
  game.stage.tap(offer.notyou);
  // The second tap comes before the answer to the first and must not ask again: the list of modes
  // below has only one more 3.
  game.stage.tap(offer.notyou);
  // the owl is gone already, and nobody knows yet who comes
  game.stage.tap(offer.getyou);
  await answer(game, true);
  expect(offer.onStage).toBe(true);
  reply(Wish, 3, Fox);
  await game.stage.wait(1200);
  expect(offer.labelName.text).toBe("fox");
  game.stage.tap(offer.getyou);
  // Saying no to the question keeps the offer, and nothing is sent.
  await answer(game, false);
  expect(offer.onStage).toBe(true);
  game.stage.tap(offer.getyou);
  await answer(game, true);
  // The stroke, one refusal and the final yes: mode 3 asks for a spirit and 4 takes the one on
  // offer.
  expect(draws()).toMatchObject([3, 3, 4].map((mode) => ["DceSummon", { mode }]));
  expect([offer.onStage, Game.Module.Get(SummonScrawlXianYu).onStage]).toEqual([false, false]);
  reply(Wish, 4, Fox);
  // The name is set before the figure has risen, so a short wait is enough.
  await game.stage.wait(100);
  expect(Game.Module.Get(SummonSpiritGetNormal).labelName.text).toBe("fox");
});

test.each([
  ["the first price", 1, 500, { result: 1, code: 0, consumeId: Paper }],
  ["the second price", 0, 500, { result: 2, code: 0, consumeId: 4 }],
  ["neither", 0, 50, { result: 3, code: 1000021, consumeId: 4 }],
])("a draw costs %s", (_what, papers, friendship, expected) => {
  // The first price goes first even when both could be paid, as in the first row. With 50 points
  // against a price of 100 neither can, and the result still names the second currency along with
  // its error.
  own(papers, 0);
  game.receive(MsgHead.DseUserInfo, { currency: { friendship } });
  const row = pool(Plain, 1, 1, Paper, 9, 4) as never;
  expect(CheckCostEnough(1, row)).toMatchObject(expected);
});

test.each([
  ["soon", 2, "1030", "00:30后可免费一次"],
  ["never today: its time is over and it still costs", 2, "900", "今日免费次数已用完"],
  ["when it has all been used", 1, "1030", "今日免费次数已用完"],
])("a free draw comes %s", (_when, summonType, next_free, words) => {
  // With the clock held at 1000, a next free draw at 1030 is 30 seconds away and reads 00:30,
  // while 900 is already over.
  vi.spyOn(Dates, "GetServerTime").mockReturnValue(1000);
  // One free draw is allowed and one is used. For `summonType` 1 that alone ends it for today; for
  // 2 a time still ahead is counted down all the same.
  useTables({ summon_expend_data: { [Plain]: { ...pool(Plain, 1, summonType, Paper, 9, 4), freeSummonNumebei: 1 } } });
  const panel = openPanel(game, SummonEntrance);
  game.receive(MsgHead.DseSummonInterface, { pools: [{ id: Plain, next_free, free_used: 1 }] });
  expect(panel.labelTime0.text).toBe(words);
});
