/*
 * Runs the spirit rules against small made-up tables and server messages. `useTables` supplies the
 * rows, `receive` delivers a message as if from the server, and the checks then go through the
 * same exports that other code uses. Spirits 7 and 8 have complete rows, 9 and 10 break off at a
 * missing row, and tids without any row stand for unknown spirits. Most checks use
 * `toMatchObject`, so fields that aren't named there may differ.
 */
import { expect, test, vi } from "vitest";
import { Color, Controller } from "#framework";
import { type DseSingleSpiritInfo, type MessageFields, MsgHead } from "#protocol";
import { receive, useTables } from "../testing";
import * as Spirits from "./index";

/**
 * The first entry of `Talent` and `Quality` is for advance stage 0, the second for stage 1. Radar
 * values are in ten-thousandths, so 5000 comes out as 0.5.
 */
const row = { SpiritsModelId: 70, Talent: "1|2", Quality: "4|5", Grade: 3, Type: 2, radar_hp: 5000 };

// Spirit 9 points to a model without a row and spirit 10 to a talent without one, so that each
// lookup of `getSpiritConfigData` gets its turn to fail. Skin 71 has a model but no codex row, and
// skin 99 the reverse.
useTables({
  spirits_data: {
    7: { ...row, id: 7, AwakSpiritsModelId: 71 },
    8: { ...row, id: 8, SpiritsModelId: 80, AwakSpiritsModelId: 0 },
    9: { ...row, id: 9, SpiritsModelId: 404 },
    10: { ...row, id: 10, Talent: 3 },
  },
  spirits_model: {
    70: { id: 70, HalfLengthPhoto: "qd", SpiritsHeadSculp: "qd", OffsetSpirits: "1.5|2|0.9" },
    71: { id: 71, HalfLengthPhoto: "qd2", SpiritsHeadSculp: "qd2", OffsetSpirits: "3.7|-4.2|1.1" },
    80: { id: 80, HalfLengthPhoto: "h", SpiritsHeadSculp: "h", OffsetSpirits: "" },
  },
  talent: { 1: { AttackPlus: 10 }, 2: { AttackPlus: 20 } },
  spirit_collect_data: {
    1: { SkinsID: 70, hdpic: "qd", OffsetSpirits: [1, 2, 0.5] },
    2: { SkinsID: 99, hdpic: "old", OffsetSpirits: [3, 4, 0.6] },
  },
  spirits_exp: { 35: { Exp: 350 }, 2035: { Exp: 99 } },
  break_rate: { 1013: { ATKRate: 13 }, 1113: { ATKRate: 113 } },
});

/**
 * Returns what `receive` gives back, so a test can pass one of the records on.
 */
const own = (...soldiers: MessageFields<DseSingleSpiritInfo>[]) => receive(MsgHead.DseAllSpiritInfo, { soldiers });
const lineUp = (...forms: [pos: number, tid: number][]) =>
  receive(MsgHead.DseFormationInfo, { forms: forms.map(([pos, tid]) => ({ pos, tid })) });
const tids = (spirits: Spirits.SpiritData[]) => spirits.map(({ data }) => data.tid);

test("a spirit as it is grown and clad", () => {
  // Stage 1 picks talent 2 and quality 5, and the break rate key is 1000 + 10 * 1 + 3 = 1013.
  own({ tid: 7, level: 35, upgraded: 1, breakthrough: 3, skin: 71 });
  lineUp([2, 7]);
  const spirit = Spirits.getSpiritDataByTid(7);
  expect(spirit).toMatchObject({ pos: 2, expMax: 350 });
  expect(spirit?.config).toMatchObject({
    curTalentId: 2,
    talent: { AttackPlus: 20 },
    curQuality: 5,
    modelImg: "assets/icon/spirit/card_5.png",
    bgIcon: "assets/frames/item_5.png",
    breakRate: { ATKRate: 13 },
    headIcon: "assets/spirits/square/square_qd2.png",
    halfLengthPhotoImg: "assets/spirits/half/qd2.png",
    offsetSpiritPoint: { x: 3, y: -4 },
    spiritScale: 1.1,
  });
  // The base model 70 has a codex picture but skin 71 has none, so the base picture must not show
  // through.
  expect(spirit?.config.spiritImg).toBeUndefined();
  expect(spirit?.config.radarArray[0]).toBe(0.5);
  // the tables know its base form
  expect(Spirits.getSpiritConfigData(7)).toMatchObject({
    curQuality: 4,
    offsetSpiritPoint: { x: 1.5, y: 2 },
    offsetSpiritImgPoint: { x: 1, y: 2 },
    spiritImg: "assets/spirits/collect_hd/qd.png",
  });
});

