/*
 * Checks how a type and an id become a displayed thing, against small tables made up here. The
 * tables are set once and shared, so a changed row can move several expectations. One large case
 * list runs through the full descriptor; the tests after it cover effects, bare results, copying,
 * order and the separate icon lookup. The descriptor cache lives as long as the module, so tests
 * that use the same type and id see each other's entries.
 */
import { expect, test, vi } from "vitest";
import { Color } from "#framework";
import { getDropDataList, getDropIcon, getDropItem, getGiftDropItem, isFragment } from "./drop";
import { useTables, useTexts } from "./testing";

const { black, q_blue, q_green, q_orange, q_purple, q_red } = Color.ColorKeywords;

const currency = { Name_l: "星砂", Icon: "sand", IconLittle: "sand_s", quality: 3, Remarks_l: "可换" };
/**
 * Quality holds two numbers in one text; the cases for spirit 7 expect the first of them, 4, as
 * the quality shown.
 */
const spirit = { SpiritsModelId: 70, Talent: 1, Quality: "4|5", Name_l: "青灯", Remak_l: "守灯", Grade: 3, Type: 2 };
const sword = { Name_l: "短刀", Name_2_l: "短刀碎片", Quality: 2, icon: "knife", desc_l: "利", desc_shop_l: "便宜" };
const fox = {
  Name_l: "狐",
  pieceName_l: "狐尾",
  Quality: 4,
  guardianHeadId: "fox",
  guardianDescribe_l: "灵",
  pieceDescribe_l: "软",
};

useTexts({ user: { userRoleDseLable: "穿上后：" } });
// Row 3 has an empty Icon, so type 3 is looked up by its id, while row 4 has one and decides for
// its whole type. Row 9 is empty too, so that numbered currencies reach rows 905 and 912. Models
// 70 and 71 belong to the same spirit and differ in their head.
useTables({
  drop_type: {
    3: { Name_l: "", Icon: "", quality: 1 },
    4: { ...currency, Name_l: "金币", Icon: "g" },
    905: currency,
    912: { ...currency, Icon: "tower" },
    9: { ...currency, Icon: "" },
  },
  item: {
    12: {
      id: 12,
      Name_l: "茶",
      IconBig: "tea",
      IconSmall: "tea_m",
      IconSmallBest: "tea_s",
      Quality: 5,
      Remark_l: "苦",
    },
  },
  spirits_data: { 7: spirit, 8: { ...spirit, Quality: 9 } },
  spirits_model: {
    70: { id: 70, SpiritsID: 7, SpiritsHeadSculp: "qd" },
    71: { id: 71, SpiritsID: 7, SpiritsHeadSculp: "qd_awake" },
    7: { id: 7, SpiritsHeadSculp: "by_piece" },
  },
  spirits_piece_data: { 7: { id: 7, iconId: 7, name_l: "青灯碎片", Quality: 6, desc_l: "集齐" } },
  talent: { 1: {} },
  equipment: { 3: sword },
  guardian_data: { 2: fox },
  lead_person_data: { 1: { suitName_l: "灯袍", suiticon: "robe", showLabel_l: "攻击+1" } },
  guild_gift: { 2: { name_l: "礼盒", quality: 3, icon: "box", describe_l: "同乐" } },
  picture_frame: { 5: { name_l: "金框", resources: "gold", quality: 5, describe_l: "闪", effects: "shine" } },
  incanter_data: { 9: { name_l: "符", quality: 4, suit: 1 } },
  incanter_suit_data: { 1: { icon: "charm", showLabel_l: "两件" } },
  all_demon_set_debris: { 4: { name_l: "残页", resources: "page", quality: 2, introduce_l: "旧" } },
  gift_data: {
    2: { id: 2, GiftID: 50, Type: 1, Item: 12, Count: 3 },
    1: { id: 1, GiftID: 50, Type: 9, Item: 5, Count: 10 },
    3: { id: 3, GiftID: 51, Type: 1, Item: 12, Count: 1 },
  },
});

// The columns are type, id, name, icon, colour, quality and description. An undefined icon stands
// for the spirit head, whose path is not under assets/icon.
test.each([
  ["item", 1, 12, "茶", "items/tea", q_orange, 5, "苦"],
  ["currency whose whole type has a look", 4, 0, "金币", "currency/g", q_blue, 3, "可换"],
  ["cash by its id", 3, 905, "星砂", "currency/sand", undefined, 3, "可换"],
  ["spirit", 5, 7, "青灯", undefined, q_purple, 4, "守灯"],
  ["spirit of an odd quality", 5, 8, "青灯", undefined, black, 9, "守灯"],
  ["spirit pieces", 6, 7, "青灯碎片", undefined, q_red, 6, "集齐"],
  ["equipment", 7, 3, "短刀", "equip/knife", q_green, 2, "利"],
  ["equipment pieces", 8, 3, "短刀碎片", "equip/knife", q_green, 2, "利"],
  ["numbered currency", 9, 5, "星砂", "currency/sand", q_blue, 3, "可换"],
  ["numbered currency above 9", 9, 12, "星砂", "currency/tower", q_blue, 3, "可换"],
  ["role", 10, 1, "灯袍", "suit_half/robe", q_orange, 5, "穿上后：攻击+1"],
  ["guild gift", 11, 2, "礼盒", "items/box", q_blue, 3, "同乐"],
  ["guardian", 12, 2, "狐", "guardian/fox", q_purple, 4, "灵"],
  ["guardian pieces", 13, 2, "狐尾", "guardian/fox", q_purple, 4, "软"],
  ["incanter", 17, 9, "符", "incanter/charm", q_purple, 4, "两件"],
  ["demon-set piece", 18, 4, "残页", "currency/page", q_green, 2, "旧"],
])("%s", (_what, type, id, name, icon, nameColor, quality, desc) => {
  const drop = getDropItem(type, id, 2);
  const spiritIcon = "assets/spirits/square/square_qd.png";
  expect(drop).toMatchObject({ type, id, count: 2, name, nameColor, quality, desc });
  expect(drop.icon).toBe(icon ? `assets/icon/${icon}.png` : spiritIcon);
  expect(drop.qualityUrl).toBe(`assets/frames/item_frame_${quality}.png`);
  expect(drop.iconBgUrl).toBe(`assets/frames/item_${quality}.png`);
});

