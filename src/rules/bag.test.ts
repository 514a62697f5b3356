/*
 * Fills the bag, the spirits and the purse by messages, then checks the look-ups, costs and piece
 * lists worked out from them. The bag is shared by all tests here, and a list of type 1 before
 * each of them starts it afresh. Spirits and currency aren't reset by that list, so tests that
 * depend on them send their own.
 */
import { beforeEach, expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { cacheDataDictionary, getCacheItem, getPropItemCount } from "./bag";
import * as Piece from "./piece";
import { getSpiritDataByTid, type SpiritData } from "./spirits/data";
import { receive, sent, standIn, told, useTables } from "./testing";
import * as Prop from "./things";
import "./player";

useTables({
  item: {
    1002: { id: 1002, Type: 7, RandomID: 100, Rank: 3 },
    1003: { id: 1003, Type: 7, RandomID: 1000, Rank: 1 },
    1100: { id: 1100, Type: 8, RandomID: 3600 },
    1101: { id: 1101, Type: 8, RandomID: 60 },
    1200: { id: 1200, Type: 1, Name_l: "匣" },
  },
  spirits_data: {
    7: { id: 7, fragmentNumber: 30, DecCount: 60 },
    8: { id: 8, fragmentNumber: 30 },
    9: { id: 9, fragmentNumber: -1 },
    10: { id: 10, fragmentNumber: 30 },
  },
  spirits_piece_data: {
    7: { id: 7, iconId: 7, Quality: 4 },
    8: { id: 8, iconId: 8, Quality: 3 },
    9: { id: 9, iconId: 9, Quality: 5 },
    10: { id: 10, iconId: 10, Quality: 6 },
  },
  equipment: {
    1: { Quality: 2, synthetic: 5 },
    2: { Quality: 3, synthetic: 5 },
    3: { Quality: 4, synthetic: 0 },
    4: { Quality: 5, synthetic: 5 },
  },
  break_rate: {
    1000: {
      ...{ BreakCostPiece: 20, AdvanceCostItemID: 1200, AdvanceCostItemCount: 2, AdvanceCostTokenType: -1 },
      ...{ AdvanceCostTokenID: 3, AdvanceCostTokenCount: 5, AdvanceCostGoldCount: 900 },
    },
  },
});

const change = (...drops: [type: number, index: number, amount: number][]) =>
  receive(MsgHead.DseItemChange, { list: { drops: drops.map(([type, index, amount]) => ({ type, index, amount })) } });

const stored = (type: number) => cacheDataDictionary.getValue(type)?.map(({ id, count }) => [id, count]);

beforeEach(() => {
  // A list of type 1 replaces the whole bag, so pieces left by an earlier test go as well. Item 7
  // has amount 0 and is filtered out; only item 5 remains, three times.
  receive(MsgHead.DseStorageList, {
    type: 1,
    items: [
      { tid: 5, amount: 3 },
      { tid: 7, amount: 0 },
    ],
  });
});

test("a list of items starts the bag afresh, others add to it", () => {
  receive(MsgHead.DseStorageList, { type: 6, items: [{ tid: 42, amount: 8 }] });
  receive(MsgHead.DseStorageList, { type: 6, items: [{ tid: 42, amount: 1 }] });
  // Type 7 isn't among the kept drop types, so its list is dropped, while the two of type 6 add up
  // to 8 + 1 = 9.
  receive(MsgHead.DseStorageList, { type: 7, items: [{ tid: 42, amount: 1 }] });
  expect([stored(1), stored(6), stored(7)]).toEqual([[[5, 3]], [[42, 9]], undefined]);
  receive(MsgHead.DseStorageList, { type: 1, items: [{ tid: 6, amount: 1 }] });
  expect([stored(1), stored(6)]).toEqual([[[6, 1]], undefined]);
});

test("changes are signed, and what runs out leaves the bag", () => {
  // Both changes of item 9 are in one message and still add up, 2 + 4 = 6. Type 4 isn't kept in
  // the bag and leaves no list.
  change([1, 9, 2], [1, 9, 4], [4, 0, 1000], [13, 2, 1]);
  expect([stored(1), stored(13), stored(4)]).toEqual([
    [
      [5, 3],
      [9, 6],
    ],
    [[2, 1]],
    undefined,
  ]);
  // one goes and one comes: look-ups by id must not mix them up
  expect(getPropItemCount(9)).toBe(6);
  // Item 5 falls to 3 - 3 = 0 and leaves. Item 12 was never there: its entry would start at -2,
  // and the same filter removes it.
  change([1, 5, -3], [1, 11, 2], [1, 12, -2]);
  expect(stored(1)).toEqual([
    [9, 6],
    [11, 2],
  ]);
  expect([5, 9, 11, 12].map(getPropItemCount)).toEqual([0, 6, 2, 0]);
  expect(getCacheItem(6, 42)).toEqual({ id: 42, count: 0, type: 6 });
});

test.each([
  [1100, 5000, 1],
  [1100, 7300, 2],
  [1101, 130, 3],
  [1101, 0, 1],
])("speed-up cards %i for %i s: %i", (id, seconds, count) => {
  // A card is worth its `RandomID` in seconds. The hour card rounds down, 5000 / 3600 to 1, so
  // that little is wasted; the minute card rounds up, 130 / 60 to 3. At least one is used, even
  // for 0 seconds.
  expect(Prop.getSpeedCardItemUseNum(id, seconds)).toBe(count);
});

test("experience as items, and things merged and sold", () => {
  // The larger item goes first: 2 * 1000 + 5 * 100 = 2500. The 90 left over is less than the
  // smallest item and adds none.
  expect(Prop.getSpiritExpItemArray(2590)).toEqual([
    { id: 1003, count: 2, type: 1 },
    { id: 1002, count: 5, type: 1 },
  ]);
  const things = [
    { type: 1, id: 5, count: 1 },
    { type: 6, id: 5, count: 3 },
    { type: 1, id: 5, count: 4 },
  ];
  expect(Prop.removalItemArray(things)).toEqual([
    { type: 1, id: 5, count: 5 },
    { type: 6, id: 5, count: 3 },
  ]);
  // The empty entry is skipped, equal things are merged and the share is rounded down: 3 * 0.5
  // gives 1 and 5 * 0.5 gives 2.
  expect(Prop.saleItemArray([...things, null], 0.5)).toEqual([
    { type: 6, id: 5, count: 1 },
    { type: 1, id: 5, count: 2 },
  ]);
  // 60 for 30 pieces makes 2 a piece, so 10 pieces give 20. Items of type 1 aren't pieces and
  // convert to nothing.
  expect(Prop.convertDebris({ type: 6, id: 7, count: 10 })).toEqual({ type: 9, id: 3, count: 20 });
  expect(Prop.convertDebris({ type: 1, id: 7, count: 10 })).toBeUndefined();
});

test("a breakthrough lists what it needs and what is there", () => {
  receive(MsgHead.DseUserInfo, { info: { level: 1 }, currency: { gold: "12345678901", decree: 4 } });
  receive(MsgHead.DseStorageList, { type: 6, items: [{ tid: 7, amount: 8 }] });
  receive(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid: 7 }] });
  const costs = Prop.getSpiritBreakthroughPropArray(getSpiritDataByTid(7) as SpiritData);
  // `count` is what the player has and `data` what is needed: 8 of 20 pieces, none of 2 items. The
  // token cost is left out because its type is -1. Gold arrives as text and is beyond 32 bits, so
  // it must become a plain number unharmed.
  expect(costs.map(({ type, id, count, data }) => [type, id, count, data])).toEqual([
    [6, 7, 8, 20],
    [1, 1200, 0, 2],
    [4, 0, 12345678901, 900],
  ]);
});

