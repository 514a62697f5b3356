/*
 * Holds message types to exact bytes, texts and errors. Most cases name a type, look it up through
 * messageType and compare what it makes of plain fields or of bytes written as hex text. The last
 * test goes through every layout instead, fills all fields of a message and decodes damaged copies
 * of it. Types are kept once made, so the tests share them, but each makes its own messages.
 */
import { expect, test } from "vitest";
import { layouts } from "../generated/protocol";
import { EquipPos, MsgHead, messageType } from ".";

type Fields = Record<string, unknown>;

/**
 * For a name given as plain text messageType may return undefined; throwing here names the wrong
 * word at once.
 */
const typeOf = (name: string) => {
  const type = messageType(name);
  if (!type) throw new Error(`no message type ${name}`);
  return type;
};
/**
 * A space goes in only after a pair that has something behind it, so the text has none at its end
 * and compares equal to the tables.
 */
const hex = (bytes: Uint8Array) =>
  Buffer.from(bytes)
    .toString("hex")
    .toUpperCase()
    .replace(/..(?=.)/g, "$& ");
/**
 * Splitting an empty text gives one empty word, which would become a zero byte; the filter makes
 * it no bytes at all.
 */
const bytes = (text: string) => Uint8Array.from(text.split(" ").filter(Boolean), (byte) => Number.parseInt(byte, 16));

/**
 * A negative int32 is extended to 64 bits before it is written, 7 bits to a byte: nine full bytes
 * and one last bit.
 */
const minusOne = "FF FF FF FF FF FF FF FF FF 01";

// Fields go out by number, not in the order given: DceIntegrationOpt writes optype before acttype.
// A 0 or false that was set travels, an unset field doesn't. Each element of a list has its own
// tag. For numbers, 3001 is 23 * 128 + 57, so the low part goes first with its high bit set, B9,
// then 17.
test.each<[string, Fields, string]>([
  ["DceHeartbeat", {}, ""],
  ["DceGuildImpeach", {}, ""],
  ["DceBattleOpt", { battleid: "b1", opt_type: 2 }, "0A 02 62 31 10 02"],
  ["DceBattleOpt", { battleid: "b1", opt_type: 2, param: 0 }, "0A 02 62 31 10 02 20 00"],
  ["DceGuildApplyJoin", { isjoin: false }, "10 00"],
  ["BattleDeadUnit", { id: "7", reserverpos: -1 }, `0A 01 37 10 ${minusOne}`],
  ["MTimeItem", { days: -1 }, `18 ${minusOne}`],
  ["DseSingleSpiritInfo", { skin_unlocked: [3, 300] }, "80 01 03 80 01 AC 02"],
  ["RankPlayer", { skins: [3, 5] }, "60 03 60 05"],
  ["DceSwitchFormation", { pos1: 3, tid: 3001 }, "08 03 18 B9 17"],
  ["DceStageList", { type: 2, stagelist: [10101, 1010101] }, "08 02 10 F5 4E 10 B5 D3 3D"],
  ["DceStageExplore", { type: 4, pos: 3, param: 31000 }, "08 04 10 03 18 98 F2 01"],
  ["DceChamptionShipsOpt", { type: 3, uid: "123456789" }, "08 03 12 09 31 32 33 34 35 36 37 38 39"],
  [
    "DevilTowerData",
    { curlayer: 5, maxlayer: 20, sweepstart: "0", rewardlayerlist: [5, 10] },
    "08 05 10 14 3A 01 30 48 05 48 0A",
  ],
  ["DceGuildBigEarthOpt", { param: 1234, strparam: "b7", times: 2 }, "10 D2 09 1A 02 62 37 20 02"],
  ["EarthBossData", { attackrecords: [{ uid: "7", attacknum: 3 }] }, "3A 05 0A 01 37 10 03"],
  ["DseChatMsg", { params: ["a", ""] }, "42 01 61 42 00"],
  ["DseChatMsgAll", { type: 2, blacklist: [{ uid: "9" }] }, "08 02 1A 03 0A 01 39"],
  ["DseFriendOpt", { res: 0, friend_list: [{ uid: "1001", lasttime: "0" }] }, "08 00 1A 09 0A 04 31 30 30 31 32 01 30"],
  ["DceIntegrationOpt", { acttype: 1, optype: 2, count: 1, param: 5 }, "08 02 10 01 18 05 20 01"],
  [
    "DceKillMouseOpt",
    { type: 4, info: { times: 10, boxnum: 1, keep: 3, score: 250, mousenum: 7 } },
    "08 04 12 0B 08 0A 10 01 18 03 20 FA 01 28 07",
  ],
  ["DseMonopolyData", { res: 5 }, "88 01 05"],
  ["DseMonopolyData", { movelist: [{ slatenum: 4, droplist: {} }] }, "7A 04 08 04 1A 00"],
  [
    "DceCombineProto",
    { proto_id: [2109, 2126], proto_list: [bytes("08 02"), bytes("08 05")] },
    "08 BD 10 08 CE 10 12 02 08 02 12 02 08 05",
  ],
])("%s %j travels as %s", (name, fields, encoded) => {
  const type = typeOf(name);
  expect(hex(type.encode(fields).finish())).toBe(encoded);
  // A message from create reads defaults from its prototype; they must not slip into the bytes.
  expect(hex(type.encode(type.create(fields)).finish())).toBe(encoded);
  // Without options toObject leaves out unset fields and empty lists, so it must give back just
  // the fields of the case.
  expect(type.toObject(type.decode(bytes(encoded)))).toEqual(fields);
});

