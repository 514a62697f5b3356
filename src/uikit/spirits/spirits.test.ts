/*
 * Drives the spirit helpers and widgets against a game built from a few small config tables.
 * Server messages go in through `game.receive`, and what comes out is read from the parts of real
 * skins, from returned values or from `game.sent()`. The helpers `owned` and `wearing` use the
 * shared `game`, which is made anew before each test, so they work only inside a test body.
 */
import { beforeEach, expect, test } from "vitest";
import { Component, Group, Image, type Label } from "#engine";
import { MsgHead } from "#protocol";
import { Spirits } from "#rules";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import "../testing";
import { SpiritsManager } from "./spirits-manager";
import { SpiritsMC } from "./spirits-mc";
import * as SpiritsUtils from "./utils";

const talent = (TalentDesc: string) => ({ TalentDesc });
/**
 * `Talent` lists the talents before and after the advance, here records 1 and 2 of the talent
 * table. Spirit 8 copies this record and differs in rank, and it has no passive skill.
 */
const spirit = { SpiritsModelId: 70, AwakSpiritsModelId: 71, Talent: "1|2", Quality: "4|5", Name_l: "fox", Rank: 3 };

let game: TestGame;

beforeEach(() => {
  game = createTestGame({
    spirits_data: { 7: { ...spirit, PassiveSkill: 74 }, 8: { ...spirit, Rank: 1 } },
    spirits_model: { 70: { SpiritsHeadSculp: "fox" }, 71: { SpiritsModelName_1: "moon" } },
    talent: { 1: talent("1|B,3|?"), 2: talent("1|A+,2|C,3|S") },
    break_buff: {
      1: { SpiritsID: 7, SpiritsCoe: 1001, BuffID: 1, BuffValue: 150, ToAll: 1, IsPassive: 1 },
      2: { SpiritsID: 7, SpiritsCoe: 1002, BuffID: 0, IsSkin: 1 },
    },
    buff_depict: { 1: { Type: 1, depict_l: "attack" } },
    skill_passive_data: { 74: { SkillName_l: "guard" } },
  });
});

/**
 * The given fields are spread last, so a test can override the level or the skin as well as add to
 * them.
 */
const owned = (fields = {}) => {
  game.receive(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid: 7, level: 12, skin: 70, ...fields }] });
  return Spirits.getSpiritDataByTid(7) as Spirits.SpiritData;
};

const wearing = (skin: string) => {
  const component = new Component();
  game.stage.addChild(component);
  component.skinName = skin;
  return component;
};

// The group first gets three stars, so each case also proves that earlier children are replaced.
// With zero stars, `showNone` decides between one child that is no Image and an empty group.
// Counts above five are expected to leave the count less five: 7 gives 2 children and 10 gives 5.
test.each([
  [0, true, 1],
  [0, false, 0],
  [7, true, 2],
  [10, true, 5],
])("%i stars", (count, showNone, children) => {
  const group = new Group();
  SpiritsUtils.refreshStar(3, group);
  SpiritsUtils.refreshStar(count, group, showNone);
  expect(group.children).toHaveLength(children);
  expect(group.children[0] instanceof Image).toBe(count > 0);
});

// One head is filled three times, so whatever a call fails to reset shows up in the next
// expectation. Two reforms put "2·" before the level, and without the field the prefix and the
// mark both go.
test("a head shows a spirit, and an empty one none", () => {
  const head = wearing("common_spirits_aquarehead") as SpiritsUtils.SpiritHead;
  SpiritsUtils.setSpiritsHeadItem(head, owned({ breakthrough: 3, reformed: 2 }));
  expect([head.starGroup.children.length, head.spiritslevel.text, head.reformed.visible]).toEqual([3, "2·12级", true]);
  SpiritsUtils.setSpiritsHeadItem(head, owned({ breakthrough: 1 }));
  expect([head.starGroup.children.length, head.spiritslevel.text, head.reformed.visible]).toEqual([1, "12级", false]);
  SpiritsUtils.setSpiritsHeadItem(head, null);
  expect([head.spiritGroup.visible, head.data]).toEqual([false, null]);
});

test("grades of talents, now and after the advance", () => {
  // Yields the number in the picture's path, or undefined when the part is missing or its source
  // is null.
  const grade = (component: Component, part: string) =>
    (component.getPart<Image>(part)?.source as string | null)?.match(/Juage_(\d)/)?.[1];
  const now = wearing("spirits_talents");
  SpiritsUtils.refreshTalentDesc("1|B,3|?", now);
  expect([0, 1, 2].map((row) => now.getPart(`talentItem_${row}`)?.visible)).toEqual([true, true, false]);
  // B stands at place 2 of the grades, while "?" is no grade and leaves its row visible without a
  // picture.
  expect([0, 1].map((row) => grade(now, `talent_gradeImg_${row}`))).toEqual(["2", undefined]);
  const change = wearing("spirits_talent_change");
  SpiritsUtils.refreshAdvanceTalent(owned(), change);
  const side = (place: number) => [0, 1, 2].map((row) => grade(change, `talent_gradeImg_${place}_${row}`));
  // Axis 1 goes from B to A+, places 2 and 7. Axis 2 is new, so its left side shows picture 0
  // beside C, place 3. Axis 3 had the unknown grade "?", which leaves the left side empty, and
  // gets S, place 5.
  expect([side(0), side(1)]).toEqual([
    ["2", "0", undefined],
    ["7", "3", "5"],
  ]);
});