// Each case's fields go into spirit 7's record. Reform 2 at level 35 reads experience row 2035,
// and the awakened one reads break rate row 1000 + 100 + 10 + 3 = 1113.
test.each([
  ["a reformed one has experience of its own", { reformed: 2, level: 35 }, { expMax: 99 }],
  [
    "awakening counts for the break rate",
    { awakened: 1, upgraded: 1, breakthrough: 3 },
    { config: { breakRate: { ATKRate: 113 } } },
  ],
  [
    "a skin without a model keeps the looks, with a codex picture of its own",
    { skin: 99 },
    { config: { headIcon: "assets/spirits/square/square_qd.png", spiritImg: "assets/spirits/collect_hd/old.png" } },
  ],
])("%s", (_what, fields, expected) => {
  own({ tid: 7, ...fields });
  expect(Spirits.getSpiritDataByTid(7)).toMatchObject(expected);
});

test("spirits that aren't there, or not in the tables", () => {
  const { soldiers } = own({ tid: 7 }, { tid: 0 });
  // The record handed over has tid 0, which means no spirit, and it isn't replaced by the owned
  // spirit 7.
  expect(Spirits.getSpiritDataByTid(7, soldiers[1])).toBeUndefined();
  expect(Spirits.getSpiritDataByTid(8)).toBeUndefined();
  // Silenced, because the misses below are expected, and recorded so that their lines can be
  // checked.
  const log = vi.spyOn(console, "error").mockReturnValue();
  expect(Spirits.getSpiritConfigData(404)).toEqual({});
  expect(Spirits.getSpiritConfigData(9)).toEqual({});
  expect(Spirits.getSpiritConfigData(10)).toEqual({ talentDescArray: ["3"], curTalentId: 3 });
  // One line for each call: the lookup stops at the first missing row. This has to stand before
  // spirit 9 is listed below, which logs its missing model again.
  expect(log.mock.calls.map(([line]) => line.match(/from (\w+) .*= (\d+)/).slice(1))).toEqual([
    ["spirits_data", "404"],
    ["spirits_model", "404"],
    ["talent", "3"],
  ]);
  own({ tid: 9, level: 35 });
  // A spirit with an incomplete config is still listed, and its experience comes from the level
  // alone.
  expect(Spirits.getFreeSpiritArray()).toMatchObject([{ data: { tid: 9 }, expMax: 350 }]);
  expect([Spirits.getSpiritQualityByUpgraded(7, 1), Spirits.getSpiritQualityByUpgraded(404, 1)]).toEqual([5, -1]);
});

