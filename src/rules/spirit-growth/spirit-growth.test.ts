/*
 * Runs the growth rules against one small set of tables and texts, installed once for the whole
 * run. Player, bag and spirits get their state as server messages through `receive`, and the rules
 * then read it back from the shared records. That state outlives a test, so a test sends what it
 * depends on before it asks. Expected numbers follow by hand from the tables below.
 */
import { expect, test } from "vitest";
import { type DseSingleSpiritInfo, type MessageFields, MsgHead } from "#protocol";
import * as Spirits from "../spirits";
import { receive, useTables, useTexts } from "../testing";

/**
 * A rate of 250 is 2.5 points a level, and an initial rate of 500 adds 5%. Of the two needed
 * levels, a grade up to 3 takes the first and a higher one the second, so spirit 7 with grade 4
 * needs 40.
 */
const rates = { ATKRate: 250, DEFRate: 100, HPRate: 1000, InitialRate: 500, SpeedRate: 20, NeedLevel: [30, 40] };
const free = { BreakCostPiece: -1, AdvanceCostItemID: -1, AdvanceCostTokenType: -1, AdvanceCostTokenCount: -1 };
/**
 * `row` is spread last, so a step names only what differs from the shared rates and from costing
 * nothing.
 */
const step = (id: number, row: object = {}) => ({ [id]: { id, ...rates, ...free, AdvanceCostGoldCount: -1, ...row } });
const lamp = { id: 7, Name_l: "青灯", Talent: "1|2", Quality: "4|5", SpiritsModelId: 70, AwakSpiritsModelId: 71 };
const stats = { InitialATK: 100, InitialDEF: 40, InitialHP: 900, Speed: 100, SpeedCoe: 500, InitialPower: 300 };

useTexts({
  common: { fateTip: "{0}+{1}→{2}:{3}" },
  spirit: { lineupItemActive: "{0}级开启" },
  skillTypeNameStr: { l3: "被动" },
});
// The gaps in `break_rate` matter: there is no 1003 and no 1012, so 1002 and 1011 have no next
// step, while 1012 does have one in 1013. Row 1110 is the awakened twin of 1010.
useTables({
  spirits_data: {
    7: {
      ...{ ...lamp, ...stats, IfAdvance: 1, Grade: 4, PassiveSkill: 74, fragmentNumber: 50, DecCount: 200 },
      ...{ FateID: [8, 9, 8], FateBuff: [1, 1, 2], FateValue: [5, 6, 1250] },
    },
    8: { ...lamp, ...stats, id: 8, Name_l: "纸伞", Quality: "2", Talent: 1, Grade: 3, fragmentNumber: -1 },
  },
  spirit_collect_data: { 1: {} },
  spirits_model: { 70: {}, 71: { SpiritsModelName_1: "满月" } },
  talent: {
    1: { AttackPlus: 1000, DefensePlus: 0, BloodPlus: 0 },
    2: { AttackPlus: 3000, DefensePlus: 0, BloodPlus: 0 },
  },
  spirits_reform: { 0: { Level: 50, Power: 1 }, 1: { Level: 55, Power: 1.2 }, 2: { Level: 60, Power: 1.4 } },
  spirits_exp: { 1: { Exp: 10 }, 2: { Exp: 20 }, 3: { Exp: 40 }, 49: { Exp: 100 }, 50: { Exp: 1 }, 1001: { Exp: 5 } },
  break_rate: {
    ...step(1000, { AdvanceCostGoldCount: 70 }),
    ...step(1001, { BreakCostPiece: 5, AdvanceCostItemID: 26, AdvanceCostItemCount: 3, AdvanceCostGoldCount: 100 }),
    ...step(1002, { ATKRate: 500, SpeedRate: 40, AdvanceCostTokenCount: 9 }),
    ...step(1010),
    ...step(1011, { ATKRate: 800 }),
    ...step(1013),
    ...step(1110, { ATKRate: 900 }),
  },
  spirit_star_data: {
    1: { needLevel: 55, costType: [1, 6], costId: [27, 8], costNumber: [4, 2] },
    2: { needLevel: 60, costType: [1, 1], costId: [27, 28], costNumber: [6, 1] },
  },
  item: {
    26: { id: 26 },
    27: { id: 27 },
    500: { id: 500, Type: 7, RandomID: 100 },
    501: { id: 501, Type: 7, RandomID: 1000 },
  },
  global_options: {
    11: { Num: 1, Des_l: "一" },
    13: { Num: 20, Des_l: "三" },
    20: { Des_l: "500|501" },
  },
  buff_depict: { 1: { Type: 0, depict_l: "速度", Pic: "spd" }, 2: { Type: 1, depict_l: "攻击", Pic: "atk" } },
  break_buff: {
    1: { SpiritsID: 7, SpiritsCoe: 1001, BuffID: 1, BuffValue: 1 },
    2: { SpiritsID: 7, SpiritsCoe: 1001, BuffID: 2, BuffValue: 150, ToAll: 1, IsPassive: 1 },
    3: { SpiritsID: 7, SpiritsCoe: 1012, BuffID: 0, IsSkin: 1 },
  },
  skill_passive_data: { 74: { SkillName_l: "守夜", SkillMark_l: "" } },
});

