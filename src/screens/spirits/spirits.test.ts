/*
 * Runs the spirit panels against a small game of four spirits. Before each test the tables are
 * rebuilt and the server's messages give the player Fox and Wolf, with Fox alone in the formation;
 * Crane and Owl exist in the tables only. The tests open a panel, send messages or tap, and then
 * compare what is displayed, told or sent.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import type { Component, Image, Label } from "#engine";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import type { SpiritsUtils } from "#uikit";
import { openPanel, told } from "../testing";
import { FateActiviteMain } from "./fate-activite-main";
import { SpiritCompareMain } from "./spirit-compare-main";
import { SpiritTargetMain } from "./spirit-target-main";
import { SpiritsInformation } from "./spirits-information";

let game: TestGame;
const [Fox, Wolf, Crane, Owl] = [7, 8, 9, 10];

beforeEach(() => {
  // The spirits differ in id, name and grade only. Two entries in FateID leave the third fate
  // place empty, which the first test checks.
  const spirit = (id: number, Name_l: string, Grade: number) => ({
    ...{
      id,
      Name_l,
      Grade,
      SpiritsModelId: 70,
      Talent: "1",
      Quality: "4",
      IfAdvance: 0,
      Remak_l: `${Name_l} was born`,
    },
    ...{ NormalSkill: 1, FurySkill: 1, PassiveSkill: 1, FateID: [Wolf, Crane], FateBuff: [1, 1], FateValue: [5, 6] },
  });
  const option = (Num: number) => ({ Num, Des_l: "" });
  // The options get the keys 11 to 17, in the order of the levels listed, so the sixth wants level
  // 60 and the seventh 70.
  game = createTestGame({
    spirits_data: {
      [Fox]: spirit(Fox, "fox", 4),
      [Wolf]: spirit(Wolf, "wolf", 1),
      [Crane]: spirit(Crane, "crane", 4),
      [Owl]: spirit(Owl, "owl", 2),
    },
    spirits_model: { 70: { HalfLengthPhoto: "x" } },
    talent: { 1: { TalentDesc: "1|A", AttackPlus: 0, DefensePlus: 0, BloodPlus: 0 } },
    break_rate: { 1000: {} },
    skill_data: { 1: { SkillName_l: "bite", SkillMark_l: "hurts" } },
    buff_depict: { 1: { Type: 0, depict_l: "attack" } },
    global_options: Object.fromEntries([1, 1, 1, 1, 1, 60, 70].map((level, i) => [11 + i, option(level)])),
    spirit_target: {
      3: { id: 3, spiritNumber: [2, 3, 1], targetCondition: [1, 2, 3], conditionNumber: [20, 1, 2], giftId: 1 },
    },
  });
  // Level 45 lies between the five options of level 1 and those of 60 and 70, so a later tap can
  // meet a closed place.
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 } });
  game.receive(MsgHead.DseAllSpiritInfo, {
    soldiers: [
      { tid: Fox, level: 30, skin: 70, breakthrough: 2, fate: [Wolf] },
      { tid: Wolf, level: 9, skin: 70 },
    ],
  });
  // Positions count from 1, so index 2 puts Fox at position 3 and 0 marks the others as empty.
  game.receive(MsgHead.DseFormationInfo, {
    forms: [0, 0, Fox, 0, 0, 0, 0].map((tid, i) => ({ pos: i + 1, tid })),
  });
});

// it lies above the others
afterEach(() => Game.Module.Get(SpiritsInformation).Release());

test("a spirit's information: as it would come, or the player's own", () => {
  // Opens the panel with the given `data` and gathers into a plain object what depends on the
  // spirit's source.
  const shown = (data: number[]) => {
    const panel = openPanel(game, SpiritsInformation, { data });
    const { skillComp, fateComp, infoComp } = panel;
    return {
      level: panel.levelTxt.text,
      owner: panel.ownerTxt.text,
      isAsleep: skillComp.skillItem_2.skilllock.visible,
      fates: [0, 1, 2].map((i) => fateComp.getPart(`fate_${i}`)?.visible),
      active: fateComp.icon_0.grey === false,
      advance: infoComp.upgradedPropertyComp.visible,
    };
  };
  const fates = [true, true, false];
  expect(shown([Fox])).toEqual({
    level: "1级",
    owner: "初见时的模样",
    isAsleep: true,
    fates,
    active: false,
    advance: true,
  });
  // The source 1 picks the player's own Fox: level 30 instead of 1, no owner's caption, and the
  // bond with Wolf active.
  expect(shown([Fox, 1])).toEqual({ level: "30级", owner: "", isAsleep: true, fates, active: true, advance: true });
  // Breakthrough goes from 2 to 3, which is what wakes the passive skill.
  game.receive(MsgHead.DseUpdateSpiritInfo, { soldiers: [{ tid: Fox, skin: 70, breakthrough: 3 }] });
  expect(shown([Fox, 1]).isAsleep).toBe(false);
  // Owl isn't among the player's spirits, and its grade 2 is below the 3 that the upgraded row
  // needs.
  expect(shown([Owl])).toMatchObject({ owner: "还没来到你身边", advance: false });
});

test("a tab that the opener asks for is shown once", () => {
  const pages = ({ infoComp, biographyComp }: SpiritsInformation) => [infoComp.visible, biographyComp.visible];
  expect(pages(openPanel(game, SpiritsInformation, { data: [Fox], panelType: [3] }))).toEqual([false, true]);
  // No `panelType` here: the first page must return, which fails if the earlier request outlives
  // its panel.
  expect(pages(openPanel(game, SpiritsInformation, { data: [Fox] }))).toEqual([true, false]);
});

test("two spirits are compared; the switch says whose side is chosen", () => {
  const panel = openPanel(game, SpiritCompareMain, { data: [Wolf] });
  const heads = () => panel.itemGroup.children as SpiritsUtils.SpiritHead[];
  const names = () => [panel.spiritsName1.text, panel.spiritsName2.text];
  const framed = () => heads().map((head) => [head.data?.data.tid, head.chooseframe.visible]);
  // the two lowest grades share a tab; levels are those of newcomers
  expect(framed()).toEqual([
    [Owl, false],
    [Wolf, false],
  ]);
  // Wolf is level 9 in the player's hands, yet 1 is expected. The second radar stays hidden until
  // a second spirit is chosen.
  expect([names(), heads()[1].data?.data.level, panel.radar2.visible]).toEqual([["wolf", ""], 1, false]);
  game.stage.tap(heads()[0]);
  expect([names(), framed()[0][1]]).toEqual([["wolf", "owl"], true]);
  // After the switch the frame marks the spirit of the other side, here Wolf, and the next choice
  // replaces that one.
  game.stage.tap(panel.switchBtn);
  expect(framed()[1][1]).toBe(true);
  game.stage.tap(panel.tab_2);
  game.stage.tap(heads()[1]);
  // Crane takes the place of Wolf, while Owl on the second side stays.
  expect(names()).toEqual(["crane", "owl"]);
});

test("a goal shows who counts, is claimed once for each answer, and then closes", () => {
  const panel = openPanel(game, SpiritTargetMain, { panelType: [3] });
  // Opening asks for the goal at once, with the tab's number as `param`.
  expect(game.sent()).toEqual([["DceSpiritTargetChallenge", { type: 1, param: 3 }]]);
  // Progress 9 for a task that needs 2 is capped to 2/2, 1 of 3 stays as it is, and the third
  // task, absent from the answer, counts as 0/1.
  const answer = {
    type: 1,
    param: 3,
    spiritid: [Fox],
    rewardlist: [
      { taskid: 1, param: 9, state: 1 },
      { taskid: 2, param: 1 },
    ],
  };
  game.receive(MsgHead.DseSpiritTargetChallenge, answer);
  const numbers = [0, 1, 2].map((task) => panel.getPart<Label>(`labelNum${task}`)?.text);
  const marks = [0, 1].map((slot) => panel.getPart<Image>(`get_${slot}`)?.visible);
  expect([numbers, marks, panel.getBtn.enabled]).toEqual([["2/2", "1/3", "0/1"], [true, false], false]);
  // The sixth place needs level 60, so the tap only brings a message.
  game.stage.tap(panel.getPart<Component>("item_5") as Component);
  expect(told()).toEqual(["这个位置还没有开启"]);

  game.receive(MsgHead.DseSpiritTargetChallenge, { ...answer, state: 1 });
  game.stage.tap(panel.getBtn);
  // The second tap comes before any answer and must not send another request.
  game.stage.tap(panel.getBtn);
  expect(game.sent()).toEqual([["DceSpiritTargetChallenge", { type: 2, param: 3 }]]);
  game.receive(MsgHead.DseSpiritTargetChallenge, { type: 2, param: 3 });
  expect(panel.onStage).toBe(false);
});

test("bonds are celebrated one after the other, then listed", async () => {
  const panel = openPanel(game, FateActiviteMain, {
    data: [Wolf, Crane].map((spirit2) => ({ spirit1: Fox, spirit2 })),
  });
  await game.stage.wait();
  expect([panel.itemGroup.children.length, panel.itemScroller.visible]).toEqual([2, false]);
  // Ten waits of 400 ms rather than one of 4000, so that the steps that follow one another get
  // their turn in between.
  for (let ms = 0; ms < 4000; ms += 400) {
    await game.stage.wait(400);
  }
  expect(panel.itemScroller.visible).toBe(true);
});
