/*
 * Checks the incanter rules from the outside: server messages go in through receive, and the
 * exported functions are asked for the result. The tables below serve all tests, while own, player
 * and spirit send the messages that set up a case. A full list replaces the one before it, so
 * tests that look at owned incanters begin with own.
 */
import { expect, test } from "vitest";
import { type IncanterInfo, type MessageFields, MsgHead } from "#protocol";
import { getSpiritDataByTid, type SpiritData } from "../spirits/data";
import { receive, useTables } from "../testing";
import * as Incanter from "./index";

useTables({
  spirits_data: { 7: { SpiritsModelId: 70, Talent: 1, Quality: 4 } },
  spirits_model: { 70: {} },
  spirit_collect_data: { 1: {} },
  talent: { 1: {} },
  incanter_data: {
    11: { id: 11, suit: 1, incanterType: 1, quality: 4, exp: 2 },
    12: { id: 12, suit: 1, incanterType: 2, quality: 4, exp: 2 },
    25: { id: 25, suit: 2, incanterType: 5, quality: 5, exp: 1 },
  },
  incanter_suit_data: { 1: { id: 1 }, 2: { id: 2 } },
  incanter_type: {
    1: { levelMax: -1, remouldCostPoint: [20, 40] },
    2: { levelMax: 25, remouldCostPoint: [20, 40] },
  },
  incanter_color: { 4: { limitLevel: 1 } },
  incanter_exp_data: { 14: { exp: [1, 100] }, 15: { exp: [2, 200] }, 16: { exp: [4, 400] } },
  incanter_base: { 1: { openlevel: [40, 41, 42, 43, 44, 45, 46, 47] } },
  incanter_growup: { 3002: { startBuff_5: 77 } },
});

/**
 * The oids count up from "1" in the order of the arguments, which the expected strings below rely
 * on.
 */
const own = (...infos: MessageFields<IncanterInfo>[]) =>
  receive(MsgHead.DseAllIncanterInfo, { infos: infos.map((incanter, n) => ({ oid: String(n + 1), ...incanter })) });
const oids = (incanters: readonly (Incanter.IncanterData | undefined)[]) =>
  incanters.map((incanter) => incanter?.data.oid ?? "-").join("");
const player = (level: number, incanter_exp = 0, incanter_remould = 0) =>
  receive(MsgHead.DseUserInfo, { info: { level }, currency: { incanter_exp, incanter_remould } });
/**
 * The limit opens slots, and pos links the spirit to the incanters that carry the same pos.
 */
const spirit = (incanterlimit: number, pos = 2) => {
  receive(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid: 7, incanterlimit }] });
  receive(MsgHead.DseFormationInfo, { forms: [{ tid: 7, pos }] });
  return getSpiritDataByTid(7) as SpiritData;
};

test("news replace what the player has", () => {
  own({ tid: 11 }, { tid: 12 });
  // Oid 2 is replaced in its place. Oid 5 isn't in the list, and an update only touches entries
  // that are, so it stays unknown.
  receive(MsgHead.DseUpdateIncanterInfo, { infos: [{ oid: "2", tid: 12, level: 9 }, { oid: "5" }] });
  expect(oids(Incanter.getAllIncanterDataArray())).toBe("12");
  expect(Incanter.getIncanterData("2").data?.level).toBe(9);
  expect(Incanter.getIncanterData("5")).toEqual({});
});

test("sorted: worn ones, then by quality, refinement, level and kind", () => {
  own(
    { tid: 12, level: 3 },
    { tid: 25, level: 1 },
    { tid: 11, level: 1, pos: 4 },
    { tid: 11, level: 3 },
    { tid: 12, remouldlevel: 1 },
    { tid: 11, level: 5 },
  );
  // 3 is worn, 2 has quality 5 and 5 is refined. Of the rest 6 leads with level 5; 4 and 1 tie at
  // level 3, where the lower tid 11 goes before 12.
  expect(oids(Incanter.getSortIncanterArray())).toBe("325641");
  expect(oids(Incanter.getFreeSortIncanterArray())).toBe("25641");
  // Groups follow the table rows, 11 before 12, and keep the order of the list within a group.
  expect(Incanter.getSuitIncanterArray(1).map(oids)).toEqual(["346", "15"]);
  expect(
    [0, 5].map((type) => oids(Incanter.getIncanterArrayByIncanterType(Incanter.getAllIncanterDataArray(), type))),
  ).toEqual(["123456", "2"]);
});