/**
 * Sends the record and reads it back, so the config part is derived by the code under test. Given
 * fields override the defaults of level 1 and skin 70.
 */
function spirit(fields: MessageFields<DseSingleSpiritInfo> = {}): Spirits.SpiritData {
  receive(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid: 7, level: 1, skin: 70, ...fields }] });
  return Spirits.getSpiritDataByTid(7) as Spirits.SpiritData;
}
const player = (level: number, gold = "0") => receive(MsgHead.DseUserInfo, { info: { level }, currency: { gold } });
const bag = (type: number, ...items: [tid: number, amount: number][]) =>
  receive(MsgHead.DseStorageList, { type, items: items.map(([tid, amount]) => ({ tid, amount })) });

// The arguments are reform, level, rate, initial rate, initial value and talent. In the third case
// 100 * 1.05 = 105, the first step adds 49 levels * 2.5 = 122.5 and the second 3 * 2.5 * 1.2 = 9;
// 236.5 * 1.1 is 260.15, cut to 260.
test.each([
  ["first level: no growth", [0, 1, 250, 500, 100, 1000], 115],
  ["the first step has no power of its own", [0, 10, 250, 500, 100, 1000], 140],
  ["later steps count the levels before", [1, 3, 250, 500, 100, 1000], 260],
  ["two reforms", [2, 1, 250, 0, 0, 0], 291],
] as const)("a stat: %s", (_what, args, stat) => {
  expect(Spirits.getSpiritProperty(...(args as [number, number, number, number, number, number]))).toBe(stat);
});

test("what the next level adds, also across a reform", () => {
  const next = (reformed: number, level: number, cap: number, power: number) =>
    Spirits.getSpiritLevelupAddProperty(reformed, level, cap, power, 1000, 1000);
  // Below the cap, 10 * 1.1 = 11. At the cap the power 1.2 of the next reform gives 13.2. After
  // reform 2 the tables know no further one, so nothing is added.
  expect([next(0, 49, 50, 1), next(0, 50, 50, 1), next(2, 60, 60, 1.4)]).toEqual([11, 13, 0]);
  expect(Spirits.getSpiritSpeed(100, 20, 500)).toBe(121);
});

test("what each kind of growth will bring", () => {
  // The spirit stands at 1001. Both previews use the rate 500 of row 1002 but differ in talent: 5
  // * 1.1 = 5.5 for the breakthrough, 5 * 1.3 = 6.5 for the advance, each rounded down.
  expect(Spirits.getSpiritProperties(spirit({ level: 10, breakthrough: 1 }))).toEqual({
    ...{ attNum: 140, defNum: 51, hpNum: 1035, levelupAttNum: 2, levelupDefNum: 1, levelupHpNum: 10 },
    ...{ speedNum: 121, reformPower: 1, rateAttNum: 2, rateDefNum: 1, rateHpNum: 10 },
    ...{ breakAttNum: 5, breakDefNum: 1, breakHpNum: 10, breakSpeedNum: 142 },
    ...{ advanceAttNum: 6, advanceDefNum: 1, advanceHpNum: 10, advanceSpdNum: 142 },
  });
  // awakened: the spirit's own row is another one, its track stays
  const awakened = spirit({ awakened: 1, upgraded: 1 });
  expect(awakened.config.breakRate?.ATKRate).toBe(900);
  // The track key leaves awakening out, so the present rate is 250 from row 1010, not 900: 2.5 *
  // 1.3 = 3.25. The next is 800 from row 1011.
  expect(Spirits.getSpiritProperties(awakened)).toMatchObject({ rateAttNum: 3, advanceAttNum: 10 });
  // Here awakening does count, as 100 in the key, and leads to row 1110: 105 * 1.3 = 136.5 and 9 *
  // 1.3 = 11.7.
  expect(Spirits.getBaseProperty(0, 1, 0, 1, 1, 2, 100, 0, 0)).toMatchObject({ attNum: 136, levelupAttNum: 11 });
});