test("what breakthroughs bring, in the order they come", () => {
  const rows = wearing("spirits_bonus_rows");
  SpiritsUtils.refreshUpProperty(rows, 7, 1, 0);
  // Hidden lines are dropped before their texts are read, because a skin's own text may still
  // stand in a line that is not shown.
  const lines = (row: number) => {
    const component = rows.getPart<Component>(`star_property_${row}`) as Component;
    return [0, 1, 2]
      .filter((line) => component.getPart(`item_${line}`)?.visible)
      .map((line) => component.getPart<Label>(`spirits_bufftype_${line}`)?.text);
  };
  // The value 150 reads as 1.5%, and passive skill 74 adds a second line to the same row. The
  // record with `IsSkin` fills the next row, and the third row has nothing to show.
  expect([0, 1, 2].map(lines)).toEqual([["全体attack+1.5%", "觉醒被动技能guard"], ["可换上新的模样moon"], []]);
  expect([0, 1].map((row) => rows.getPart(`star_property_${row}`)?.grey)).toEqual([false, true]);
});

test("cards are sorted by power, then level, then rank", () => {
  const card = (tid: number, power: number, level: number, reformed = 0) => {
    game.receive(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid, power, level, reformed, skin: 70 }] });
    return SpiritsUtils.getSpiritsCardItem(Spirits.getSpiritDataByTid(tid) as Spirits.SpiritData);
  };
  const cards = [card(7, 10, 51), card(8, 10, 1, 1), card(7, 10, 60), card(8, 11, 1)];
  // Turns the sorted cards back into their places in the input. Card 3 leads by power. Among equal
  // powers, level 60 comes first, and card 1, at level 1 with one reform, still precedes card 0 at
  // level 51 with none.
  const order = cards.toSorted(SpiritsUtils.compareToPower).map((one) => cards.indexOf(one));
  expect(order).toEqual([3, 2, 1, 0]);
});

// The group's offset of 10 puts its boxes at 10 to 110 and 90 to 190. At 90 both match and the
// second is expected. The last box has no parent, and although its own numbers would cover 9,
// nothing is hit there. The height of 50 is tested on the bottom edge.
test("the rectangle under a point, edges included", () => {
  const box = (x: number) => Object.assign(new Image(), { x, y: 0, width: 100, height: 50 });
  const group = Object.assign(game.stage.addChild(new Group()), { x: 10 });
  const items = SpiritsUtils.getHitItemList([...[0, 80].map((x) => group.addChild(box(x))), box(0)]);
  const at = (x: number) => items.indexOf(SpiritsUtils.hitTestItem({ x, y: 50 }, items) as SpiritsUtils.HitItem);
  expect([9, 10, 90, 190, 191].map(at)).toEqual([-1, 0, 1, 1, -1]);
});

test("a place is asked for by its number from 1", () => {
  SpiritsManager.SendMsgSpirits(4, 7);
  game.receive(MsgHead.DseSwitchFormation);
  // Target 0 is a real slot, so it must still yield `pos2`. A check for truthiness instead of
  // undefined would lose it.
  SpiritsManager.SendMsgSpirits(6, 7, 0);
  expect(game.sent()).toEqual([
    ["DceSwitchFormation", { pos1: 5, tid: 7 }],
    ["DceSwitchFormation", { pos1: 7, pos2: 1, tid: 7 }],
  ]);
});

test("a figure strikes once for a tap, and says when it is over", async () => {
  const figure = game.stage.addChild(new SpiritsMC());
  let struck = 0;
  figure.setAtkCall(null, () => struck++);
  // No figure exists yet, so this strike must do nothing and leave the count alone.
  figure.showSpiritsAtk();
  figure.refreshData("fox");
  await game.stage.wait();
  figure.showSpiritsAtk();
  // The second strike starts before the first has ended, yet the callback may run only once for
  // both.
  figure.showSpiritsAtk();
  game.stage.step(3000);
  expect(struck).toBe(1);
  figure.showSpiritsAtk();
  // Changing the model in mid-strike runs the callback at once. The steps after it prove that the
  // replaced figure does not report a second time.
  figure.refreshData("wolf");
  game.stage.step(3000);
  expect(struck).toBe(2);
});
