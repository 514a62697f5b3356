/*
 * Tests the arena panel, its rows and the reward panel against a test game with small tables. The
 * setup logs in a player of level 40, empties the bag and clears the messages told so far; the
 * tests then feed in ladder, shop and battle answers. Panels of other features are registered as
 * empty classes, so a test can see that one was opened without needing its content. Reading what
 * was sent or told also empties it, so each expectation covers only what happened since the last
 * reading.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { type Label, registerClass } from "#engine";
import { Scenes, UIValueType } from "#framework";
import { MsgHead } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { ConfirmUI, Panel } from "#uikit";
import { openPanel, told } from "../testing";
import type { ArenaRow } from "./arena-row";
import { PractisePanelUI } from "./practise-panel-ui";
import { YanWuRewardPanel } from "./yan-wu-reward-panel";

/** Panels of other features that the arena opens. */
const others = [
  "game.ui.bagSystem.batchUse.BatchUse",
  "game.ui.shop.ShopBuyUI",
  "game.ui.shop.ShopPanelUI",
  "game.ui.user.OtherPlayerUI",
  "game.ui.user.UserChangeName",
  "game.ui.user.UserMain",
] as const;
/**
 * Shared by the tests, which look at its last call to see the ranks handed to the result screen.
 */
const setRank = vi.fn();
registerClass("game.ui.battle.ResultsArena", Object.assign(class {}, { setRank }) as never);
for (const name of others) registerClass(name, class extends Panel {} as never);

const TICKET = 1035;
const PACK = 1037;
const PLAYER = "2100000001";
/**
 * The last four digits, 2345, pick the row of the stage table, which leads to character 5 and
 * level 9.
 */
const ROBOT = "1000012345";
let game: TestGame;

const offer = { id: 16, itemType: 1, itemId: TICKET, itemCount: 1, costType: 2, costValue: 20, countLimit: -1 };

beforeEach(() => {
  // Stage 2 points to character 99, which is deliberately absent from the character table. The
  // second reward has two items where the first has three.
  game = createTestGame({
    level_function: { 18: { id: 18, Level: 12, Tips1_l: "too young" } },
    global_options: { 126: { id: 126, Num: 30, Tips_l: "watch it" } },
    shop_data: { 16: offer },
    item: { [TICKET]: { id: TICKET, Name_l: "ticket" }, [PACK]: { id: PACK, Name_l: "pack" } },
    arena_stage_data: { 2345: { id: 2345, showNpc: 5, level: 9, npcList: [5] }, 2: { id: 2, showNpc: 99 } },
    npc_data: { 5: { id: 5, ShikiModelId: 1, Grade: 4 } },
    arena_reward_data: {
      1: { id: 1, rankMin: 1, rankMax: 1, Type: [2, 4, 1], Item: [0, 0, PACK], Count: [30, 20, 10] },
      2: { id: 2, rankMin: 4, rankMax: 10, Type: [2, 4], Item: [0, 0], Count: [3, 2] },
    },
    err_code: {
      7: { ErrorWords_l: "no cash" },
      703: { ErrorWords_l: "sold out" },
      1000043: { ErrorWords_l: "no ticket" },
    },
  });
  enter({ level: 40 });
  // Called without items, this leaves the player with an empty bag, so a test that needs tickets
  // has to hand them out.
  hold();
  told();
});

/**
 * The given fields come last and replace the defaults, such as the level or whether a name was
 * chosen.
 */
const enter = (info: object) =>
  game.receive(MsgHead.DseUserInfo, {
    info: { uid: "3000000001", power: 100, ifchangename: true, ...info },
    currency: { cash: 1000 },
  });
/**
 * Has the same uid as the logged-in player, which makes this entry the player's own row.
 */
const own = { uid: "3000000001", name: "me", level: 40, rank: 9, param: 100 };
const answer = (...ranklist: object[]) =>
  game.receive(MsgHead.DseArenaOpt, { type: 1, targetlist: { ranklist, selfrank: 9 } });
const hold = (...items: [tid: number, amount: number][]) =>
  game.receive(MsgHead.DseStorageList, { type: 1, items: items.map(([tid, amount]) => ({ tid, amount })) });

/**
 * Drops the requests sent on opening, so that later checks see only what the test itself causes.
 */
