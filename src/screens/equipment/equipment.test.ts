/*
 * Drives the equipment panels through a test game: tables and records go in as messages, taps are
 * made on the stage, and the tests read labels, sent requests and told messages. Each test starts
 * from a new game with two spirits in the line-up and a player of level 30, then hands out its own
 * pieces. Numbers in the tables are chosen so that rounding, the limit of points and the sets show
 * in the results.
 */
import { beforeEach, expect, test } from "vitest";
import { type EquipmentInfo, type MessageFields, MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import type { EquipChoiceItem } from "./equip-choice";
import { EquipPanelListUI } from "./equip-panel-list-ui";
import { EquipPanelUI } from "./equip-panel-ui";
import { equipQueRen } from "./equip-que-ren";
import { EquipTips } from "./equip-tips";

/**
 * Replaced before each test; the helpers below read it when they are called.
 */
let game: TestGame;

/**
 * Sword and Hat belong to set 5, the other two to none. Hat alone goes in slot 2.
 */
const [Sword, Hat, OldSword, Blade] = [11, 12, 21, 31];
const [Fox, Crane] = [7, 8];

/**
 * A table row with 40 as basic value and 6 more for each level after the first: level 3 gives 40 +
 * 2 * 6 = 52, level 7 gives 76.
 */
const equipment = (id: number, Name_l: string, Type: number, Quality: number, equipsets = 0) => ({
  ...{ id, Name_l, Type, Quality, equipsets, Name_2_l: `piece of ${Name_l}`, rate: "rate_1.png" },
  ...{
    basicValue: 40,
    upgradeValue: 6,
    upgradeType: 1,
    additiveType: [2, 2, 2, 2],
    additiveValue: [200, 250, 300, 400],
  },
});

/**
 * One row for each refinement level from 0 to 15, the highest.
 */
const growth = Object.fromEntries(
  Array.from({ length: 16 }, (_, id) => [
    id,
    { id, percentage_0: [id * 100, 0, 0, 0], percentage_1: [id * 150, 0, 0, 0] },
  ]),
);

beforeEach(() => {
  game = createTestGame({
    equipment: {
      [Sword]: equipment(Sword, "sword", 1, 1, 5),
      [Hat]: equipment(Hat, "hat", 2, 1, 5),
      [OldSword]: equipment(OldSword, "old sword", 1, 1),
      [Blade]: { ...equipment(Blade, "blade", 1, 2), basicValue: 70 },
    },
    spirits_data: { [Fox]: { id: Fox, Name_l: "fox" }, [Crane]: { id: Crane, Name_l: "crane" } },
    buff_depict: { 1: { id: 1, Type: 0, depict_l: "attack" }, 2: { id: 2, Type: 1, depict_l: "attack" } },
    fighting_buff_name: { 1: { id: 1, name_0_l: "attack" }, 2: { id: 2, name_0_l: "attack" } },
    equip_suit_attribute: {
      5: {
        ...{ id: 5, setseffect0: [2, 500, 1, 10], effecttg0: [0, 0], setseffect1: [2, 800], effecttg1: [0] },
        ...{ setseffect2: [2, 1500], effecttg2: [0] },
      },
    },
    equip_strengthen: Object.fromEntries([1, 2, 3, 4, 5].map((id) => [id, { id, upCost: 99 + 2 * id }])),
    equip_type_coefficient: { 1: { coefficient: 1.5 }, 2: { coefficient: 1 } },
    equip_quality_coefficient: { 1: { coefficient: 1 }, 2: { coefficient: 1 } },
    refining_equipment: { 14: { id: 14, upCost1: [120], upCost2: [150] }, 0: { id: 0, upCost1: [20], upCost2: [30] } },
    equip_refining_growth: growth,
    level_function: { 25: { id: 25, Level: 24, Tips1_l: "refining from level 24 on" } },
    err_code: {
      2: { ErrorWords_l: "no" },
      8: { ErrorWords_l: "too little gold" },
      501: { ErrorWords_l: "too little of {0}" },
      904: { ErrorWords_l: "bad luck" },
      1000009: { ErrorWords_l: "it fits" },
      1000013: { ErrorWords_l: "taken off" },
      1000014: { ErrorWords_l: "grow first" },
    },
  });
  // Fox stands at position 1 and Crane at 2, so a piece with pos 2 is Crane's.
  game.receive(MsgHead.DseFormationInfo, { forms: [Fox, Crane].map((tid, i) => ({ tid, pos: i + 1 })) });
  // Above level 24, where refinement opens, so tests need not care about the gate.
  player(30);
});

/**
 * The 120 points are just what a refinement of the sword from level 14 costs, and too few for the
 * 150 of the blade.
 */
const player = (level: number) =>
  game.receive(MsgHead.DseUserInfo, { info: { level }, currency: { gold: "100000", refine_point: 120 } });

/**
 * Ids follow the order of the arguments, from "1" on, so "4" in an expectation is the fourth
 * piece. What a test gives replaces the defaults; a piece without pos is worn by nobody.
 */
function own(...pieces: MessageFields<EquipmentInfo>[]): void {
  const infos = pieces.map((piece, i) => ({ oid: String(i + 1), enhanceLevel: 1, prop_value: 40, ...piece }));
  game.receive(MsgHead.DseAllEquipmentInfo, { infos });
}

test("the slots of a spirit, one after the other", () => {
  own({ tid: Sword, pos: 1, enhanceLevel: 3 }, { tid: Hat, pos: 1 });
  const panel = openPanel(game, EquipPanelUI, { data: 1, panelType: [2] });
  expect([panel.labelMessage1.text, panel.bright2.visible, panel.no_equipment.visible]).toEqual(["hat", true, false]);
  game.stage.tap(panel.rightBtn);
  expect([panel.no_equipment.visible, panel.menu.visible, panel.xinxi.visible]).toEqual([true, false, false]);
  // From slot 3 over 4 back to 1, which shows that the slots go round.
  game.stage.tap(panel.rightBtn);
  game.stage.tap(panel.rightBtn);
  expect([panel.labelMessage1.text, panel.labelMessage14.text]).toEqual(["sword", "attack + 52"]);
  // two of the set are worn
  expect([panel.have.labelMessage49.text, panel.have.tier2.visible, panel.have.tier3.visible]).toEqual([
    "attack:+5%",
    true,
    false,
  ]);
  // With two worn, the first bonus is active and its cover gone, while the one for three is still
  // covered.
  game.stage.tap(panel.caidan4);
  expect([panel.inactive1.visible, panel.inactive2.visible, panel.setCell2.visible]).toEqual([false, true, true]);
});

test("three of a set bring the bonus of three", () => {
  // The hat is there twice: worn pieces are counted, not different ones.
  own(...[Sword, Hat, Hat].map((tid) => ({ tid, pos: 1 })));
  expect(openPanel(game, EquipPanelUI, { data: 1, panelType: [1] }).have.tier3.visible).toBe(true);
});

test("a refinement that is too dear stands there in red", () => {
  // The blade is of quality 2, so it costs 150 with 120 points at hand.
  own({ tid: Blade, pos: 1, refineLevle: 14 });
  expect(openPanel(game, EquipPanelUI, { data: 1, panelType: [1] }).labelMessage25.color).toBe(0xff0000);
});

test("a set names what is missing, whoever else may wear it", () => {
  // The hat is worn at position 2 and so does not count for position 1.
  own({ tid: Sword, pos: 1 }, { tid: Hat, pos: 2 });
  const panel = openPanel(game, EquipPanelUI, { data: 1, panelType: [1] });
  expect(panel.missingTxt.text).toBe("还差hat");
});

test("an enhancement costs what the panel says, and shows at once", () => {
  own({ tid: Sword, pos: 1 });
  const panel = openPanel(game, EquipPanelUI, { data: 1, panelType: [1] });
  // The costs from level 1 on are 101, 103, 105, 107 and 109, each times 1.5: 151 + 154 + 157 +
  // 160 + 163 = 785. Rounding only the sum would give 787.
  game.stage.tap(panel.caidan2);
  // each level is rounded down on its own
  expect([panel.labelMessage11.text, panel.labelMessage10.text]).toEqual(["151", "785"]);
  // The second tap comes before the answer to the first and sends nothing.
  game.stage.tap(panel.confirmBtn);
  game.stage.tap(panel.confirmBtn);
  expect(game.sent()).toEqual([["DceEquipmentEnhance", { oid: "1", times: 5 }]]);
  // The record comes before the answer. The tries bring 1 + 1 + 2 + 1 + 1 = 6 levels, from 1 to 7.
  game.receive(MsgHead.DseUpdateEquipmentInfo, { infos: [{ oid: "1", tid: Sword, pos: 1, enhanceLevel: 7 }] });
  game.receive(MsgHead.DseEquipmentEnhance, { oid: "1", times: 5, enhancelevel: [1, 1, 2, 1, 1] });
  expect(panel.labelMessage7.text).toBe("attack + 76");
});

test("after a new login the open panel shows what is true by then", () => {
  own({ tid: Sword, pos: 1 });
  const panel = openPanel(game, EquipPanelUI, { data: 1, panelType: [1] });
  game.stage.tap(panel.caidan2);
  own({ tid: Sword, pos: 1, enhanceLevel: 7 });
  // No answer draws the panel here, only the message with the records, so the stage moves on
  // before the label is read.
  game.stage.step(50);
  expect(panel.labelMessage7.text).toBe("attack + 76");
});

// The first three codes get words chosen by the panel: 501 speaks of gold although its own text
// has a gap to fill. The last one takes its words from the error table.
test.each([
  [501, "too little gold"],
  [903, "grow first"],
  [11, "特权4级后可以一键强化"],
  [2, "no"],
])("an enhancement that is refused with %i", (code, words) => {
  own({ tid: Sword, pos: 1 });
  openPanel(game, EquipPanelUI, { data: 1, panelType: [1] });
  game.receive(MsgHead.DseEquipmentEnhance, { oid: "1", code });
  expect(told()).toEqual([words]);
});

test("refinement opens with the player's level, and ends at 15", () => {
  // One level short of the gate, so the tap on the third tab is refused and the first stays.
  player(23);
  own({ tid: Sword, pos: 1, refineLevle: 14 });
  const panel = openPanel(game, EquipPanelUI, { data: 1, panelType: [1] });
  game.stage.tap(panel.caidan3);
  expect([told(), panel.xinxi.visible, panel.caidan3.enabled]).toEqual([["refining from level 24 on"], true, true]);
  player(24);
  game.stage.tap(panel.caidan3);
  // as many points as there are: not in red
  expect([panel.labelMessage25.text, panel.labelMessage25.color]).toEqual(["120", 0x5e3b3b]);
  // At 14 the last milestone is reached: its 400 reads as 4%, with a colon in place of the plus,
  // and its mark is hidden.
  expect([panel.labelMessage37.text, panel.shierjihuo.visible]).toEqual(["attack:4%", false]);
  game.stage.tap(panel.confirmBtn2);
  expect(game.sent()).toEqual([["DceEquipmentRefine", { oid: "1", times: 1 }]]);
  game.receive(MsgHead.DseUpdateEquipmentInfo, { infos: [{ oid: "1", tid: Sword, pos: 1, refineLevle: 15 }] });
  // The answer says that the highest level is reached; the panel shows it, and nothing is told.
  game.receive(MsgHead.DseEquipmentRefine, { oid: "1", code: 905 });
  expect([panel.labelMessage29.text, panel.confirmBtn2.enabled, told()]).toEqual(["已经炼到头了", false, []]);
});

// Only a series of five speaks of failures: success at the third try tells of two. A single
// failure is left to its clip.
test.each([
  [{ code: 0, times: 5, success_time: 3 }, ["前2回火候差一点，这回成了"]],
  [{ code: 0, times: 5, success_time: 1 }, []],
  [{ code: 904, times: 5 }, ["bad luck"]],
  [{ code: 904, times: 1 }, []],
  [{ code: 11 }, ["特权3级后可以一次淬炼五回"]],
])("refinements answered with %o", (answer, words) => {
  own({ tid: Sword, pos: 1 });
  openPanel(game, EquipPanelUI, { data: 1, panelType: [1] });
  game.receive(MsgHead.DseEquipmentRefine, answer);
  expect(told()).toEqual(words);
});

test("a piece is taken off, and the panel closes", () => {
  own({ tid: Sword, pos: 1 });
  const panel = openPanel(game, EquipPanelUI, { data: 1, panelType: [1] });
  game.stage.tap(panel.xxBtn);
  expect(game.sent()).toEqual([["DceEquipmentGearUp", { oid: "1", pos: 0 }]]);
  // Position 0 in the answer is what closes the panel.
  game.receive(MsgHead.DseEquipmentGearUp, { oid: "1", pos: 0 });
  expect([told(), panel.onStage]).toEqual([["taken off"], false]);
});

test("the list to choose from: free ones, or those of others too; one of these is asked for", async () => {
  // The first is worn by Fox, the second and third are free, the fourth is Crane's, and the hat
  // belongs to another slot, so it is never listed.
  own(
    { tid: Sword, pos: 1, enhanceLevel: 11 },
    { tid: OldSword, enhanceLevel: 1, refineLevle: 1 },
    { tid: Blade },
    { tid: Sword, pos: 2, enhanceLevel: 21 },
    { tid: Hat },
  );
  const panel = openPanel(game, EquipPanelListUI, { data: 1, panelType: [1] });
  const rows = () => panel.equipGroup.rows as EquipChoiceItem[];
  const shown = () =>
    rows().map(
      ({ state, itemDescTxt0, differenceTxt }) => state === "piece" && [itemDescTxt0.text, differenceTxt.text],
    );
  // the finer piece is new, and better all the same
  expect(shown()).toEqual([["blade", "▲30"], ["old sword", "▲1"], false]);
  // Now Crane's sword is listed as well, at the top; Fox's own is left out either way.
  game.stage.tap(panel.checkRight);
  expect(shown()).toEqual([["sword", ""], ["blade", "▲30"], ["old sword", "▲1"], false]);
  expect(game.sent()).toEqual([["DceAllEquipmentInfo", {}]]);

  // The first row belongs to Crane, so the tap opens the question, and nothing is sent before the
  // answer to it.
  game.stage.tap(rows()[0].buyBtn);
  await game.stage.wait(400);
  const question = Game.Module.Get(equipQueRen);
  expect([question.labelMessage3.text, game.sent()]).toEqual(["它正穿在crane身上，要拿过来吗？", []]);
  game.stage.tap(question.btnGet0);
  expect([game.sent(), question.onStage]).toEqual([[["DceEquipmentGearUp", { oid: "4", pos: 1 }]], false]);
  // A refusal leaves the list open to choose again; only the answer without a code closes it.
  game.receive(MsgHead.DseEquipmentGearUp, { oid: "4", pos: 1, code: 2 });
  expect(panel.onStage).toBe(true);
  game.receive(MsgHead.DseEquipmentGearUp, { oid: "4", pos: 1 });
  expect([told(), panel.onStage]).toEqual([["no", "it fits"], false]);
  // The box that was ticked before is clear when the list opens anew.
  expect(openPanel(game, EquipPanelListUI, { data: 2, panelType: [1] }).checkRight.selected).toBe(false);
});

test("a tip about pieces of equipment; the next one is about equipment again", () => {
  const tips = Game.Module.Get(EquipTips);
  // The kind has to be set before loading, since the texts are filled in then.
  tips.SetEquipType(8);
  tips.SetValues({ data: [Sword] });
  tips.Load();
  game.stage.step(400);
  expect([tips.labelMessage2.text, tips.itemPiece.visible]).toEqual(["piece of sword", true]);
  expect([tips.labelMessage13.text, tips.labelMessage19.text]).toEqual(["attack:+40", "淬炼6级：attack+2.5%"]);
  // Opened without naming a kind: the release of the former tip must have put it back.
  const next = openPanel(game, EquipTips, { data: [Blade] });
  expect([next.labelMessage2.text, next.itemPiece.visible, next.have0.visible]).toEqual(["blade", false, false]);
});
