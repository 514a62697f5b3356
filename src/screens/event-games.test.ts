/*
 * Puts five event games through the same tests, so that each keeps the same promises about paying
 * and prizes. The `games` table says how to open a game, what its button sends and which answers
 * the server may give; the tests combine these in different orders. `play` taps the button twice
 * and gives back what was sent, and `watchPrizes` collects what the player got to see. Messages
 * are taken out by `game.sent()` and texts by `told()`, so a bare call of either clears what came
 * before the step that is checked.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Button, Component } from "#engine";
import { Config } from "#framework";
import { type MessageHead, type MessageName, MsgHead } from "#protocol";
import { Game, type PanelName } from "#runtime";
import { byId, createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { BagManager } from "#uikit";
import "./dice-board/monopoly-dice-ui";
import { MonopolyUI } from "./dice-board/monopoly-ui";
import { MasterFishingUI } from "./fishing/master-fishing-ui";
import { LuckyCatMain } from "./lucky-cat/lucky-cat-main";
import "./lucky-cat/lucky-cat-number";
import { LuckyDoubleRewards } from "./slot-machine/lucky-double-rewards";
import { LuckyDoubleUI } from "./slot-machine/lucky-double-ui";
import { ShiShenJiangLinChouJiang } from "./spirit-fall/shi-shen-jiang-lin-chou-jiang";
import { ShiShenJiangLinUI } from "./spirit-fall/shi-shen-jiang-lin-ui";
import { answer as answerQuestion, openPanel, told } from "./testing";

// Who plays pays once for it, whatever happens on the way.

let game: TestGame;

beforeEach(() => {
  game = createTestGame({
    luckycat: { 1: { id: 1, cost: 20, maxnumber: 68 }, 2: { id: 2, cost: 50, maxnumber: 168 } },
    vip_privilege: { 24: { id: 24, number: [5] } },
    luck_double_base: { 1: { id: 1, freetime: 3, normalcost: 50, luxarycost: 200 } },
    luck_double_client_drop: { 1: { id: 1, mode: 1, type: 4, item: 0, count: 5 } },
    item: { 1141: { id: 1141, Name_l: "" } },
    err_code: { 5: { id: 5, ErrorWords_l: "refused" }, 1000046: { id: 1000046, ErrorWords_l: "recharge?" } },
  });
  // The clock stands between `starttime` and `endtime` of the events below, so they count as
  // running.
  Config.ServerTimer = 1000;
  const ids = [10001, 320001, 390001, 450001, 460001];
  const param = ["32100", "1", "", "80", "720", "", "", "", "", "3600"];
  game.receive(MsgHead.DseFuncSwitch, {
    funcswitch: ids.map((id) => ({ id, starttime: "1", endtime: "99999", showposition: 1, param })),
  });
  game.receive(MsgHead.DseUserInfo, { info: { uid: "1", name: "me" }, currency: { cash: 9000 } });
});

/**
 * One game as the tests see it. `state` has to make the button playable, since most tests send it
 * right before they play.
 */
interface Played {
  panel: PanelName;
  /** Opens the game and makes it ready; gives the button that pays. */
  open(): Button;
  /** What the button sends, and what it costs after that. */
  asks: object;
  /**
   * The button's label once the round is over, mostly with the price of the next one.
   */
  next: string;
  answer: MessageHead<MessageName>;
  state: object;
  /** The state after the prize, where that is another one. */
  after?: object;
  /**
   * Its `res` of 5 is looked up in `err_code`, which gives the "refused" the tests expect.
   */
  refusal: object;
  /**
   * Must come out as a single shown prize of 700, whatever form the game's own message has.
   */
  won: object;
}

const coins = { drops: [{ type: 4, index: 0, amount: 700 }] };

