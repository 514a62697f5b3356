/*
 * Runs the guild and guardian rules on small tables. Messages go in through receive, and the tests
 * look at the records built from them and at the notices and requests that the handlers cause. The
 * guild rules keep state in their module, so a test has to send or remove messages until the state
 * is the one it needs.
 */
import { expect, test, vi } from "vitest";
import { type DseGuildData, type MessageFields, MsgHead } from "#protocol";
import { Game } from "#runtime";
import * as Guardian from "./guardians";
import * as Guild from "./guild";
import { receive, sent, standIn, told, useTables, useTexts } from "./testing";

useTexts({
  common: { reward_content: "获得{0}", confirm_yes: "好", confirm_no: "不" },
  guild: { defaultDeclaration: "同舟", guildGiftSamll: "{0}送来{1}", beKickTip: "{0}离开{1}" },
  guardian: { spiritTypeStr: "{0}系", spiritTypeStr1: "全体{0}" },
  spiritType: { "l-1": "灵", l0: "火", l2: "水" },
  study: { studyWhoHelpedMe: "{0}帮忙" },
});
// Level 3 is the highest here, so it has no next level to read experience from. Only rank 1 has a
// permissions row; rank 2 may do nothing.
useTables({
  guild_level: { 2: { exp: 50 }, 3: { exp: 120 } },
  guild_icon: {
    3: { id: 3, type: 1, icon: "fox" },
    4: { id: 4, type: 1, icon: "owl" },
    11: { id: 11, type: 2, icon: "red" },
    12: { id: 12, type: 2, icon: "blue" },
    13: { id: 13, type: 2, icon: "gold" },
  },
  guild_permissions: { 1: { permissions: [1, 8] } },
  guild_gift: { 1: { name_l: "大礼", type: 2 }, 2: { name_l: "小礼", type: 1 } },
  buff_depict: { 1: { Type: 0, depict_l: "攻击" }, 2: { Type: 1, depict_l: "暴击" } },
  guardian_data: {
    1: {
      ...{ id: 1, BasicValue_1: 5, Attribute_Growth_1: [6, 7], Attribute_Growth_2: [], Attribute_Growth_3: [] },
      ...{ targetType: 0, BuffType_1: 1, BuffValue_1: 200, targetTenType: 0, BuffType_2: 2, BuffValue_2: 1250 },
      ...{ HaloType: [1, 2], HaloValue: [200, 1500] },
    },
    2: {
      ...{ id: 2, Attribute_Growth_1: [], Attribute_Growth_2: [], Attribute_Growth_3: [], targetType: 2 },
      ...{ BuffType_1: 1, BuffValue_1: 1, targetTenType: -1, BuffType_2: 1, BuffValue_2: 2 },
    },
  },
});

/**
 * By default player "9" is a member of rank 1 in a guild of level 2. It returns the message, so
 * that a test can see what the rules write into it.
 */
const join = (fields: MessageFields<DseGuildData> = {}) =>
  receive(MsgHead.DseGuildData, {
    id: "77",
    level: 2,
    badge: "3|12",
    memberlist: [
      { uid: "8", grade: 2 },
      { uid: "9", grade: 1 },
    ],
    ...fields,
  });

test("a player without a guild", () => {
  // Permissions are read from the cached member, which the message handlers set. Joining with id
  // "0" empties that cache before the message itself is removed.
  join({ id: "0" });
  Game.GameData.remove(MsgHead.DseGuildData.id);
  expect([Guild.isGuild(), Guild.getMyGuild(), Guild.isUserPermissions(8)]).toEqual([false, null, false]);
  // This time the message is there, and its id "0" alone must mean no guild.
  join({ id: "0" });
  expect([Guild.isGuild(), Guild.getMyGuild(), Guild.getMyUserGuildInfo()]).toEqual([false, null, null]);
});

test("the player's guild and his rights in it", () => {
  // a login may tell of the player last
  Game.GameData.remove(MsgHead.DseUserInfo.id);
  // The guild comes first, while the player is still unknown, so the rights below depend on the
  // second message refreshing the cached member.
  const message = join();
  receive(MsgHead.DseUserInfo, { info: { uid: "9", name: "我" } });
  // 120 is the `exp` of level 3, the level after the guild's own.
  expect(Guild.getMyGuild()).toMatchObject({
    expMax: 120,
    flagIconIdx: 3,
    flagBgIdx: 12,
    flagIconImgUrl: "assets/icon/gulid/fox.png",
    flagBgImgUrl: "assets/icon/gulid/blue.png",
  });
  // The declaration was missing from the message; getMyGuild has written the default into that
  // same object.
  expect([message.notify, Guild.isUserPermissions(8), Guild.isUserPermissions(2)]).toEqual(["同舟", true, false]);
  join({ level: 3, memberlist: [{ uid: "9", grade: 2 }] });
  expect([Guild.getMyGuild()?.expMax, Guild.isUserPermissions(8)]).toEqual([0, false]);
});