test("frames and roles play over their icon, and models have their own head", () => {
  expect(getDropItem(16, 5)).toMatchObject({ icon: "assets/frames/gold.png", effect: "shine", quality: 5 });
  expect(getDropItem(10, 1).effect).toBe("ui_effect_itemframe");
  // Model 71 takes its name from spirit 7 but keeps its own head; spirit 7 itself shows the head
  // of model 70.
  const model = getDropItem(999, 71, 30);
  expect(model).toMatchObject({ count: 30, name: "青灯", icon: "assets/spirits/square/square_qd_awake.png" });
  expect(model.iconBgUrl).toBeUndefined();
});

test("things without a look are bare", () => {
  // Silences the log and counts it at once: the two calls before the first check must log nothing,
  // the unknown type 14 and the absent item 404 one error each.
  const log = vi.spyOn(console, "error").mockReturnValue();
  expect(getDropItem(-1, 3, 4)).toEqual({ type: -1, id: 3, count: 4 });
  expect(getDropItem(998, 1)).toEqual({
    ...{ type: 998, id: 1, count: 0 },
    icon: "assets/icon/items/item_hunt_master_buff.png",
    qualityUrl: "assets/frames/item_frame_5.png",
  });
  expect(log).not.toHaveBeenCalled();
  expect(getDropItem(14, 3)).toEqual({ type: 14, id: 3, count: 0 });
  expect(getDropItem(1, 404)).toEqual({ type: 1, id: 404, count: 0 });
  expect(log).toHaveBeenCalledTimes(2);
});

test("each descriptor is the caller's own", () => {
  const first = getDropItem(1, 12, 3);
  // Changes the descriptor after it was cached; the next call must show neither the new name nor
  // the data.
  first.data = "needed";
  first.name = "changed";
  expect(getDropItem(1, 12, 7)).toMatchObject({ count: 7, name: "茶" });
  expect(getDropItem(1, 12, 7)).not.toHaveProperty("data");
  // The copy is shallow, so the table row in param is the same object for every caller.
  expect(getDropItem(1, 12).param).toBe(first.param);
});

test("gifts and server lists keep their order", () => {
  const gift = getGiftDropItem(50);
  // Gift 50 has rows 2 and 1, written in that order above, and comes out by id: 10 of type 9
  // first, then 3 of type 1. Row 3 belongs to gift 51 and stays out.
  expect(gift.map(({ type, count }) => [type, count])).toEqual([
    [9, 10],
    [1, 3],
  ]);
  // The second call has to return the very same list, not an equal one.
  expect(getGiftDropItem(50)).toBe(gift);
  expect(getGiftDropItem(404)).toEqual([]);
  // The server calls the id index and the count amount.
  const drops = [{ type: 1, index: 12, amount: 5, trans: false }];
  expect(getDropDataList({ drops })).toMatchObject([{ id: 12, count: 5, name: "茶" }]);
  expect(getDropDataList(null)).toEqual([]);
});

// Item 12 has a picture for each of the sizes 1, 2 and 3. Currency 5 goes through row 905, whereas
// id 0 falls back to row 9 with its empty Icon. For spirit pieces the head comes straight from
// model row 7, not from model 70.
test.each([
  [1, 12, 1, "assets/icon/items/tea_s.png"],
  [1, 12, 2, "assets/icon/items/tea_m.png"],
  [1, 12, 3, "assets/icon/items/tea.png"],
  [9, 5, 1, "assets/icon/currency/sand_s.png"],
  [9, 5, 2, "assets/icon/currency/sand.png"],
  // an icon of one letter is no picture here
  [4, 0, 1, ""],
  [9, 0, 1, ""],
  [5, 7, 1, "assets/spirits/square/square_qd.png"],
  [6, 7, 1, "assets/spirits/square/square_by_piece.png"],
  [7, 3, 1, "assets/icon/equip/knife.png"],
  [11, 2, 1, ""],
  [0, 12, 1, ""],
  [1, 404, 1, ""],
])("icon of type %i, id %i, size %i", (type, id, size, icon) => {
  expect(getDropIcon(type, id, size)).toBe(icon);
});

// Pieces of guardians, type 13, do not count as fragments.
test("pieces of spirits and of equipment are fragments", () => {
  expect([5, 6, 7, 8, 13].filter(isFragment)).toEqual([6, 8]);
});
