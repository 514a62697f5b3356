import { beforeEach, expect, test } from "vitest";
import { type MessageFields, MsgHead, type PlayerBaseInfo } from "#protocol";
import { Game } from "#runtime";
import { receive, standIn, useTables, useTexts } from "../testing";
import * as User from "./index";

useTexts({ MessageUI: { power: "战力" } });
useTables({
  level_data: { 10: { exp: 500, vitalityLimit: 60, desc_img: ["", "arena"] } },
  picture_frame: { 1: { id: 1, resources: "plain" }, 2: { id: 2, resources: "gold" } },
  lead_person_data: { 1: { HalfLengthPhoto: "a" }, 2: { HalfLengthPhoto: "b" }, 3: { HalfLengthPhoto: "c" } },
  user_head_data: { 101: { headSculp: "h1" }, 102: { headSculp: "" } },
});

const shown: unknown[][] = [];
const panel = (name: string) => ({
  Ins: {
    show(this: { cacheUser: User.CachedUser }) {
      // The panel is handed the record from before the change, so the level noted here is the old
      // one.
      shown.push([name, this.cacheUser.info.level]);
    },
  },
});
standIn("game.ui.user.UserLevelup", panel("level"));
standIn("game.ui.user.UserVIPLevelup", panel("vip"));
// The sixth argument, the icon, is cut off, which leaves text, direction, difference, old and new
// power.
standIn("game.ui.alert.MessageUI", { Ins: { addText: (...args: unknown[]) => shown.push(args.slice(0, 5)) } });
standIn("PlatformRuntimeSdkSupport", { levelUp: (level: number) => shown.push(["report", level]) });

const player = (info: MessageFields<PlayerBaseInfo>) =>
  receive(MsgHead.DseUserInfo, {
    info: { level: 10, power: 100, ...info },
    currency: { cash: 7, rechargecash: 8, gold: "123456789012", vitality: 30, decree: 9, deviltower_point: 12 },
  });

// The reset can itself cause pop-ups, by the difference from the last test's player. `shown` is
// therefore emptied after it, not before.
beforeEach(() => {
  player({});
  shown.length = 0;
});

test("pop-ups tell what a new record has changed", () => {
  player({ level: 12, vipLevel: 1, power: 40 });
  // Power falls from 100 to 40: not a rise, a difference of 60, then the old and the new value.
  const power = ["战力", false, 60, 100, 40];
  expect(shown).toEqual([["level", 10], ["report", 12], ["vip", 10], power]);
  expect(User.getUserInfo()).toMatchObject({ old: { info: { level: 10 } }, cur: { info: { level: 12 } } });
  // The same record again differs in nothing, so the count stays at 4.
  player({ level: 12, vipLevel: 1, power: 40 });
  expect(shown).toHaveLength(4);
});

test("in a battle the result shows the new level, but it is reported", () => {
  const scenes = Game.Scene();
  // Any scene now passes for the battle, which holds back the panel's `show` but not the report to
  // the platform. The real scene is put back before the check, so a failed one can't spoil later
  // tests.
  Object.assign(Game, { Scene: () => ({ ...scenes, isStringScene: () => true }) });
  player({ level: 12 });
  Object.assign(Game, { Scene: () => scenes });
  expect(shown).toEqual([["report", 12]]);
});

// Each row holds type, id, amount and maximum. Only type 9 with id 1 or 2 has a maximum, taken
// from the level 10 row.
test.each([
  [2, 0, 7, undefined],
  [3, 0, 8, undefined],
  [4, 0, 123456789012, undefined],
  [5, 7, 0, undefined],
  [1, 5, 4, undefined],
  [7, 3, 2, undefined],
  [9, 1, 30, 60],
  [9, 2, 6, 500],
  [9, 3, 9, undefined],
  [9, 12, 12, undefined],
  [9, 13, 0, undefined],
  [11, 1, 0, undefined],
])("what the player has of type %i, id %i", (type, id, curr, max) => {
  player({ exp: 6 });
  receive(MsgHead.DseStorageList, { type: 1, items: [{ tid: 5, amount: 4 }] });
  receive(MsgHead.DseAllEquipmentInfo, { infos: [{ tid: 3 }, { tid: 4 }, { tid: 3 }] });
  expect(User.getValueByDropType(type, id)).toBe(curr);
  expect(User.getValueByDropType(type, id, true)).toEqual({ curr, max });
});

test("heads, frames and roles", () => {
  expect(User.User()).toMatchObject({
    info: { headframe: 1 },
    faceIconUrl: "assets/icon/head_face/head_face_101.png",
    levelData: { equipMaxLevel: 30, expMax: 500, imgArray: ["assets/icon/levelup/arena.png"] },
  });
  expect(User.getMyHeadData()).toMatchObject({ id: 101, isActive: true, headUrl: "assets/icon/head_face/h1.png" });
  // Head 102 has a row without a picture and the other ten have no row, so 101 alone is active.
  expect(User.getUserHeadArray().map(({ isActive }) => !!isActive)).toEqual([true, ...Array(11).fill(false)]);
  // The `tid` of 0 must end up at frame 1.
  receive(MsgHead.DseHeadFrameList, { headframelist: [{ tid: 0, days: 3 }] });
  expect(User.getUserFrameArray()).toMatchObject([{ isActive: true, data: { days: 3 } }, { isActive: false }]);
  receive(MsgHead.DseSuitList, { suitlist: [{ suidid: 2 }] });
  // Each row reads as the ring does: the role before, the role itself, the role after.
  expect(User.getAllRoleArray().map(({ last, id, next, active }) => [last, id, next, active])).toEqual([
    [3, 1, 2, false],
    [1, 2, 3, true],
    [2, 3, 1, false],
  ]);
});

test("single values reach who waits for them, before and after", () => {
  const heard: string[] = [];
  const tell = (type: number, param: string) => receive(MsgHead.DseUserSingleData, { type, param });
  tell(12, "1");
  // The listener hears the stored "1" at once and "0" when it comes. Keys 6 and 3 don't reach it.
  User.onUserSingleData(12, (value) => heard.push(value));
  tell(12, "0");
  tell(6, "80");
  tell(3, "1");
  expect(heard).toEqual(["1", "0"]);
  expect([User.getActionPower().maxValue, User.getUserSingleData(3)]).toEqual([80, "1"]);
  tell(3, "0");
  expect([User.getUserSingleData(3), User.getUserSingleData(2)]).toEqual(["0", undefined]);
  // The handler drops the message once its value is stored.
  expect(Game.GameData.getValue(MsgHead.DseUserSingleData)).toBeUndefined();
});