// A packed list has one tag and a length, here 3 bytes for 3 and 300. Both forms may be mixed, and
// the elements keep the order of arrival. The last case has field 30 in each wire type, a group
// included, and all of it must be skipped.
test.each<[string, string, Fields]>([
  ["a packed list", "22 03 03 AC 02", { buffeventlist: [3, 300] }],
  ["a list in both forms", "20 07 22 03 03 AC 02 20 01", { buffeventlist: [7, 3, 300, 1] }],
  [
    "unknown fields of every kind",
    "F0 01 05 F1 01 01 02 03 04 05 06 07 08 F2 01 01 61 F3 01 08 01 F4 01 F5 01 01 02 03 04",
    {},
  ],
])("CEffectData reads %s", (_case, encoded, fields) => {
  const type = messageType("CEffectData");
  expect(type.toObject(type.decode(bytes(encoded)))).toEqual(fields);
});

// Protobuf's own rule would merge the two. Here the second list takes the place of the first, so
// only the drop with index 2 is left.
test("a nested message that arrives twice is replaced", () => {
  const { list } = messageType("DseItemChange").decode(bytes("0A 04 0A 02 08 01 0A 04 0A 02 10 02"));
  // Spreading copies only a drop's own properties, which shows that nothing but index was set.
  expect(list?.drops.map((drop) => ({ ...drop }))).toEqual([{ index: 2 }]);
});

test("unset fields read as their defaults and stay unset when null is given", () => {
  // The "0" is a default from the type's layout; a string without one reads as "", like oid in the
  // next line.
  expect(messageType("BattleSpirits").create()).toMatchObject({ id: "0", hp: 0, propertylist: [] });
  expect(messageType("EquipmentInfoLite").create({ pos: null })).toMatchObject({ oid: "", pos: EquipPos.WEAPON });
  expect(messageType("DseItemChange").create().list).toBeNull();
  expect(messageType("DceSwitchFormation").encode({ pos1: 1, pos2: null }).finish()).toHaveLength(2);
  // Lists belong to each message. One kept on the prototype like the other defaults would be
  // shared, and the push would show in both.
  const [one, other] = [messageType("RankPlayer").create(), messageType("RankPlayer").create()];
  one.skins.push(1);
  expect(other.skins).toEqual([]);
});