test("slots of a spirit", () => {
  own({ tid: 25, pos: 2, part: 0 }, { tid: 11, pos: 2, part: 2 }, { tid: 12, pos: 2, part: 1 }, { tid: 11, pos: 3 });
  // A limit of 3 opens the slots 0 to 2, so index 3 is the first closed one and shows its opening
  // level, 43.
  expect(Incanter.getIncanterPosDataArray(spirit(3))[3]).toEqual({ index: 3, active: false, activeLevel: 43 });
  // The part decides the slot, not the order of arrival: oid 3 has part 1 and comes before oid 2
  // with part 2. Oid 4 is at another position.
  expect(oids(Incanter.getSpiritIncanterData(7))).toBe("132-----");
  expect(Incanter.getSpiritIncanterArray(7).map(oids)).toEqual(["32", "1"]);
  expect(Incanter.getSpiritDataByIncanterOid("1")?.data.tid).toBe(7);
  expect(Incanter.getSpiritDataByIncanterOid("4")).toBeUndefined();
  const incanterlist = [
    { oid: "0", tid: 11, part: 0 },
    { oid: "9", tid: 11, part: 5 },
  ];
  receive(MsgHead.DseQueryUserInfo, { spiritlist: [{ spiritinfo: { tid: 7 }, incanterlist }] });
  // An oid of "0" stands for an empty slot and is dropped, though its part is a valid one.
  expect(oids(Incanter.getOtherSpiritIncanterData(7))).toBe("-----9--");
});

test("an empty slot has a dot when a missing type is free", () => {
  const worn = [
    { tid: 11, pos: 2, part: 0 },
    { tid: 12, pos: 2, part: 1 },
  ];
  own(...worn, { tid: 12 });
  // The third slot is open, but the free incanter has type 2, which is already worn.
  expect(Incanter.repointIncanterOn(spirit(3))).toBe(false);
  own(...worn, { tid: 12 }, { tid: 25 });
  // Incanter 25 brings the new type 5. With a limit of 2 both slots are taken, so it makes no
  // difference.
  expect([3, 2].map((limit) => Incanter.repointIncanterOn(spirit(limit)))).toEqual([true, false]);
});

test("levels", () => {
  const caps = [1, 39, 40, 59, 60].map((level) => {
    player(level);
    return Incanter.getLevelMax();
  });
  expect(caps).toEqual([0, 15, 20, 25, 30]);
  // Group 2 reads the second number of each row. Five levels from 14 add 100 + 200 + 400; 17 and
  // 18 have no rows and count as 0.
  expect([Incanter.getLevelUpExp(14, 2, 1), Incanter.getLevelUpExp(14, 2, 5)]).toEqual([100, 700]);
  expect([Incanter.getIncanterBaseProperty(2, 3, 5), Incanter.getIncanterBaseProperty(3, 3, 5)]).toEqual([77, 0]);
});

// The three numbers are the player's level, experience and refining currency. Level 39 caps
// incanters at 15. Level 90 would allow 45, but type 2 stops at 25.
test.each([
  ["the experience is there", { tid: 11, level: 14 }, [39, 100, 0], true],
  ["not enough", { tid: 11, level: 14 }, [39, 99, 0], false],
  ["the player's level allows no more", { tid: 11, level: 15 }, [39, 999, 0], false],
  ["its type allows no more", { tid: 12, level: 25 }, [90, 999, 0], false],
  ["it can be refined", { tid: 11, level: 15 }, [39, 0, 20], true],
  ["its colour allows no more", { tid: 11, level: 15, remouldlevel: 1 }, [39, 0, 99], false],
] as [string, MessageFields<IncanterInfo>, [number, number, number], boolean][])(
  "a red dot: %s",
  (_what, incanter, [level, exp, remould], dot) => {
    own(incanter);
    player(level, exp, remould);
    expect(Incanter.getAllIncanterDataArray().map(Incanter.redpointIncanter)).toEqual([dot]);
  },
);