test("badges are drawn from all parts but the last", () => {
  const random = vi.spyOn(Math, "random");
  random.mockReturnValue(0);
  expect(Guild.getRandomFlagData()).toEqual([11, 3]);
  // Just below 1 the draw gives the highest possible ids: 12 out of 11 to 13, and 3 out of 3 and
  // 4.
  random.mockReturnValue(0.999);
  expect(Guild.getRandomFlagData()).toEqual([12, 3]);
  random.mockRestore();
});

test("help and gifts of the others", () => {
  receive(MsgHead.DseUserInfo, { info: { uid: "9", name: "我" } });
  // Empties the list of requests, so that the check below sees only those of this test.
  sent();
  // Each help id is the index in the list, which shows which of several requests was picked.
  const help = (type: number, ...uids: string[]) =>
    receive(MsgHead.DseGuildHelp, {
      type,
      helpdata: { helplist: uids.map((requestuid, id) => ({ requestuid, helpid: `${id}` })) },
    });
  help(1, "9", "8", "9");
  help(2, "8");
  // Player "9" asked at indexes 0 and 2, and the later one counts. The second list doesn't contain
  // him and leaves that choice alone. Only the message of type 2 leads to a request and a notice.
  expect([Guild.myGuildHelp?.helpid, sent()]).toEqual(["2", [["DceInstituteOpt", { type: 1 }]]]);
  expect(told()).toEqual([[0, undefined, MsgHead.DseGuildHelp.id, 2]]);

  const gift = (tblid: number, fromname: string, isnewget = true) => ({ tblid, fromname, isnewget });
  // In turn: a gift of type 2, which names no giver; one whose giver's name holds markup; the
  // player's own; and one that isn't new. The last two give no notice.
  const giftlist = [gift(1, "他"), gift(2, "<b>他"), gift(2, "我"), gift(1, "他", false)];
  receive(MsgHead.DseGuildGift, { guildgift: { giftlist } });
  // The same gifts again under an error code must stay silent.
  receive(MsgHead.DseGuildGift, { res: 4, guildgift: { giftlist } });
  receive(MsgHead.DseGuildHelpNotify, { name: "<i>" });
  // names are shown as they are written
  expect(told()).toEqual(["获得大礼", "&lt;b&gt;他送来小礼", "&lt;i&gt;帮忙"]);

  const setContent = vi.fn();
  standIn("game.ui.alert.ConfirmUI", { Ins: { setContent, setButton() {}, Load() {} } });
  receive(MsgHead.DseGuildBeKick, { kickname: "甲", guildname: "乙" });
  // The second argument of setContent is the text that the window shows.
  expect(setContent.mock.calls[0][1]).toBe("甲离开乙");
});

test("guardians, owned or not", () => {
  expect(Guardian.getGuardianDataArray().map(({ isActive }) => isActive)).toEqual([false, false]);
  // Guardian 2 is named as the one in use but isn't on the list of those owned.
  receive(MsgHead.DseAllGuardianInfo, { guardianlist: [{ tid: 1, star: 2 }], soldierid: 2 });
  receive(MsgHead.DseStorageList, { type: 13, items: [{ tid: 2, amount: 4 }] });
  const [own, other] = Guardian.getGuardianDataArray();
  expect(own).toMatchObject({ isActive: true, isUse: false, data: { star: 2 }, growth_1: [5, 6, 7] });
  // a guardian that the player hasn't got is never in use
  expect(other).toMatchObject({ isActive: false, isUse: false, data: { tid: 2, star: 0 } });
  expect(Guardian.getUserOwnGuardianDebrisArray().map(({ count }) => count)).toEqual([0, 4]);
  // for all types: 0 at 5 stars, but -1 at 10
  expect([own, other].map((guardian) => [Guardian.getStar5(guardian), Guardian.getStar10(guardian)])).toEqual([
    ["全体火+200攻击", "火系+12.5%暴击"],
    ["水系+1攻击", "全体灵+2攻击"],
  ]);
  // A view and its bare config row must give the same text.
  expect([Guardian.getHalo(own), Guardian.getHalo(own.config)]).toEqual(Array(2).fill("攻击+200,暴击+15%"));
});
