/*
 * Holds a player's stacks as counts by kind and then by id, starting from a small set for
 * beginners and a large one for others.
 */
import { DropType } from "#rules/drop-type";
import { kept } from "../game/player";

/** Items and pieces by their kind and id. */
type Stacks = Record<number, Record<number, number>>;

export const stackKinds = [DropType.Item, DropType.SpiritPiece, DropType.EquipmentPiece, DropType.GuardianPiece];

/**
 * The two sets are declared further down, so this callback must not run before the module has
 * loaded.
 */
export const bagOf = kept("bag", ({ isBeginner }) => ({ stacks: (isBeginner ? beginning : supplies) as Stacks }));

/**
 * Kinds without stacks still get an empty object, so looking up an id there gives undefined
 * instead of throwing.
 */
const beginning: Stacks = { 1: { 1001: 1, 1014: 1, 1002: 5 }, 6: {}, 8: {}, 13: {} };

/**
 * Each "id:count" becomes a pair of numbers: "1002:80" gives [1002, 80], thus 80 of item 1002. If
 * an id were listed twice, the later count would win.
 */
const supplies: Stacks = {
  1: Object.fromEntries(
    [
      "1002:80 1003:60 1004:30 1005:5 1010:10 1011:5 1012:2 1013:5 1014:35 1015:25 1016:5 1017:3 1018:50 1019:5",
      "1025:200 1026:60 1027:120 1028:60 1029:200 1030:60 1033:12 1035:10 1036:12 1038:30 1039:10 1040:5",
      "1101:60 1102:60 1103:60 1111:20 1112:20 1121:80 1122:30 1123:5 1126:10 1151:20 1152:10 1153:3 1154:10 1156:5",
      "1201:8 1202:5 1203:3 1204:2 1211:4 1212:2 1213:2 1214:1 1221:6 1222:4 1224:3 1226:2 1231:3 1232:2 1233:1 1234:1",
      "1235:1 1236:1 1242:120 1301:3 1303:2 1308:12 1321:1",
    ].flatMap((line) => line.split(" ").map((stack) => stack.split(":").map(Number))),
  ),
  6: { 30200: 30, 30400: 12, 31100: 85, 31900: 40, 32200: 50, 33000: 15, 31000: 60, 30100: 45, 31200: 35 },
  8: { 50401: 24, 50402: 8, 51403: 20 },
  13: { 10100: 30, 10200: 60, 10300: 20, 10500: 60, 10700: 32, 10900: 45 },
};
