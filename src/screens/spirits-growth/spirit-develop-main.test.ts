/*
 * Drives the growth panel through a test game: taps and touches go in at the stage, server
 * messages through `game.receive`, and the checks read the drawn parts and the requests that went
 * out. The fixture is built anew before each test, so a test may change it freely. Reading
 * `game.sent()` empties it, hence a check sees what was sent since the last one. A spirit's new
 * state has to be delivered with `grow` before the answer that makes the panel draw it.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Dates } from "#framework";
import { type DseSingleSpiritInfo, type MessageFields, MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { goTo } from "../go-to";
import { answer, openPanel, told } from "../testing";
import { SpiritBreakthroughSuccess } from "./spirit-breakthrough-success";
import { SpiritDevelopMain } from "./spirit-develop-main";
import type { SpiritLevelupPart } from "./spirit-levelup-part";
import type { SpiritSkinPart } from "./spirit-skin-part";
import type { SpiritStarPart } from "./spirit-star-part";

let game: TestGame;
/** The wolf can advance and has an awakened look, the crane neither. */
const [Wolf, Crane] = [7, 8];
const [Scroll, Book] = [501, 502];

beforeEach(() => {
  const values = { InitialATK: 10, InitialDEF: 10, InitialHP: 10, Speed: 10, SpeedCoe: 0, FateID: [], Type: 1 };
  const spirit = { ...values, Name_l: "wolf", SpiritsModelId: 70, Talent: "1|1", Quality: "4|5", Grade: 4 };
  const free = { BreakCostPiece: -1, AdvanceCostItemID: -1, AdvanceCostTokenType: -1, NeedLevel: [1, 1] };
  const rates = { ...free, ATKRate: 100, DEFRate: 100, HPRate: 100, SpeedRate: 1, InitialRate: 0 };
  const steps = [1000, 1001, 1010].map((id) => [id, { id, ...rates, AdvanceCostGoldCount: 50 }]);
  const tab = (id: number, spiritName_l: string) => ({ id, spiritPosition: id, levelId: 0, redId: "", spiritName_l });
  // Level 4 is the cap before the first reform, and the tests of the bar and of the reform go
  // there to find the reform button. The experience row 1001 serves level 1 after one reform,
  // which is where the 300 in the reform test comes from.
  game = createTestGame({
    spirits_data: {
      [Wolf]: { ...spirit, id: Wolf, IfAdvance: 1, AwakSpiritsModelId: 71 },
      [Crane]: { ...spirit, id: Crane, Name_l: "crane", IfAdvance: 0, AwakSpiritsModelId: 0 },
    },
    spirits_model: { 70: { id: 70, SpiritsModel: "wolf" }, 71: { id: 71, SpiritsModel: "wolf" } },
    talent: { 1: { AttackPlus: 0, DefensePlus: 0, BloodPlus: 0, TalentDesc: "1|A" } },
    break_rate: Object.fromEntries(steps),
    spirits_reform: { 0: { Level: 4, Power: 1, ReformTime: 3600 }, 1: { Level: 9, Power: 2, ReformTime: 7200 } },
    spirits_exp: { 1: { Exp: 100 }, 2: { Exp: 100 }, 3: { Exp: 100 }, 4: { Exp: 100 }, 1001: { Exp: 300 } },
    spirits_reform_skill: { [Wolf]: { SkillId: [1], EnemyDamage: [500] } },
    skill_data: { 1: { SkillType: 1, SkillName_l: "bite", SkillMark_l: "" } },
    spirit_type: {
      1: tab(1, "level"),
      2: tab(2, "star"),
      3: tab(3, "break"),
      4: tab(4, "advance"),
      5: tab(5, "looks"),
    },
    item: { [Scroll]: { id: Scroll, Type: 7, RandomID: 100 }, [Book]: { id: Book, Type: 7, RandomID: 500 } },
    spirit_star_data: {
      1: {
        id: 1,
        needLevel: 1,
        costType: [1, 1, 1],
        costId: [Scroll, Book, Book],
        costNumber: [1, 1, 1],
        buffNumber: [1, 1, 1],
      },
    },
    spirit_star_item: { 1: { id: Scroll, replace: [Book] } },
    global_options: { 20: { Des_l: `${Scroll}|${Book}` } },
    err_code: { 4: { ErrorWords_l: "not now" }, 1000046: { ErrorWords_l: "buy some" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 30 }, currency: { gold: "1000", cash: 500 } });
  // Sets the rate for buying off a reform: 5 cash for each started 600 seconds.
  game.receive(MsgHead.DseReformInfo, { endtime: "", interval: 600, costnum: 5 });
  // Scrolls are held and Books are not; the test of the missing thing relies on that.
  game.receive(MsgHead.DseStorageList, { type: 1, items: [{ tid: Scroll, amount: 9 }] });
  game.receive(MsgHead.DseAllSpiritInfo, { soldiers: [Wolf, Crane].map((tid) => ({ tid, level: 1, skin: 70 })) });
  game.receive(MsgHead.DseFormationInfo, { forms: [Wolf, Crane].map((tid, place) => ({ tid, pos: place + 1 })) });
});

const open = (tab: number, tid = Wolf) => openPanel(game, SpiritDevelopMain, { data: [tid], panelType: [tab] });
const tabsOf = (panel: SpiritDevelopMain) => panel.tabs.map(({ label }) => label);
/**
 * The given fields come last and win over the defaults, so a call without `level` puts the spirit
 * at level 1.
 */
const grow = (tid: number, fields: MessageFields<DseSingleSpiritInfo>) =>
  game.receive(MsgHead.DseUpdateSpiritInfo, { soldiers: [{ tid, level: 1, skin: 70, ...fields }] });
/**
 * Answers for the wolf, whichever spirit is shown; a `code` other than 0 makes it a refusal.
 */
const developed = (action: number, code = 0) => game.receive(MsgHead.DseSpiritDevelop, { id: Wolf, action, code });

test("the tabs follow the spirit and how far it has come", () => {
  const panel = open(5);
  expect(tabsOf(panel)).toEqual(["level", "star", "break", "looks"]);
  game.stage.tap(panel.rightBtn);
  expect(tabsOf(panel)).toEqual(["level", "star", "break"]);
  // The crane has no other look, so the panel falls back from tab 5 to the levels.
  expect(panel.tabView).toBe(1);
  // The line-up holds two spirits, so the second step to the right wraps round to the first.
  game.stage.tap(panel.rightBtn);
  expect(panel.curSpirit?.data.tid).toBe(Wolf);

  // With this breakthrough the wolf has none left, and the advance takes over the third place.
  grow(Wolf, { breakthrough: 1 });
  expect(tabsOf(open(4))).toEqual(["level", "star", "advance", "looks"]);
});

test("a task leads to a spirit that can grow there, and has not come as far as it asks", () => {
  const shown = (tab: number, goal?: number) => {
    goTo(["game.ui.spiritsSystem.spiritsDevelop.SpiritDevelopMain", tab, goal]);
    const panel = Game.Module.GetModule("game.ui.spiritsSystem.spiritsDevelop.SpiritDevelopMain");
    // Read before the release, which clears `curSpirit`.
    const tid = panel.curSpirit?.data.tid;
    panel.Release();
    return tid;
  };
  expect(shown(3)).toBe(Wolf);
  grow(Wolf, { breakthrough: 1 });
  // The wolf can't break through any more, so that task goes to the crane, while the advance is
  // open to the wolf.
  expect([shown(3), shown(4)]).toEqual([Crane, Wolf]);
  grow(Wolf, { level: 3 });
  // The wolf stands at level 3: still below a goal of 4, but no longer below a goal of 3, which
  // leaves the crane at level 1.
  expect([shown(1), shown(1, 4), shown(1, 3)]).toEqual([Crane, Wolf, Crane]);
  // nobody can go on without books
  game.receive(MsgHead.DseStorageList, { type: 1, items: [] });
  expect([shown(1, 4), shown(1, 3)]).toEqual([Wolf, Crane]);
});

test("an item that is held is used again after each answer, and no more once it is let go", () => {
  const part = open(1).spiritLevelupPart as SpiritLevelupPart;
  const use = ["DceUseItem", { tid: Scroll, amount: 1, msgType: 1, param: Wolf }];
  const fed = (level: number, code = 0) => {
    // The new level comes first, because the answer makes the panel read the stored spirit again.
    if (!code) grow(Wolf, { level });
    game.receive(MsgHead.DseUseItem, { tid: Scroll, amount: 1, msgType: 1, param: Wolf, code });
  };
  const { x, y } = game.stage.middleOf(part.itemArray[0]);
  game.stage.down(x, y);
  expect(game.sent()).toEqual([use]);
  game.stage.step(600);
  // Time alone doesn't repeat the use: 600 ms go by without an answer, and nothing more is sent.
  expect(game.sent()).toEqual([]);
  fed(2);
  game.stage.step(60);
  expect(game.sent()).toEqual([use]);
  game.stage.up(x, y);
  // The answer to the use still under way is drawn after the finger is lifted, but it no longer
  // sets off another one.
  fed(3);
  game.stage.step(1000);
  expect(game.sent()).toEqual([]);
  expect([part.reformlevelComp.levelTxt.text, part.expTxt.text]).toEqual(["3级", "0/100"]);
});

test("holding ends with the first refusal, which is told once; a new touch asks again", () => {
  const part = open(1).spiritLevelupPart as SpiritLevelupPart;
  const use = { tid: Scroll, amount: 1, msgType: 1, param: Wolf };
  const { x, y } = game.stage.middleOf(part.itemArray[0]);
  game.stage.down(x, y);
  game.receive(MsgHead.DseUseItem, { ...use, code: 4 });
  game.stage.step(1000);
  // One use in a whole second of holding: the refusal has ended the repeats, although the finger
  // is still down.
  expect(game.sent()).toEqual([["DceUseItem", use]]);
  expect(told()).toEqual(["not now"]);
  game.stage.up(x, y);
  game.stage.down(x, y);
  expect(game.sent()).toEqual([["DceUseItem", use]]);
});

test("a thing that isn't there leads to where it can be had", () => {
  const part = open(1).spiritLevelupPart as SpiritLevelupPart;
  // The spy keeps the output quiet and records it; the last check finds the name of the wanted
  // module in it.
  const missing = vi.spyOn(console, "info").mockImplementation(() => {});
  game.stage.tap(part.itemArray[1]);
  expect([game.sent(), told().length]).toEqual([[], 1]);
  expect(part.hintTxt.text).toContain("轻触");
  // With the bag emptied, the hint has to change from how to feed to having nothing left to read.
  game.receive(MsgHead.DseStorageList, { type: 1, items: [] });
  game.receive(MsgHead.DseItemChange, {});
  expect(part.hintTxt.text).toContain("书都读完了");
  expect(missing).toHaveBeenCalledWith(expect.stringContaining("GetResourceMain"));
});

test("the bar climbs level by level, and a tap on the spirit shows the end at once", () => {
  const part = open(1).spiritLevelupPart as SpiritLevelupPart;
  // The bar has to climb from level 1 to the cap at 4. There the text reads "Max", and the books
  // give way to the reform button.
  grow(Wolf, { level: 4, exp: 20 });
  game.receive(MsgHead.DseUseItem, { tid: Scroll, amount: 1, msgType: 1, param: Wolf });
  expect(part.isPlayExp).toBe(true);
  expect(part.curLevel).toBeLessThan(4);
  expect(part.itemGroup.visible).toBe(true);
  game.stage.tap(part.expGroup);
  expect([part.curLevel, part.expTxt.text]).toEqual([4, "Max"]);
  expect([part.itemGroup.visible, part.reformBtn.visible]).toEqual([false, true]);
});

test("a reform starts once, can be bought off, and leads to the next levels", async () => {
  grow(Wolf, { level: 4 });
  const part = open(1).spiritLevelupPart as SpiritLevelupPart;
  game.stage.tap(part.reformBtn);
  // The second tap comes before the answer and must not send a second request.
  game.stage.tap(part.reformBtn);
  expect(game.sent()).toEqual([["DceSpiritDevelop", { id: Wolf, action: 1 }]]);
  // 1300 seconds are two full intervals of 600 and the start of a third, and 3 times 5 makes the
  // 15 expected below.
  const endtime = String(Math.floor(Dates.GetServerTime()) + 1300);
  game.receive(MsgHead.DseReformInfo, { spiritid: Wolf, endtime, interval: 600, costnum: 5 });
  developed(1);
  expect([part.reformBtn.visible, part.ingGroup.visible, part.gogokCountTxt.text]).toEqual([false, true, "15"]);

  // One short of the price: after the yes to 15 a second question follows, and turning it down
  // sends nothing.
  game.receive(MsgHead.DseUserInfo, { info: { level: 30 }, currency: { cash: 14 } });
  game.stage.tap(part.quickReformBtn);
  expect(await answer(game, true)).toContain("15");
  expect([await answer(game, false), game.sent()]).toEqual(["buy some", []]);
  game.receive(MsgHead.DseUserInfo, { info: { level: 30 }, currency: { cash: 15 } });
  game.stage.tap(part.quickReformBtn);
  await answer(game, true);
  expect(game.sent()).toEqual([["DceSpiritDevelop", { id: Wolf, action: 5 }]]);
  // The reform is cleared and the spirit changed before the answer comes, since the answer redraws
  // the tab from both.
  game.receive(MsgHead.DseReformInfo, { endtime: "", interval: 600, costnum: 5 });
  grow(Wolf, { level: 1, reformed: 1 });
  developed(5);
  expect([part.itemGroup.visible, part.expTxt.text]).toEqual([true, "0/300"]);
  // The start of the reform is drawn without a word; its end is what gets told.
  expect(told()).toHaveLength(1);
});

test("replacements go into a star only when they are ticked", () => {
  // The star's row asks for one Scroll and two Books, while the bag holds just Scrolls. With the
  // box ticked, the tap sends action 8.
  const part = open(2).curPart as unknown as SpiritStarPart;
  game.stage.tap(part.checkBox);
  game.stage.tap(part.btnUpstar);
  expect(game.sent()).toEqual([["DceSpiritDevelop", { id: Wolf, action: 8 }]]);
});

test("another look can be put on", () => {
  const part = open(5).curPart as unknown as SpiritSkinPart;
  // The wolf wears model 70; the other button stands for its awakened model, 71.
  game.stage.tap(part.skinsBtn_1);
  game.stage.tap(part.changeSkinsBtn);
  expect(game.sent()).toEqual([["DceChangeSpiritSkin", { tid: Wolf, skin_id: 71 }]]);
});

test("the last breakthrough leads to the advance", () => {
  const panel = open(3);
  const part = panel.curPart as unknown as { breakthroughBtn: never; breaklimits: { visible: boolean } };
  expect(part.breaklimits.visible).toBe(false);
  game.stage.tap(part.breakthroughBtn);
  game.stage.tap(part.breakthroughBtn);
  expect(game.sent()).toEqual([["DceSpiritDevelop", { id: Wolf, action: 2 }]]);
  // A refusal is told and leaves the breakthrough tab open.
  developed(2, 4);
  expect([told(), panel.tabView]).toEqual([["not now"], 3]);
  // The same place in the row now has to hold the advance, and the panel has to move there from
  // tab 3 by itself.
  grow(Wolf, { breakthrough: 1 });
  developed(2);
  expect([panel.tabView, tabsOf(panel)[2]]).toEqual([4, "advance"]);
  const success = Game.Module.Get(SpiritBreakthroughSuccess);
  expect(success.curSpirit?.data.breakthrough).toBe(1);
  game.stage.step(1000);
  game.stage.tap(success.spirits_property_affTxt);
  expect(success.onStage).toBe(false);
});