test("team, fighters and the free ones, best first", () => {
  // Spirits 1 to 5 have no table rows, so quality can't part them. Those with growth have level
  // 90, which would put them last if level counted first.
  own(
    { tid: 1, level: 40 },
    { tid: 2, level: 20 },
    { tid: 5, breakthrough: 1, level: 90 },
    { tid: 4, upgraded: 1, level: 90 },
    { tid: 3, awakened: 1, level: 90 },
    { tid: 7 },
    { tid: 8 },
  );
  // Place 1 has no spirit and 404 isn't owned, so both entries drop out of the team. Place 6 is in
  // reserve, which keeps spirit 8 out of the fighters.
  lineUp([3, 7], [6, 8], [1, 0], [4, 404]);
  expect(Spirits.getTeamSpiritArray().map(({ data, pos }) => [data.tid, pos])).toEqual([
    [7, 3],
    [8, 6],
  ]);
  expect(tids(Spirits.getSpiritBattleArray())).toEqual([7]);
  // The index counts within the filtered team, not by formation position: spirit 8 stands at
  // position 6 but has index 1.
  expect([Spirits.getTeamSpiritIndex(8), Spirits.getTeamSpiritIndex(1)]).toEqual([1, -1]);
  receive(MsgHead.DseReformInfo, { spiritid: 2, endtime: "" });
  // alike but for the level: the lower one first
  expect(tids(Spirits.getSortFreeSpiritArray())).toEqual([3, 4, 5, 2, 1]);
  // With an end time the reform is under way, so spirit 2 drops out and the others keep their
  // order.
  receive(MsgHead.DseReformInfo, { spiritid: 2, endtime: "1700000000" });
  expect(tids(Spirits.getSortFreeSpiritArray())).toEqual([3, 4, 5, 1]);
});

test("news replace known spirits and add others", () => {
  const joined = vi.fn();
  Controller.Add(Spirits.SPIRIT_NEW_JOIN, joined);
  own({ tid: 7, level: 1 }, { tid: 8, level: 1 });
  // Makes sure that spirit 9 really is new to the list before the update comes.
  expect(Spirits.getDseSingleSpiritInfoByTid(9)).toBeUndefined();
  receive(MsgHead.DseUpdateSpiritInfo, {
    soldiers: [
      { tid: 7, level: 2 },
      { tid: 9, level: 3 },
    ],
  });
  expect([7, 8, 9].map((tid) => Spirits.getDseSingleSpiritInfoByTid(tid)?.level)).toEqual([2, 1, 3]);
  // Only spirit 9 has joined; replacing spirit 7 sends no event.
  expect(joined).toHaveBeenCalledTimes(1);
});

test("another player's spirits stand in the order of his list", () => {
  receive(MsgHead.DseQueryUserInfo, {
    spiritlist: [{ spiritinfo: { tid: 8 } }, { spiritinfo: { tid: 0 } }, { spiritinfo: { tid: 7 } }],
  });
  // The entry with tid 0 is left out, yet spirit 7 keeps position 3, because positions are given
  // before the filtering.
  expect(Spirits.getOtherTeamSpiritArray().map(({ data, pos }) => [data.tid, pos])).toEqual([
    [8, 1],
    [7, 3],
  ]);
  expect(Spirits.getOtherSpiritDataByTid(7)?.pos).toBe(3);
});

test("the codex knows both forms", () => {
  expect(Spirits.getDseCollectOptByTid(7)).toBe(false);
  // Codex ids are ten times the tid, plus 1 for the awakened form: 70 is spirit 7's base form and
  // 81 spirit 8's awakened one. Either list counts.
  receive(MsgHead.DseCollectOpt, { collect_id_list: [70], active_id_list: [81] });
  const known = [7, 8].map((tid) => [Spirits.getDseCollectOptByTid(tid), Spirits.getDseCollectOptByTid(tid, true)]);
  expect(known).toEqual([
    [true, false],
    [false, true],
  ]);
});

test("names and skins", () => {
  const { black, q_orange } = Color.ColorKeywords;
  expect([Spirits.getSpiritNameColor(7), Spirits.getSpiritNameColorReturnString(7)]).toEqual([black, undefined]);
  // With 0 there is no "+" part at all; with 3 it becomes a part of its own, which can have
  // another size.
  expect(Spirits.getSpiritCompoundName("青灯", 0, 5)).toEqual([{ text: "青灯", color: q_orange }]);
  expect(Spirits.getSpiritCompoundName("青灯", 3, 5, 18)).toEqual([
    { text: "青灯", color: q_orange },
    { text: "+3", color: q_orange, size: 18 },
  ]);
  // Spirit 8 has 0 as its second model, so only its own is listed. `map` also passes the index as
  // a second argument.
  expect([7, 8, 404].map(Spirits.getSpiritSkinArray)).toEqual([[70, 71], [80], []]);
});
