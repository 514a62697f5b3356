/*
 * Plays the bag through a test game: the server's messages are fed in, buttons are tapped, and
 * then the messages sent, the floating texts and what the panels show are compared. The cases run
 * from the tabs to using a thing at once, in a batch or by picking from a box. Every test gets a
 * fresh game with the same small tables, so the stock is set by each test itself.
 */
import { beforeEach, expect, test } from "vitest";
import { type Button, registerClass } from "#engine";
import { BaseControl } from "#framework";
import { type MessageFields, MsgHead, type UseFreeTimeData } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import { BagMain } from "./bag-main";
import type { BagPropItem } from "./bag-prop-item";
import { BatchUse } from "./batch-use";
import { OneInMoreEquip } from "./one-in-more-equip";

let game: TestGame;

const [Tea, Single, Book, Iron, Flower, Box] = [11, 12, 13, 21, 22, 31];
const opened: unknown[] = [];

// Takes the place where the book's `Aims` lead; its `Load` only notes the call, so the test can
// see that the way was taken.
registerClass(
  "game.ui.study.StudyMain",
  class extends BaseControl {
    override Load() {
      opened.push("study");
    }
  },
);

beforeEach(() => {
  // The values matter together: `Subfield` decides the tab, `Type` the label and the daily limit,
  // `Rank` differs so that the order can be checked, and option 58 sets the 50 that may be used at
  // once.
  const Aims = ["game.ui.study.StudyMain", "1"] as const;
  game = createTestGame({
    item: {
      [Tea]: { id: Tea, Name_l: "tea", Type: 10, Subfield: 1, Rank: 3 },
      [Single]: { id: Single, Name_l: "chest", Type: 1, Subfield: 1, Rank: 1 },
      [Book]: { id: Book, Name_l: "book", Type: 7, Subfield: 1, Rank: 2, Aims: [...Aims] },
      [Iron]: { id: Iron, Name_l: "iron", Type: 2, Subfield: 2 },
      [Flower]: { id: Flower, Name_l: "flower", Type: 5, Subfield: 2 },
      [Box]: { id: Box, Name_l: "box", Type: 4, Subfield: 1, Rank: 4, RandomID: 9 },
    },
    one_in_more: { 9: { id: 9, gift_panel: 2, gift_list: [901, 902] } },
    gift_data: {
      1: { id: 1, GiftID: 901, Type: 7, Item: 1, Count: 1 },
      2: { id: 2, GiftID: 902, Type: 7, Item: 2, Count: 1 },
    },
    equipment: { 1: { id: 1, Name_l: "sword", Quality: 4 }, 2: { id: 2, Name_l: "hat", Quality: 4 } },
    global_options: { 58: { Num: 50 } },
    err_code: { 1000033: { ErrorWords_l: "too many at once" } },
  });
  // The array outlives a single test, so it is emptied here.
  opened.length = 0;
});

/**
 * Gives the player exactly these stacks. Object keys are strings, hence the conversion back to
 * numbers.
 */
const own = (stacks: Record<number, number>) =>
  game.receive(MsgHead.DseStorageList, {
    type: 1,
    items: Object.entries(stacks).map(([tid, amount]) => ({ tid: Number(tid), amount })),
  });

/** What the open tab shows. */
const rowsOf = (bag: BagMain) => {
  // The group only knows plain children, so the cast reaches the list inside the open page.
  const page = bag.partGroup.children[0] as unknown as { list: { rows: BagPropItem[] } };
  return page.list.rows;
};
/**
 * A hidden button reads as an empty label, so one comparison covers both the label and its
 * visibility.
 */
const shown = (bag: BagMain) =>
  rowsOf(bag).map(({ itemNameTxt, useBtn }) => [itemNameTxt.text, useBtn.visible ? useBtn.label : ""]);

test("each tab shows its things, with what can be done with them", () => {
  own({ [Tea]: 5, [Single]: 1, [Book]: 1, [Box]: 1, [Iron]: 3, [Flower]: 1 });
  const bag = openPanel(game, BagMain);
  // The rows come by `Rank` from 1 to 4, not in the order of their ids, where tea would be first.
  expect(shown(bag)).toEqual([
    ["chest", "使用"],
    ["book", "前往"],
    ["tea", "使用"],
    ["box", "挑选"],
  ]);
  // Taking all 5 teas leaves none, so the row must vanish without the bag being opened again.
  game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 1, index: Tea, amount: -5 }] } });
  expect(shown(bag).map(([name]) => name)).toEqual(["chest", "book", "box"]);
  game.stage.tap(bag.tab_2);
  expect(shown(bag)).toEqual([
    ["iron", ""],
    ["flower", "使用"],
  ]);
  game.stage.tap(rowsOf(bag)[1].useBtn);
  // The second tap comes before any answer and must not send a second request.
  game.stage.tap(rowsOf(bag)[1].useBtn);
  expect(game.sent()).toEqual([["DceUseItem", { tid: Flower, amount: 1, msgType: 1 }]]);
});