const games: Record<string, Played> = {
  "lucky cat": {
    panel: "game.ui.activity.luckyCat.LuckyCatMain",
    // The first spin costs 20 by row 1 of `luckycat`. With one spin made, row 2 applies, hence the
    // 50 in the label.
    open: () => openPanel(game, LuckyCatMain).btnStart,
    asks: { type: 2 },
    next: "50 招一招",
    answer: MsgHead.DseLuckCat,
    state: { type: 1, time: 0, cash: 0 },
    after: { type: 1, time: 1, cash: 700 },
    refusal: { type: 2, res: 5 },
    won: { type: 2, time: 1, cash: 700 },
  },
  "slot machine": {
    panel: "game.ui.activity.LuckyDoubleUI",
    // `ordinary` is the button for the normal price, so the label afterwards shows the 50 of
    // `normalcost`. Three equal drops still have to show as one 700.
    open: () => openPanel(game, LuckyDoubleUI).ordinary,
    asks: { optype: 2, param: 1 },
    next: "50 转",
    answer: MsgHead.DseSlotMachine,
    state: { optype: 1 },
    refusal: { optype: 2, res: 5 },
    won: { optype: 2, param: 1, doubletimes: [6], droplist: { drops: Array(3).fill(coins.drops[0]) } },
  },
  fishing: {
    panel: "game.ui.activity.MasterFishingUI",
    // The bait is chosen before the button is handed out; that choice is the `fishtype` 2 in the
    // request. The one free cast is used up by the round, so `after` has none left and the label
    // names a price.
    open() {
      const panel = openPanel(game, MasterFishingUI);
      game.stage.tap(panel.bait2);
      return panel.once_time;
    },
    asks: { optype: 2, fishtype: 2 },
    next: "10 抛竿",
    answer: MsgHead.DseHokkaidoFishingOpt,
    state: { optype: 1, freetime: 1 },
    after: { optype: 1, freetime: 0 },
    refusal: { optype: 2, res: 5 },
    won: { optype: 2, fishtype: 2, droplist: coins },
  },
  "dice board": {
    panel: "game.ui.activity.MonopolyUI",
    // The board has 3 + 27 = 30 squares, and the won throw leads from step 1 to step 3. Free
    // throws are still there afterwards, so the label carries no price.
    open: () => openPanel(game, MonopolyUI).throwBtn,
    asks: { type: 3 },
    next: "掷骰子",
    answer: MsgHead.DseMonopolyData,
    state: { type: 1, curstep: 1, freenum: 5, gridlist: [0, 0, 1, ...Array(27).fill(0)] },
    refusal: { type: 3, res: 5 },
    won: { type: 3, curstep: 3, freenum: 5, usefreenum: 1, movelist: [{ slatenum: 2, droplist: coins }] },
  },
  "spirit fall": {
    panel: "game.ui.activity.ShiShenJiangLinUI",
    open: () => openPanel(game, ShiShenJiangLinUI).summon1,
    asks: { type: 2, param: 1 },
    next: "80 点一盏",
    answer: MsgHead.DseLimitSpiritFall,
    state: { type: 1, freetimes: 1 },
    after: { type: 1, freetimes: 0 },
    refusal: { type: 2, res: 5 },
    won: { type: 2, param: 1, droplist: coins },
  },
};

const play = async (button: Button) => {
  // the finger doesn't know what lies over the button by now
  const { x, y } = button.localToGlobal(button.width / 2, button.height / 2);
  // The place is worked out before the first tap, so the second tap lands on whatever is there by
  // then. That may be a cover that the first one brought up.
  game.stage.tap(x, y);
  game.stage.tap(x, y);
  await game.stage.wait(100);
  return game.sent();
};

/**
 * A request has the name of its answer with another prefix: `DseLuckCat` is asked for by
 * `DceLuckCat`.
 */
const requestOf = ({ answer }: Played) => answer.name.replace("Dse", "Dce");

test.each(Object.entries(games))(
  "%s: a double tap pays once, and after a refusal one may play again",
  async (_, one) => {
    const request = [requestOf(one), one.asks];
    const button = one.open();
    game.sent();
    // Without a state from the server the button must not send a payment.
    expect(await play(button)).toEqual([]);
    game.receive(one.answer, one.state);
    expect(await play(button)).toEqual([request]);
    // The first payment is still without an answer, so two more taps may not add another.
    expect(await play(button)).toEqual([]);
    told();
    game.receive(one.answer, one.refusal);
    expect(told()).toEqual(["refused"]);
    expect(await play(button)).toEqual([request]);
  },
);