test.each([
  ["a first breakthrough, or the advance", { breakthrough: 0 }, true, true],
  ["the last breakthrough is done", { breakthrough: 2 }, false, true],
  ["a step after the advance", { upgraded: 1, breakthrough: 2 }, false, true],
  ["the last step after the advance", { upgraded: 1, breakthrough: 1 }, false, false],
])("what comes next: %s", (_what, fields, breakthrough, upgraded) => {
  const at = spirit(fields);
  expect([Spirits.isBreakthrough(at), Spirits.isUpgraded(at)]).toEqual([breakthrough, upgraded]);
});

test("levels: up to the player's own, then up to the cap", () => {
  player(40);
  const levelup = (fields: object) => [Spirits.getIsLevelup(spirit(fields)), Spirits.getIsReformed(spirit(fields))];
  expect([{ level: 39 }, { level: 40 }].map(levelup)).toEqual([
    [true, false],
    [false, false],
  ]);
  // With the player far above, only the caps limit: 50 at first, 55 after one reform.
  player(90);
  expect([{ level: 50 }, { level: 50, reformed: 1 }].map(levelup)).toEqual([
    [false, true],
    [true, false],
  ]);
  bag(1);
  expect(Spirits.satisfyTheConditionLevelup(spirit())).toBe(false);
  bag(1, [501, 1]);
  expect(Spirits.satisfyTheConditionLevelup(spirit())).toBe(true);
  // A reform under way blocks the others, even though it belongs to spirit 99; the empty message
  // below ends it.
  receive(MsgHead.DseReformInfo, { spiritid: 99, endtime: "1700000000" });
  expect(Spirits.satisfyTheConditionReformed(spirit({ level: 50 }))).toBe(false);
  receive(MsgHead.DseReformInfo);
  expect(Spirits.satisfyTheConditionReformed(spirit({ level: 50 }))).toBe(true);
  expect(Spirits.satisfyTheConditionReformed(spirit({ level: 60, reformed: 2 }))).toBe(false);
});

test("a breakthrough needs the player's level, pieces, items and gold", () => {
  const can = () => Spirits.satisfyTheConditionBreakthrough(spirit({ breakthrough: 1 }));
  // Row 1001 asks for 5 pieces, 3 of item 26 and 100 gold. Everything but the pieces is met at
  // first; afterwards gold and level each fall short by one.
  player(40, "100");
  bag(1, [26, 3]);
  bag(6, [7, 4]);
  expect(can()).toBe(false);
  receive(MsgHead.DseItemChange, { list: { drops: [{ type: 6, index: 7, amount: 1 }] } });
  expect(can()).toBe(true);
  player(40, "99");
  expect(can()).toBe(false);
  player(39, "100");
  expect(can()).toBe(false);
});

test("a star counts the levels before a reform", () => {
  bag(1, [27, 4]);
  bag(6, [8, 2]);
  const can = (fields: object) => Spirits.satisfyTheConditionStar(spirit(fields));
  // Star 1 needs level 55. A reformed spirit may count the cap of the step before: 50 after one
  // reform is too low, 55 after two is enough, whatever its present level.
  expect([{ level: 50 }, { reformed: 1, level: 3 }, { reformed: 2, level: 3 }].map(can)).toEqual([false, false, true]);
  // Star 2 needs level 60, which 55 doesn't reach, and there is no star 3.
  expect([can({ reformed: 2, star: 1 }), can({ reformed: 2, star: 2 })]).toEqual([false, false]);
});

