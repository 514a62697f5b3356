/*
 * Drives the equipment rules through server messages and then reads the results back from the
 * public functions. Each test starts from a full list of pieces, which replaces what the test
 * before it left behind. The cases cover shown quality, updates, another player's pieces, sorting,
 * red dots and what is given back.
 */
import { expect, test } from "vitest";
import { type EquipmentInfo, EquipPos, type MessageFields, MsgHead } from "#protocol";
import { receive, useTables } from "../testing";
import * as Equip from "./index";

// Only level 30 has a strengthening cost, so level 31 counts as beyond the last one. For equipment
// 11 the cost is 101 × 1.1 × 1, rounded down to 111.
useTables({
  equipment: {
    11: { Type: 1, Quality: 1, Name_l: "木刀", icon: "knife", ResolveReturn: 5 },
    15: { Type: 1, Quality: 5, Name_l: "月刃", icon: "moon", ResolveReturn: 400 },
    23: { Type: 2, Quality: 3, Name_l: "斗笠", icon: "hat", ResolveReturn: 40 },
  },
  equip_strengthen: { 30: { upCost: 101 } },
  equip_type_coefficient: { 1: { coefficient: 1.1 } },
  equip_quality_coefficient: { 1: { coefficient: 1 } },
});

/**
 * Pieces get the oids "1", "2" and so on by their place, unless one brings its own.
 */
const own = (...infos: MessageFields<EquipmentInfo>[]) => {
  receive(MsgHead.DseAllEquipmentInfo, { infos: infos.map((piece, n) => ({ oid: String(n + 1), ...piece })) });
  return Equip.getShopDataById();
};
const player = (level: number, gold: string) => receive(MsgHead.DseUserInfo, { info: { level }, currency: { gold } });
const oids = (pieces: readonly { oid: string }[]) => pieces.map(({ oid }) => oid).join("");

test("refinement lifts the quality that is shown", () => {
  // For quality 1 the levels 0, 2, 3, 6, 9, 12 and 15 show 1, 1, 2, 3, 4, 5 and 5. Refinement
  // stops at 5 but does not lower a 6, and quality 0 stays 0.
  const at = [0, 2, 3, 6, 9, 12, 15];
  const shown = [1, 2, 3, 4, 5, 6, 0].map((quality) => at.map((level) => Equip.getQualityBrefineLevle(level, quality)));
  expect(shown.map((row) => row.join(""))).toEqual([
    ...["1123455", "2223455", "3333455", "4444455"],
    ...["5555555", "6666666", "0000000"],
  ]);
  const [piece] = own({ tid: 11, refineLevle: 3 });
  const shownPiece = Equip.getEquipData(piece);
  expect(shownPiece).toMatchObject({ name: "木刀+3", quality: 2, itemframeUrl: "assets/frames/item_frame_2.png" });
});

test("news change known pieces and add all others", () => {
  const [held] = own({ tid: 11, pos: 0 }, { tid: 23 });
  receive(MsgHead.DseUpdateEquipmentInfo, {
    infos: [
      { oid: "1", pos: 2, enhanceLevel: 7, refineLevle: 3, costgold: 90, refined_costed: 4 },
      { oid: "3", tid: 15 },
      { oid: "4", tid: 15 },
    ],
  });
  // The object fetched before the news has changed in place, and it keeps the tid that the news
  // left out.
  expect(held).toMatchObject({ tid: 11, pos: 2, enhanceLevel: 7, refineLevle: 3, costgold: 90, refined_costed: 4 });
  expect(oids(Equip.EquipArr)).toBe("1234");
  expect([Equip.getEquipCount(15), Equip.gebooIsEquip(4), Equip.getEquipQiangHuabyoid("1")]).toEqual([2, true, 7]);
  expect(Equip.getEquipbypos(2)).toMatchObject([{ oid: "1", equipPos: EquipPos.WEAPON }]);
});

test("another player's pieces", () => {
  // The first spirit in the message has no list at all, and piece 9 has no position, so neither
  // may show up.
  const equipmentlist = [
    { oid: "8", tid: 23, pos: 2 },
    { oid: "9", tid: 23 },
  ];
  receive(MsgHead.DseQueryUserInfo, { spiritlist: [{}, { equipmentlist }] });
  expect(Equip.getOtherEquipbypos(2)).toMatchObject([{ oid: "8", equipPos: EquipPos.HEAD }]);
  expect(Equip.getOtherEquipbypos(3)).toEqual([]);
});

test("lists: what is worn first, then the best", () => {
  const pieces = own(
    { tid: 15 },
    { tid: 23, pos: 1 },
    { tid: 11, refineLevle: 12, enhanceLevel: 1 },
    { tid: 11, refineLevle: 12, enhanceLevel: 5 },
  );
  // Piece 2 is worn and comes first despite its lower quality.
  expect(oids(Equip.getEquipSorton(pieces))).toBe("2134");
  // All free pieces show quality 5, as 1 + 12 / 3 = 5 for the refined ones. Those enhanced to 5
  // and 1 come before the one sent without a level.
  expect(oids(Equip.getSortFreeEquipList().map(({ data }) => data))).toBe("431");
});

// The refined hat shows max(3, 1 + 6 / 3) = 3, no less than the free one. Gold of 111 just covers
// the next level and 110 does not. Enhancement 30 is below the limit at player level 11 but not at
// level 10.
test.each([
  ["nothing worn and nothing free", [], 90, "999", false],
  ["an empty slot and a free piece", [{ tid: 23 }], 1, "0", true],
  ["a better piece is free", [{ tid: 11, pos: 1 }, { tid: 15 }], 1, "0", true],
  ["a free one is no better than the refined one", [{ tid: 23, pos: 1, refineLevle: 6 }, { tid: 23 }], 1, "0", false],
  ["gold for the next level", [{ tid: 11, pos: 1, enhanceLevel: 30 }], 11, "111", true],
  ["too little gold", [{ tid: 11, pos: 1, enhanceLevel: 30 }], 11, "110", false],
  ["as strong as the player's level allows", [{ tid: 11, pos: 1, enhanceLevel: 30 }], 10, "999", false],
  ["the last level", [{ tid: 11, pos: 1, enhanceLevel: 31 }], 90, "999", false],
])("a red dot: %s", (_what, pieces, level, gold, dot) => {
  own(...pieces);
  player(level, gold);
  expect(Equip.AllSpiritsAreDot(1)).toBe(dot);
  // Position 0 is outside the formation and has no dot, even with free pieces at hand.
  expect(Equip.AllSpiritsAreDot(0)).toBe(false);
});

test("what comes back", () => {
  const costs = [10, 11, 12].map((costgold) => ({ tid: 11, costgold, refined_costed: 2 }));
  const pieces = Equip.getEquipDataArray(own(...costs));
  // Each piece is rounded down on its own: 8, 8.8 and 9.6 give 8 + 8 + 9 = 25, whereas the sum of
  // 33 would give 26.
  expect(Equip.getEquipStrengthenItemArray(pieces, 0.8)).toEqual([{ id: 4, count: 25, type: 4 }]);
  expect(Equip.getEquipRefiningItemArray(pieces)).toEqual([{ id: 5, count: 6, type: 9 }]);
  // Each piece returns 2 × 0.4 = 0.8, rounded down to 0, and a total of 0 leaves the list empty.
  expect(Equip.getEquipRefiningItemArray(pieces, 0.4)).toEqual([]);
  expect(Equip.getEquipExchangeItemArray(pieces)).toEqual([{ id: 5, count: 15, type: 9 }]);
});