test.each(Object.entries(games))(
  "%s: after a new login in the middle the state is asked for, and nothing is paid",
  async (_, one) => {
    const request = requestOf(one);
    const button = one.open();
    game.receive(one.answer, one.state);
    await play(button);
    game.receive(MsgHead.DseMainScreenReady, {});
    const asked = game.sent().filter(([name]) => name === request);
    // The games name this field `type` or `optype`, so the test takes the first field by its
    // place. A value of 1 asks for the state.
    expect(asked.map(([, fields]) => Object.values(fields as object)[0])).toContain(1);
    expect(asked).not.toContainEqual([request, one.asks]);
    // The fresh state ends the waiting, and the button pays again.
    game.receive(one.answer, one.state);
    expect(await play(button)).toEqual([[request, one.asks]]);
  },
);

/** How much was shown as won. */
function watchPrizes(): () => number[] {
  // The spy keeps the common reward window from opening and notes its calls. `mockReset` drops the
  // calls of the test before, which would otherwise be counted again.
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReset().mockReturnValue();
  return () => {
    // The slot machine and the spirit fall show prizes in panels of their own, so their first cell
    // is read while such a panel is on stage. The returned numbers are taken anew at each call.
    const [slots, fall] = [Game.Module.Get(LuckyDoubleRewards), Game.Module.Get(ShiShenJiangLinChouJiang)];
    const cells = [slots.onStage && slots.item1, fall.onStage && fall.one];
    return [
      ...rewards.mock.calls.map(([[drop]]) => drop.count),
      ...cells.flatMap((cell) => (cell ? Number(cell.itemCountTxt.text) : [])),
    ];
  };
}

test.each(Object.entries(games))("%s: goes on until a slow answer is there, and ends on what came", async (_, one) => {
  const shown = watchPrizes();
  const button = one.open();
  game.receive(one.answer, one.state);
  await play(button);
  // Nine seconds without an answer: the game may neither end nor show a prize.
  game.stage.step(9000);
  expect(shown()).toEqual([]);
  game.receive(one.answer, one.won);
  // the line drops, and a new login finds what came on its way to the player
  game.receive(MsgHead.DseMainScreenReady, {});
  // A game that asks for its state after the login gets the one in which the round is already
  // counted, such as no free turn left. One that doesn't ask gets nothing.
  if (game.sent().some(([name]) => name === requestOf(one))) game.receive(one.answer, one.after ?? one.state);
  game.stage.step(9000);
  await game.stage.wait(400);
  expect([shown(), button.label]).toEqual([[700], one.next]);
});

test.each(Object.entries(games))(
  "%s: closes with a word when the event ends, but not before the prize",
  async (_, one) => {
    const shown = watchPrizes();
    const button = one.open();
    game.receive(one.answer, one.state);
    await play(button);
    game.receive(one.answer, one.won);
    // An empty list of switches ends the events while the prize is still on its way.
    game.receive(MsgHead.DseFuncSwitch, {});
    told();
    // Goes second by second, for 15 at most, and stops when the panel has left the stage.
    for (let seconds = 0; seconds < 15 && button.onStage; seconds++) game.stage.step(1000);
    expect(told()).toContain("来晚一步，已经收摊了");
    await game.stage.wait(400);
    expect(shown()).toEqual([700]);
  },
);

test.each(Object.entries(games))("%s: what else the server tells in the middle ends nothing", async (_, one) => {
  const shown = watchPrizes();
  const button = one.open();
  game.receive(one.answer, one.state);
  await play(button);
  // Neither message belongs to the round: one is a plain state, the other a refused question for
  // the state. A game that looked at `res` alone would take the second for a refused payment.
  const tell = () => {
    game.receive(one.answer, one.state);
    game.receive(one.answer, { ...one.state, res: 5 });
  };
  // Told once before the answer and once after it, since either could break off the round.
  tell();
  game.stage.step(300);
  game.receive(one.answer, one.won);
  tell();
  game.stage.step(15_000);
  await game.stage.wait(400);
  expect(shown()).toEqual([700]);
});