test("required fields are always written and asked for", () => {
  const verdict = messageType("DseAuthState");
  // Only zone was given, yet the four fields before it are written with their defaults.
  expect(hex(verdict.encode({ zone: 8 }).finish())).toBe("08 00 10 00 1A 00 20 00 28 08");
  expect(() => verdict.decode(bytes(""))).toThrow("missing required 'pass'");
  expect(() => verdict.decode(bytes("08 01 10 00 1A 00 20 00"))).toThrow("missing required 'zone'");
});

// Each level puts its field name before the fault of the one inside, which gives paths such as
// list.drops.type; the place in a list isn't told. Checking stops at the first fault. In the last
// case 2 ** 40 passes because any integer does, null counts as unset, and names outside the layout
// are not looked at.
test.each<[string, unknown, string | null]>([
  ["MDropData", null, "object expected"],
  ["DseAuthState", {}, "pass: boolean expected"],
  ["DseItemChange", { source: 7 }, "source: enum value expected"],
  ["DseItemChange", { list: { drops: [{ type: 1 }, { type: "1" }] } }, "list.drops.type: integer expected"],
  [
    "DseBattleStart",
    { battleinfo: { actionlist: [{ attackid: 5 }] } },
    "battleinfo.actionlist.attackid: string expected",
  ],
  ["DseChatMsg", { params: [1] }, "params: string[] expected"],
  ["DseChatMsg", { logos: [1.5] }, "logos: integer[] expected"],
  ["DseMonopolyData", { getlist: [1] }, "getlist: boolean[] expected"],
  ["DseSweepRepayOpt", { state: 3 }, "state: array expected"],
  ["DceCombineProto", { proto_list: [5] }, "proto_list: buffer[] expected"],
  ["DseFriendOpt", { res: 2 ** 40, friend_list: null, unheard: 1 }, null],
])("verify %s %j: %s", (name, object, fault) => {
  expect(typeOf(name).verify(object)).toBe(fault);
});

test("fromObject converts each value to the kind of its field", () => {
  const convert = (name: string, object: object) => ({ ...typeOf(name).fromObject(object) });
  // Numbers are cut to 32 bits: -3.9 loses its fraction, and 2 ** 32 + 5 wraps round to 5. An
  // empty text becomes false.
  expect(convert("MDropData", { type: "12", index: -3.9, amount: 2 ** 32 + 5, trans: "" })).toEqual({
    type: 12,
    index: -3,
    amount: 5,
    trans: false,
  });
  expect(convert("EquipmentInfoLite", { oid: 17, pos: "CHEST" })).toEqual({ oid: "17", pos: EquipPos.CHEST });
  // None of these leads to a value of the enum: 9 is outside it, the text "3" is looked up as a
  // name and gives no number, and FEET is unknown. The field stays unset and nothing is thrown.
  expect([9, "3", "FEET"].map((pos) => convert("EquipmentInfoLite", { pos }))).toEqual([{}, {}, {}]);
  expect(convert("DceCombineProto", { proto_list: ["CAI="] })).toEqual({ proto_id: [], proto_list: [bytes("08 02")] });
  const drop = messageType("MDropData").create();
  // A message of the same type is handed back itself, not a copy, so changing the result changes
  // the source.
  expect(messageType("MDropData").fromObject(drop)).toBe(drop);
});

// Unlike verify, the error names the type that holds the bad field and not the path to it: a wrong
// drops inside list is reported for MDropList.
test.each<[string, object, string]>([
  ["DseItemChange", { list: 5 }, ".DseItemChange.list: object expected"],
  ["DseItemChange", { list: { drops: 5 } }, ".MDropList.drops: array expected"],
  ["MDropList", { drops: [null] }, ".MDropList.drops: object expected"],
])("fromObject %s %j fails", (name, object, text) => {
  expect(() => typeOf(name).fromObject(object)).toThrow(new TypeError(text));
});