test("pieces by what can be done with them", () => {
  receive(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid: 8 }] });
  receive(MsgHead.DseStorageList, {
    type: 6,
    items: [7, 8, 9, 10].map((tid) => ({ tid, amount: 30 - (tid === 7 ? 1 : 0) })),
  });
  receive(MsgHead.DseStorageList, { type: 8, items: [1, 2, 3, 4].map((tid) => ({ tid, amount: tid === 2 ? 4 : 6 })) });
  const ids = (lists: Piece.PieceLists) =>
    [lists.meetList, lists.notList, lists.canList].map((list) => list.map(({ id }) => id));
  // 8 is owned, and nothing makes 9
  expect(ids(Piece.getSpirits())).toEqual([[10], [9, 7], [8]]);
  // Equipment 4 and 1 have 6 of the 5 pieces needed, the higher quality first; 2 has only 4. With
  // `synthetic` 0, equipment 3 is in none of the lists.
  expect(ids(Piece.getEquips())).toEqual([[4, 1], [2], []]);
  expect([Piece.getSpIdByCount(7), Piece.getSpIdByCount(11), Piece.getEquipItem(3, 7)]).toEqual([29, null, null]);
});

test("using an item shows what it gave or why not", () => {
  const opened: unknown[] = [];
  const manager = { OpenMultipleRewards: (rewards: { id: number }[]) => opened.push(rewards.map(({ id }) => id)) };
  standIn("game.ui.bagSystem.BagManager", manager);
  // Drops what earlier messages asked of the server, so that only the request after item 1100 is
  // compared.
  sent();
  const use = (tid: number, code: number, msgType = 1) =>
    receive(MsgHead.DseUseItem, { tid, code, msgType, list: { drops: [{ type: 1, index: 1002, amount: 1 }] } });
  use(1200, 0);
  use(1002, 0);
  use(1200, 0, 2);
  expect(opened).toEqual([[1002]]);
  use(1100, 0);
  expect(sent()).toEqual([["DceInstituteOpt", { type: 1 }]]);
  use(1200, 501);
  use(1200, 77);
  receive(MsgHead.DseUseItem, { code: 77 });
  const id = MsgHead.DseUseItem.id;
  // The fourth value is the item's `Type`, so the 8 belongs to 1100. Code 501 also gets the item's
  // name, and a message without `tid` has no type to pass on.
  expect(told()).toEqual([
    [0, undefined, id, 8],
    [501, ["匣"], id, 1],
    [77, undefined, id, 1],
    [77, undefined, id],
  ]);
});