// Three moments for five games make 15 cases.
test.each(
  Object.entries(games).flatMap(([name, one]) =>
    ["before the answer", "and comes back before the answer", "after the answer"].map((moment) => ({
      name,
      moment,
      one,
    })),
  ),
)("$name: whoever leaves $moment sees what came at once, and once", async ({ one, moment }) => {
  const shown = watchPrizes();
  const button = one.open();
  game.receive(one.answer, one.state);
  await play(button);
  const panel = Game.Module.GetModule(one.panel);
  if (moment === "after the answer") {
    game.receive(one.answer, one.won);
    // After 900 ms the answer is there but its show is still running, so leaving has to bring the
    // prize forward.
    game.stage.step(900);
    panel.Release();
  } else {
    panel.Release();
    if (moment.startsWith("and")) {
      // The panel is opened again while the round is still without an answer. It may not be
      // covered then, and a panel without `btnClose` passes through the `?? true`.
      one.open();
      // he may leave again at once
      const { cover, btnClose } = panel as unknown as Record<"cover" | "btnClose", Component>;
      expect([cover.visible, btnClose?.enabled ?? true]).toEqual([false, true]);
    }
    game.receive(one.answer, one.won);
  }
  // No time has passed since the last step, so the prize has to be there at once. The nine seconds
  // after it show that it doesn't come a second time.
  expect(shown()).toEqual([700]);
  game.stage.step(9000);
  expect(shown()).toEqual([700]);
});

test.each(Object.entries(games))("%s: an answer that never comes keeps nobody", async (_, one) => {
  const button = one.open();
  game.receive(one.answer, one.state);
  await play(button);
  // After 31 seconds of silence the round is given up. The state and a heartbeat arrive, and the
  // button has to pay again.
  game.stage.step(31_000);
  game.receive(one.answer, one.state);
  game.receive(MsgHead.DseHeartbeat, { time: 1 });
  game.stage.step(500);
  game.sent();
  expect(await play(button)).toEqual([[requestOf(one), one.asks]]);
});

/**
 * The slot machine and the dice board are not part of this test.
 */
const priced = Object.entries(games).filter(([name]) => ["lucky cat", "fishing", "spirit fall"].includes(name));

test.each(priced)(
  "%s: who can't pay is offered to recharge, and without a state nothing is for sale",
  async (_, one) => {
    const button = one.open();
    // A refused state is no state, so there is no price to pay by yet.
    game.receive(one.answer, { res: 5 });
    game.sent();
    expect(await play(button)).toEqual([]);
    game.receive(MsgHead.DseUserInfo, { currency: { cash: 9 } });
    // Both names for free turns are set to 0, as the games differ in which one they use. With 9 in
    // cash, even the cheapest round is out of reach, since fishing costs 10.
    game.receive(one.answer, { ...one.state, freetime: 0, freetimes: 0 });
    // The taps are awaited first, because the question they raise is what `answerQuestion`
    // declines and gives back.
    expect([await play(button), await answerQuestion(game, false)]).toEqual([[], "recharge?"]);
  },
);

// The spins allowed are read by VIP level from the row below: 3 up to VIP 4, 5 from VIP 5, 6 from
// VIP 8 and 8 at VIP 10. The hint appears when they are used up and names the first level with
// more. So VIP 5 with 5 spins made is pointed to level 8.
test.each([
  [0, 2, false, null],
  [0, 3, true, 5],
  [5, 4, false, null],
  [5, 5, true, 8],
  [8, 6, true, 10],
])(
  "with VIP %i and %i spins made, the cat's hint at more is there: %s, for level %s",
  (vipLevel, time, isThere, next) => {
    // Nine prices are more than the 8 spins of the highest level, so the price list never is what
    // ends the spins here.
    useTables({
      luckycat: byId(Array.from({ length: 9 }, (_, i) => ({ id: i + 1, cost: 50, maxnumber: 99 }))),
      vip_privilege: { 24: { id: 24, number: [3, 3, 3, 3, 3, 5, 5, 5, 6, 6, 8] } },
    });
    game.receive(MsgHead.DseUserInfo, { info: { vipLevel } });
    const panel = openPanel(game, LuckyCatMain);
    game.receive(MsgHead.DseLuckCat, { type: 1, time });
    const picture = next && `assets/ui/lucky_cat/ui_lucky_cat_vip${next}.png`;
    // Without a hint the picture doesn't matter, and both sides become false.
    expect([panel.iconVip.visible, isThere && panel.iconVip.source]).toEqual([isThere, isThere && picture]);
  },
);