test("toObject gives defaults, names and Base64 when asked", () => {
  const lite = messageType("EquipmentInfoLite");
  expect(lite.toObject(lite.create(), { defaults: true })).toEqual({ oid: "", pos: 1 });
  expect(lite.toObject(lite.create(), { defaults: true, enums: String })).toEqual({ oid: "", pos: "WEAPON" });
  const change = messageType("DseItemChange");
  // A nested message that is unset becomes null, not an object full of defaults.
  expect(change.toObject(change.create(), { defaults: true })).toEqual({ list: null, source: 0 });
  const list = messageType("MDropList");
  expect([list.toObject({}), list.toObject({}, { arrays: true })]).toEqual([{}, { drops: [] }]);
  const envelope = messageType("DceCombineProto").create({ proto_id: [1], proto_list: [bytes("08 02")] });
  // JSON.stringify finds the toJSON that MessageType puts on the prototype, and that one asks for
  // bytes as Base64.
  expect(JSON.stringify(envelope)).toBe('{"proto_id":[1],"proto_list":["CAI="]}');
});

test("every id has a message type and is found again by its number", () => {
  expect(MsgHead.DceHeartbeat).toEqual({ id: 2095, name: "DceHeartbeat" });
  expect(MsgHead.z2095).toBe("DceHeartbeat");
  const ids = [...range(512, 683), ...range(2048, 2188)];
  // An id without a head turns into the text "undefined", which has no type either, so gaps in the
  // two ranges are listed along with heads that lack a type.
  expect(ids.filter((id) => !messageType(String(MsgHead[`z${id}`])))).toEqual([]);
});

test("damaged messages of any type end in an error or a message", () => {
  // The fixed seed makes the damage the same in each run, so a failure can be repeated.
  const random = randomNumbers(7);
  for (const name of Object.keys(layouts)) {
    const type = typeOf(name);
    const fields = sample(name);
    // The writer may give a Node.js Buffer, whose slice shares its memory. The copy makes slice
    // below copy too, so damage from one round doesn't reach the next.
    const intact = new Uint8Array(type.encode(fields).finish());
    expect(type.toObject(type.decode(intact)), name).toEqual(fields);
    for (let round = 0; round < 20; round++) {
      // Odd rounds cut the message at a random length, possibly to nothing; even ones keep it
      // whole.
      const damaged = intact.slice(0, round % 2 ? random(intact.length + 1) : intact.length);
      // Overwrites up to three bytes. An empty message is left alone, since there is no place to
      // choose in it.
      for (let count = random(4); count > 0 && damaged.length; count--) damaged[random(damaged.length)] = random(256);
      try {
        // Whatever could be decoded must also be fit to be written again.
        type.encode(type.decode(damaged));
      } catch (error) {
        expect(error).toBeInstanceOf(Error);
      }
    }
  }
});

/** A message with every field set. */
function sample(name: string): Fields {
  // 300 needs two bytes as a number, and the text has a character of several bytes, so cuts can
  // fall inside a value. An enum has to be listed here, or it would be taken for a message.
  const values: Fields = {
    int32: 300,
    bool: true,
    string: "名 a",
    bytes: bytes("01 02"),
    ItemSourceType: 2,
    EquipPos: 3,
  };
  const fields: Fields = {};
  for (const [, field, kind, mark] of layouts[name].matchAll(/(\w+):(\w+)(\*?)/g)) {
    // Any other kind is a nested message and is filled the same way. This ends only as long as no
    // type contains itself.
    const value = values[kind] ?? sample(kind);
    fields[field] = mark ? [value, value] : value;
  }
  return fields;
}

function range(first: number, last: number): number[] {
  return Array.from({ length: last - first + 1 }, (_, index) => first + index);
}

/**
 * Gives whole numbers from 0 up to but not including `below`. The seed must not be 0, or the state
 * would stay 0. The products stay far below 2 ** 53 and are therefore exact; seed 7 first leads to
 * 337897.
 */
function randomNumbers(seed: number): (below: number) => number {
  let state = seed;
  return (below) => {
    state = (state * 48271) % 2147483647;
    return state % below;
  };
}