test("a thing is used at once, by the dozen, or where it belongs", () => {
  own({ [Tea]: 5, [Single]: 1, [Book]: 9 });
  const [single, book, tea] = rowsOf(openPanel(game, BagMain));
  game.stage.tap(single.useBtn);
  game.stage.tap(single.useBtn);
  expect(game.sent()).toEqual([["DceUseItem", { tid: Single, amount: 1, msgType: 1 }]]);
  // The answer ends the first use; the call after it only clears the texts, so that later checks
  // start empty.
  game.receive(MsgHead.DseUseItem, { code: 4 });
  told();
  game.stage.tap(book.useBtn);
  expect([opened, game.sent()]).toEqual([["study"], []]);

  // Type 10 is the tea's, and with 0 uses left the tap gives only a text, no panel.
  game.receive(MsgHead.DseUseFreeTimes, { UseFreeTimeinfo: [{ type: 10, freetimes: 0 }] });
  game.stage.tap(tea.useBtn);
  expect(told()).toEqual(["今天已经用够了，明天再用吧"]);
  // An answer without entries lifts the limit again, so the 5 teas now lead to the batch panel.
  game.receive(MsgHead.DseUseFreeTimes, {});
  game.stage.tap(tea.useBtn);
  game.stage.step(400);
  const batch = Game.Module.Get(BatchUse);
  expect(batch.itemNameTxt.text).toBe("tea");
  game.stage.tap(batch.confirmBtn);
  game.stage.tap(batch.confirmBtn);
  expect(game.sent()).toEqual([["DceUseItem", { tid: Tea, amount: 1, msgType: 1 }]]);
  // The answer to the use closes the panel; sending the request alone doesn't.
  game.receive(MsgHead.DseUseItem, { tid: Tea, code: 4, msgType: 0 });
  expect(batch.onStage).toBe(false);
});

type Uses = MessageFields<UseFreeTimeData>[];
type Step = "plusBtn" | "plus10Btn" | "minusBtn";

// Each case is the stock, today's uses, the first amount and one tap, then the amount and texts
// expected. In the second, 45 and ten more make 55, which is cut to 50. In the last the limit is
// 0, yet the amount stays at 1.
test.each<[string, { owned: number; uses?: Uses; start?: number; tap: Step }, number, string[]]>([
  ["as many as there are", { owned: 3, tap: "plus10Btn" }, 3, []],
  ["as many as can be used at once", { owned: 80, start: 45, tap: "plus10Btn" }, 50, ["too many at once"]],
  [
    "as many as today allows",
    { owned: 5, uses: [{ type: 10, freetimes: 2 }], start: 2, tap: "plusBtn" },
    2,
    ["今日剩余2次"],
  ],
  ["at least one", { owned: 3, tap: "minusBtn" }, 1, []],
  ["one of none, which the server refuses", { owned: 0, tap: "minusBtn" }, 1, []],
])("the amount: %s", (_what, { owned, uses = [], start, tap }, amount, texts) => {
  own({ [Tea]: owned });
  game.receive(MsgHead.DseUseFreeTimes, { UseFreeTimeinfo: uses });
  const panel = openPanel(game, BatchUse, { data: [1, Tea, start] });
  // Drops the texts that opening the panel may have caused, so only those of the tap are compared.
  told();
  game.stage.tap(panel[tap]);
  expect([panel.curNumberTxt.text, told()]).toEqual([String(amount), texts]);
});

test("others may take the confirmation over", () => {
  own({ [Tea]: 9 });
  const panel = openPanel(game, BatchUse, { data: [1, Tea, 4] });
  const asked: number[][] = [];
  panel.setConfirmCallBack(null, (...use) => asked.push(use));
  game.stage.tap(panel.confirmBtn);
  // The hook gets the item and the amount, while nothing is sent and the panel stays open.
  expect([asked, game.sent(), panel.onStage]).toEqual([[[Tea, 4]], [], true]);
});

test("a box gives what was picked, out of as many as the player says", () => {
  own({ [Box]: 3 });
  const panel = openPanel(game, OneInMoreEquip, { data: [Box], isTips: false });
  // Two gifts in the box's list make two choices, one thing from each.
  expect(panel.itemGroup.items.length).toBe(2);
  expect(panel.confirmBtn.enabled).toBe(false);
  game.stage.tap(panel.itemGroup.rows[1]);
  // who looks at another one hasn't chosen it
  game.stage.tap((panel.itemGroup.rows[0] as unknown as { checkBtn: Button }).checkBtn);
  game.stage.tap(panel.plusBtn);
  game.stage.tap(panel.confirmBtn);
  // `param` is the place counted from 1: the row with index 1 was picked, so 2 is sent. The amount
  // is also 2, after one step up from 1.
  expect(game.sent()).toEqual([["DceUseItem", { tid: Box, amount: 2, msgType: 1, param: 2 }]]);
  expect(openPanel(game, OneInMoreEquip, { data: [Box], isTips: true }).operateGroup.visible).toBe(false);
});