test("a fate waits when the codex knows the partner", () => {
  receive(MsgHead.DseCollectOpt, { collect_id_list: [80] });
  // The codex entry makes partner 8 known but not 9, so a fate waits only as long as 8 isn't among
  // the active ones.
  expect([[], [8], [9]].map((fate) => Spirits.spiritIsActive(spirit({ fate })))).toEqual([true, false, true]);
});

test("slots of the line-up", () => {
  // Slots count from 0, so slot 2 reads option 13, which opens at level 20 inclusive.
  expect([19, 20].map((level) => Spirits.getTeamLockByPos(level, 2))).toEqual([false, true]);
  const locks = Spirits.getTeamLockArray(19);
  // Seven slots come back although the tables describe only two of them; the others get an empty
  // text and level 0, and stay closed.
  expect(locks).toHaveLength(7);
  expect(locks[2]).toEqual({ des: "三", num: 20, isActive: false, openLevelStr: "20级开启" });
});

test("a spirit that the player doesn't have yet", () => {
  const preview = Spirits.getSpiritDataByTid(8, Spirits.getCommonSpiritInfo(8));
  expect(preview?.data).toMatchObject({
    ...{ tid: 8, level: 1, attack: 115, defence: 42, maxhp: 945, speed: 100, power: 300 },
    ...{ talent: 1, skin: 70, skin_unlocked: [70], incanterlimit: 2, star: 0, fate: [] },
  });
});

test("bonus texts", () => {
  expect([150, 1000].map((value) => Spirits.getCommonBuffDepict(2, value)[1])).toEqual(["1.5%", "10%"]);
  expect(Spirits.getCommonBuffDepict(1, 1000)).toEqual(["速度", "1000"]);
  const pic = "assets/ui/spirits_develop/atk.png";
  expect(Spirits.getBuffDepictArray(7, 1, 0)).toEqual({
    buffData: { value: 150, depict_l: "攻击", valueStr: "+1.5%", pic, isAll: true },
    passiveData: { depict_l: "守夜" },
  });
  // The row for 1012 has a buff id of 0 and only the skin flag. For 1013 there is no row, so the
  // result is empty.
  expect(Spirits.getBuffDepictArray(7, 2, 1)).toEqual({ skinData: { depict_l: "满月" } });
  expect(Spirits.getBuffDepictArray(7, 3, 1)).toEqual({});
  spirit();
  // Strips the colour tags, so the check doesn't hang on the colours themselves.
  const tip = Spirits.getSpiritFateActiveStr(7, 8).replace(/<font color='(\d+)'>(.*?)<\/font>/g, "$2");
  expect(tip).toBe("青灯+纸伞→青灯:攻击+12.5%");
});

test("what growth has cost", () => {
  const grown = spirit({ upgraded: 1, breakthrough: 0, star: 2, reformed: 1, level: 2, totalexp: 2500 });
  const things = (entries: Spirits.SpiritData | { type: number; id: number; count: number }[]) =>
    (entries as { type: number; id: number; count: number }[]).map(({ type, id, count }) => [type, id, count]);
  // The gold of rows 1000 and 1001 is merged into 170; the decree comes from 1002.
  expect(things(Spirits.getSpiritsBackItemArray([grown]))).toEqual([
    [4, 0, 170],
    [6, 7, 5],
    [1, 26, 3],
    [9, 3, 9],
  ]);
  // Item 27 was paid 6 and 4 times, and half of 10 is 5. Half of the single item 28 is less than
  // one, so it drops out.
  expect(things(Spirits.getSpiritsStarItemArray([grown], 0.5))).toEqual([
    [1, 27, 5],
    [6, 8, 1],
  ]);
  expect(things(Spirits.getSpiritsExpItemArray([grown], 0.5))).toEqual([
    [1, 501, 1],
    [1, 500, 2],
  ]);
  bag(1);
  bag(6, [7, 25]);
  // 50 pieces for the spirit and 25 from the bag are converted together.
  expect(things(Spirits.getSpiritsDebris([grown]))).toEqual([[9, 3, 300]]);
  // The row for level 50 is left out, since the first step ends on reaching it.
  expect(Spirits.getSpiritTotalExp(grown)).toBe(10 + 20 + 40 + 100 + 5);
});