function openArena(): PractisePanelUI {
  const panel = openPanel(game, PractisePanelUI);
  game.sent();
  return panel;
}
const rowsOf = (panel: PractisePanelUI) => panel.ItemGroup.rows as unknown as ArenaRow[];
const waysOf = ({ btnRank, btnReward, btnShop }: PractisePanelUI) =>
  [btnRank, btnReward, btnShop].map((way) => way.enabled);

test("it asks for the ladder and the shop, and opens its ways with the ladder", () => {
  const panel = openPanel(game, PractisePanelUI);
  expect(game.sent()).toEqual([
    ["DceArenaOpt", { type: 1 }],
    ["DceShopOpt", { type: 1 }],
  ]);
  // An empty ladder isn't enough to open the ways to rank, reward and shop.
  answer();
  expect(waysOf(panel)).toEqual([false, false, false]);
  answer({ uid: PLAYER, name: "anna", rank: 4, level: 7, param: 90 }, { uid: ROBOT, name: "bot", rank: 5 }, own);
  expect(waysOf(panel)).toEqual([true, true, true]);
  // The robot's message carries no level; its "Lv.9" comes from the stage table.
  expect(rowsOf(panel).map(({ me, others, level }) => [me.visible, others.visible, level.text])).toEqual([
    [false, true, "Lv.7"],
    [false, true, "Lv.9"],
    [true, false, "Lv.40"],
  ]);
});

// The uid ends in 0002, so it leads to stage 2 and the absent character. The list stops there: the
// player's own entry after it is missing too, one row remains and the ways stay shut.
test("an opponent whom the tables don't know ends the list", () => {
  vi.spyOn(console, "warn").mockReturnValue();
  const panel = openArena();
  answer({ uid: PLAYER, name: "anna", rank: 4 }, { uid: "1000000002", rank: 5 }, own);
  expect([rowsOf(panel).length, waysOf(panel)]).toEqual([1, [false, false, false]]);
});

// The refusal is told as a short message, while an unexpected type opens a dialog; in both cases
// the one row stays.
test("an answer of another kind, and a refusal, leave the list alone", async () => {
  const panel = openArena();
  answer(own);
  game.receive(MsgHead.DseArenaOpt, { res: 703 });
  expect([told(), rowsOf(panel).length]).toEqual([["sold out"], 1]);
  game.receive(MsgHead.DseArenaOpt, { type: 2 });
  await game.stage.wait(400);
  expect([ConfirmUI.Ins.tipsContent.text, rowsOf(panel).length]).toEqual(["演武场类型异常type=2", 1]);
});

test("a fight names both ranks, and experienced players skip it at once", () => {
  const setSkip = vi.spyOn(Scenes, "setBattleSkip");
  hold([TICKET, 2]);
  const panel = openArena();
  answer({ uid: PLAYER, name: "anna", rank: 4 }, own);
  // Level 30 is the border from the options table: at 29 the skip is set to 999999 with the hint,
  // at 30 to -1 without one.
  for (const [level, ...skip] of [[29, 999999, "watch it"] as const, [30, -1] as const]) {
    enter({ level });
    game.stage.step(3000);
    game.stage.tap(rowsOf(panel)[0].fight);
    expect(game.sent()).toEqual([["DceBattleStart", { type: 5, targetID: PLAYER, selfRank: 9, targetRank: 4 }]]);
    // The result screen gets the opponent's rank first and the player's own second.
    expect([setSkip.mock.lastCall, setRank.mock.lastCall]).toEqual([skip, [4, 9]]);
    // The refusal answers the first fight before the second round asks for another.
    game.receive(MsgHead.DseBattleStart, { result: 703 });
  }
});

// With a pack in the bag the way leads to using it, otherwise to buying the shop's ticket offer.
// Before the shop has answered, the tap only tells that there is no ticket; afterwards it opens
// the panel as well. No fight is requested in either case.
test.each([
  { holds: PACK, opens: "game.ui.bagSystem.batchUse.BatchUse", data: [1, PACK] },
  { holds: 0, opens: "game.ui.shop.ShopBuyUI", data: { config: offer } },
] as const)("without a ticket, and with $holds, there is a way to more: $opens", async ({ holds, opens, data }) => {
  if (holds) hold([holds, 3]);
  const panel = openArena();
  answer({ uid: PLAYER, name: "anna", rank: 4 }, own);
  // the shop hasn't answered yet
  game.stage.tap(rowsOf(panel)[0].fight);
  await game.stage.wait(400);
  expect([told(), Game.Module.GetModule(opens).onStage]).toEqual([["no ticket"], false]);
  game.receive(MsgHead.DseShopOpt, { type: 1 });
  game.stage.tap(rowsOf(panel)[0].fight);
  await game.stage.wait(400);
  expect([told(), Game.Module.GetModule(opens).onStage, game.sent()]).toEqual([["no ticket"], true, []]);
  expect(Game.Module.GetModule(opens).GetValue(UIValueType.data)).toMatchObject(data);
});

// The same drop comes from two shop entries. Number 3 stays silent, number 16 is the ticket offer
// and is confirmed by a message. The displayed number comes from the bag, which is why the bag is
// filled separately.
test("bought tickets are counted, and told of when no shop does it", () => {
  const panel = openArena();
  const drops = [{ type: 1, index: TICKET, amount: 2 }];
  game.receive(MsgHead.DseShopOpt, { type: 2, shopid: 3, droplist: { drops } });
  expect(told()).toEqual([]);
  hold([TICKET, 2]);
  game.receive(MsgHead.DseShopOpt, { type: 2, shopid: 16, droplist: { drops } });
  expect([told(), panel.ticketNumber.text]).toEqual([["买好了"], "2"]);
  for (const res of [703, Refusal.NoCash]) game.receive(MsgHead.DseShopOpt, { res });
  expect(told()).toEqual(["sold out", "no cash"]);
});

test("who has no name yet gets one before the first fight, and is back in the arena", async () => {
  enter({ level: 40, ifchangename: false });
  const panel = openArena();
  answer({ uid: PLAYER, name: "anna", rank: 4 }, own);
  game.stage.tap(rowsOf(panel)[0].fight);
  await game.stage.wait(400);
  const naming = Game.Module.GetModule("game.ui.user.UserChangeName");
  expect([panel.onStage, naming.onStage, game.sent()]).toEqual([false, true, []]);
  naming.Release();
  expect(panel.onStage).toBe(true);
  // Once the arena itself has been closed, a later naming must not bring it back.
  panel.Release();
  naming.Load();
  naming.Release();
  expect(panel.onStage).toBe(false);
});

test("a level too low finds the door shut", () => {
  // The function table demands level 12, so 11 is just too low.
  enter({ level: 11 });
  expect([openArena().onStage, told()]).toEqual([false, ["too young"]]);
});

// The second reward covers ranks 4 to 10: rank 9 lights up that row, rank 11 neither. Its third
// number is hidden because it has only two items.
test.each([
  [1, ["own", "normal"]],
  [9, ["normal", "own"]],
  [11, ["normal", "normal"]],
])("each rank knows its reward, and that of rank %i stands out for who has it", (rank, states) => {
  const { groupContent0 } = openPanel(game, YanWuRewardPanel, { data: rank });
  const rows = groupContent0.rows as unknown as (Record<"rank" | "number1" | "number3", Label> & { state: string })[];
  expect(rows.map(({ rank, number1, number3 }) => [rank.text, number1.text, number3.visible])).toEqual([
    ["第1名", "30", true],
    ["4~10名", "3", false],
  ]);
  expect(rows.map(({ state }) => state)).toEqual(states);
});

test("a fight with the weaker ones is gold, and each head leads to whom it shows", async () => {
  const panel = openArena();
  // The player's power is 100. An opponent with 101 gets the secondary button, and one with
  // exactly 100 still counts as beatable.
  answer({ uid: PLAYER, rank: 4, param: 101 }, { uid: ROBOT, rank: 5, param: 100 }, own);
  const rows = rowsOf(panel);
  expect(rows.slice(0, 2).map(({ fight }) => fight.skinName)).toEqual(["btn_small_secondary", "btn_small"]);
  const opened = [];
  for (const { userhead } of rows) {
    // The heads are tapped one by one: a player's opens the card of others, the robot's only tells
    // a message, and the own one opens the player's own page.
    game.stage.tap(userhead);
    await game.stage.wait(400);
    // The second argument of map is the `this` for the method, which would be lost when it is
    // passed on its own.
    const cards = (["game.ui.user.OtherPlayerUI", "game.ui.user.UserMain"] as const).map(
      Game.Module.GetModule,
      Game.Module,
    );
    opened.push(told()[0] ?? cards.map(({ onStage }) => onStage));
    // Closes both cards so that the next head starts with neither of them on the stage.
    for (const card of cards) card.Release();
  }
  expect(opened).toEqual([[true, false], "这位朋友不方便见客", [false, true]]);
  expect(Game.Module.GetModule("game.ui.user.OtherPlayerUI")).toMatchObject({ userId: PLAYER });
});
