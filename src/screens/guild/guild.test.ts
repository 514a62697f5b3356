/*
 * Runs the guild screens against a test game: a message is fed in as if the server had sent it,
 * the stage is stepped or tapped, and the test compares what went out and what the player was
 * told. The two helpers that set the membership are used by nearly all cases, so that one test can
 * let the player in, change his rank or put him out while a panel is open. Reading the sent
 * messages or the told lines also clears them, so a bare call in the middle of a test drops what
 * came before the step that matters.
 */
import { beforeEach, expect, test } from "vitest";
import type { Node, TextInput } from "#engine";
import type { BaseControl } from "#framework";
import { type DceGuildEdit, type DseGuildData, type MessageFields, MsgHead } from "#protocol";
import { GuildRight, GuildWay } from "#protocol/requests/guild";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { ConfirmUI } from "#uikit";
import { answer, openPanel, told } from "../testing";
import { GuildMain } from "./guild-main";
import { GuildRankMain } from "./guild-rank-main";
import type { GuildInfoPart } from "./inside/guild-info-part";
import type { GuildMemberItem, GuildMemberPart } from "./inside/guild-member-part";
import { GuildConfigApplayMain } from "./management/guild-config-applay-main";
import {
  GuildChangeDeclarMain,
  GuildChangeFlagMain,
  GuildChangeNameMain,
  GulidNotifyMain,
} from "./management/guild-edits";
import { GuildManagementMain } from "./management/guild-management-main";
import { GuildManagerMain } from "./management/guild-manager-main";
import type { GuildCreatePart } from "./outside/guild-create-part";
import type { GuildJoinItem, GuildJoinPart } from "./outside/guild-join-part";

/**
 * The player's own uid; the rank given to it in the member list decides what he may do in a test.
 */
const ME = "9";
let game: TestGame;

/**
 * A last time of "0" counts as being here now, so every member made this way gets a place at the
 * lamp if one is free.
 */
const member = (uid: string, grade: number) => ({ uid, grade, name: `灯${uid}`, lasttime: "0" });
/**
 * Puts the player into guild 8001. He holds grade 3 there unless the fields bring another member
 * list, since they are spread last and replace the defaults. The step afterwards gives the screens
 * time to show the news.
 */
const hear = (fields: MessageFields<DseGuildData> = {}) => {
  const memberlist = [member("1", 1), member("8", 5), member(ME, 3)];
  game.receive(MsgHead.DseGuildData, { id: "8001", level: 1, badge: "1|11", name: "数灯会", memberlist, ...fields });
  game.stage.step(50);
};
/**
 * An id of "0" means that the player has no guild. The way matters too, because an answer to a
 * narrower question is not taken as news about the membership.
 */
const noGuild = (way = 0) => game.receive(MsgHead.DseGuildData, { id: "0", way });

beforeEach(() => {
  // Grade 1 has many rights, grade 3 just the one for applications, and grade 5 none. The tests
  // about lost ranks move the player between these three.
  game = createTestGame({
    guild_permissions: {
      1: { permissions: [1, 2, 3, 4, 5, 8, 9, 11] },
      3: { permissions: [GuildRight.Applications] },
      5: { permissions: [] },
    },
    checkname_data: { 1: { Word: "坏话" } },
    guild_icon: { 1: { id: 1, type: 1 }, 11: { id: 11, type: 2 } },
    guild_level: { 1: { exp: 0, number: 22 }, 2: { exp: 100 } },
    err_code: { 1000029: { ErrorWords_l: "权限不足" }, 5720000000: { ErrorWords_l: "走了" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { uid: ME, level: 45, name: "灯9" }, currency: { cash: 900 } });
  // The user info above may have caused lines and requests of its own; both are emptied so that
  // each test starts with nothing told and nothing sent.
  told();
  game.sent();
});

test("shows the hall to members and the street to others, and changes when the membership does", () => {
  hear();
  const panel = openPanel(game, GuildMain);
  expect([!!panel.guildInside, game.sent()]).toEqual([true, [["DceGuildData", { way: GuildWay.Info }]]]);
  // The same empty id leaves the hall standing when it answers a question about members, and takes
  // it away two lines further down when it comes with way 0.
  noGuild(GuildWay.Members);
  expect(panel.guildInside).toBeTruthy();
  noGuild();
  expect([panel.guildInside, !!panel.guildOutside]).toEqual([null, true]);
});

test("guilds come five at a time, and an application keeps the page", () => {
  noGuild();
  const page = openPanel(game, GuildMain).guildOutside?.partGroup.getChildAt(0) as GuildJoinPart;
  const guildlist = Array.from({ length: 12 }, (_, i) => ({ id: String(i + 1), name: `会${i + 1}`, badge: "1|11" }));
  const shown = () => {
    game.stage.step(50);
    return (page.itemList.rows as GuildJoinItem[]).map(({ data }) => data.data.id).join();
  };
  game.receive(MsgHead.DseGuildList, { type: 1, guildlist });
  // Twelve guilds make pages of 1 to 5, 6 to 10 and 11 to 12, so one tap on refresh has to show
  // the second page.
  game.stage.tap(page.refreshBtn);
  expect(shown()).toBe("6,7,8,9,10");
  game.receive(MsgHead.DseGuildApplyJoin, { res: 0, isjoin: true });
  // The list comes again after the application, and must not throw the player back to the first
  // five.
  game.receive(MsgHead.DseGuildList, { type: 1, guildlist });
  expect(shown()).toBe("6,7,8,9,10");
  page.searchTxt.text = "会12";
  // Guild 12 is on neither of the pages shown so far, so the search has to go through the whole
  // list and not just the visible rows.
  game.stage.tap(page.searchBtn);
  expect([shown(), page.returnBtn.visible]).toEqual(["12", true]);
});

test("nobody around the lamp takes the taps on a house", () => {
  hear();
  const hall = openPanel(game, GuildMain).guildInside?.partGroup.getChildAt(0) as GuildInfoPart;
  // Six others and the player fill all seven places. The two at the back stay empty on screens
  // lower than 1400, so this count also needs a tall stage.
  hear({ way: GuildWay.Info, memberlist: ["1", "2", "3", "4", "5", "6", ME].map((uid) => member(uid, 5)) });
  expect(hall.people.children.length).toBe(7);
  for (const house of [hall.helpBtn, hall.donationBtn, hall.big_world, hall.storeBtn, hall.foreignBtn, hall.giftBtn]) {
    // The point lies in the middle of the house and 25 above its lower edge, where its sign hangs.
    // Whatever the stage finds there has to belong to the house and not to a guest standing in
    // front.
    const sign = house.localToGlobal(house.width / 2, house.height - 25);
    expect(house.contains(game.stage.touchedAt(sign.x, sign.y)), house.name).toBe(true);
  }
});

test("who loses the rank for applications sees the members again", () => {
  hear();
  const page = openPanel(game, GuildMain, { panelType: [1] }).guildInside?.partGroup.getChildAt(0) as GuildMemberPart;
  hear({ way: GuildWay.Members });
  // The members came as 1, 8, 9; the player is moved to the front and the others keep their order.
  expect((page.members.rows as GuildMemberItem[]).map(({ data }) => data.uid)).toEqual([ME, "1", "8"]);
  game.stage.tap(page.applyBtn);
  hear({ way: GuildWay.Members, applylist: [member("7", 0)] });
  const buttons = () => [page.rulePowerBtn, page.cencelApplyBtn, page.applyConfigBtn].map(({ visible }) => visible);
  expect([page.applicants.items.length, page.members.items.length]).toEqual([1, 0]);
  expect(buttons()).toEqual([false, true, true]);
  // The applicants are still in the message, but grade 5 has no right to them, so the page has to
  // turn back by itself.
  hear({ way: GuildWay.Members, memberlist: [member("1", 1), member(ME, 5)], applylist: [member("7", 0)] });
  expect([page.applicants.items.length, page.members.items.length]).toEqual([0, 2]);
  expect(buttons()).toEqual([true, false, false]);
  game.stage.tap(page.applyBtn);
  expect(told()).toEqual(["权限不足"]);
});

test("the answer to the own leaving is told, though the menu closes with the news", async () => {
  hear();
  const menu = openPanel(game, GuildManagementMain);
  game.sent();
  game.stage.tap(menu.quitBtn);
  // yes and no have changed places
  await answer(game, false);
  expect(game.sent()).toEqual([["DceGuildQuit", {}]]);
  // The news that the guild is gone comes before the answer to the request. The menu is closed by
  // then, and still the answer must be told and followed by a question with the way for having
  // left.
  noGuild();
  game.receive(MsgHead.DseGuildQuit, { res: 0 });
  expect([told(), menu.onStage, game.sent()]).toEqual([["走了"], false, [["DceGuildData", { way: GuildWay.Left }]]]);
});

test("a member's card goes with the guild", () => {
  hear();
  const card = openPanel(game, GuildManagerMain, { data: [member("8", 5)] });
  // Grade 3 may handle applications but not send anybody away, so the tap ends in a refusal while
  // the card stays open.
  game.stage.tap(card.kickBtn);
  expect(told()).toEqual(["权限不足"]);
  noGuild();
  expect(card.onStage).toBe(false);
});

/**
 * What the panels under test have in common: they are made without arguments and have a button to
 * confirm.
 */
type Editor = new () => BaseControl & Record<"confirmBtn", Node>;

test.each<[string, Editor, MessageFields<DceGuildEdit>]>([
  ["the declaration", GuildChangeDeclarMain, { type: 1, content: "**来坐" }],
  ["the notice", GulidNotifyMain, { type: 2, content: "**来坐" }],
  ["the badge", GuildChangeFlagMain, { type: 3, content: "1|11" }],
  ["the name", GuildChangeNameMain, { type: 4, content: "**来坐" }],
])("what the guild shows of itself is changed by its leader: %s", async (_case, Panel, request) => {
  // The player is the only member and has grade 1, which holds the rights for all four edits.
  hear({ memberlist: [member(ME, 1)] });
  const panel = openPanel(game, Panel);
  // The text field has one of two names, depending on the panel. The badge panel has neither, so
  // nothing is written there and the badge that the guild already has is sent.
  const input = panel.getPart<TextInput>("inputTxt") ?? panel.getPart<TextInput>("notifyTxt");
  // The word list holds the first two characters, which go out as two stars, while the rest stays
  // as written.
  if (input) input.text = "坏话来坐";
  game.sent();
  game.stage.tap(panel.confirmBtn);
  // badge and name have a price
  if (Panel === GuildChangeFlagMain || Panel === GuildChangeNameMain) await answer(game, true);
  expect(game.sent()).toEqual([["DceGuildEdit", request]]);
  // A result of 0 is a success: the panel closes and the guild is asked for again, so that the
  // hall shows the new value.
  game.receive(MsgHead.DseGuildEdit, { res: 0, type: request.type });
  expect([panel.onStage, game.sent()]).toEqual([false, [["DceGuildData", { way: GuildWay.Info }]]]);
});

test("the question about founding goes when another guild has let the player in", async () => {
  noGuild();
  const page = openPanel(game, GuildMain, { panelType: [1] }).guildOutside?.partGroup.getChildAt(0) as GuildCreatePart;
  page.nameTxt.text = "自己来";
  game.stage.tap(page.createBtn);
  // The question opens with some delay after the tap, so the test waits before looking for it.
  await game.stage.wait(400);
  expect(ConfirmUI.Ins.onStage).toBe(true);
  hear();
  expect(ConfirmUI.Ins.onStage).toBe(false);
});

test("the ranking shows what is found, then all of it again, and then it closes", () => {
  const panel = openPanel(game, GuildRankMain);
  const guildlist = ["1", "2"].map((id) => ({ id, name: `会${id}`, badge: "1|11", rank: Number(id) }));
  const list = () => game.receive(MsgHead.DseGuildList, { type: 2, guildlist });
  list();
  game.sent();
  panel.searchTxt.text = "会2";
  game.stage.tap(panel.searchBtn);
  expect(panel.itemList.items.length).toBe(1);
  // While a search is shown, the close button asks for the full list and leaves the panel open.
  // The second tap, with both guilds back, closes it.
  game.stage.tap(panel.closeBtn);
  expect(game.sent()).toEqual([["DceGuildList", { type: 2 }]]);
  list();
  expect(panel.itemList.items.length).toBe(2);
  game.stage.tap(panel.closeBtn);
  expect(panel.onStage).toBe(false);
});

test.each<[string, Editor]>([
  ["notice", GulidNotifyMain],
  ["declaration", GuildChangeDeclarMain],
  ["rules for applicants", GuildConfigApplayMain],
])("an officer who has lost the rank can't send the %s that he has open", (_case, Panel) => {
  // Declaration and notice are filled in, because an empty field would be refused for being empty
  // before the rank is looked at.
  const as = (grade: number) => hear({ declar: "来", notify: "坐", memberlist: [member("1", 1), member(ME, grade)] });
  as(1);
  const panel = openPanel(game, Panel);
  // The rank changes from 1 to 5 under the open panel, so the right has to be checked when he
  // confirms and not just when the panel opens.
  as(5);
  game.sent();
  game.stage.tap(panel.confirmBtn);
  expect([told(), game.sent()]).toEqual([["权限不足"], []]);
});

test.each([
  ["at once goes to the map", true, [false, true]],
  ["later finds the hall where the street was", false, [true, false]],
])("whoever is let in %s", (_case, isAtOnce, [staysOpen, isWelcomed]) => {
  noGuild();
  const panel = openPanel(game, GuildMain);
  // The order of the two messages is what the cases differ in. With the guild data first, the
  // answer finds the player a member, closes the panel and welcomes him; with the answer first,
  // the panel stays and changes to the hall without a welcome.
  if (isAtOnce) hear();
  game.receive(MsgHead.DseGuildApplyJoin, { res: 0, isjoin: true });
  if (!isAtOnce) hear();
  expect([panel.onStage, !!panel.guildInside, told().includes("欢迎加入数灯会！")]).toEqual([
    staysOpen,
    true,
    isWelcomed,
  ]);
});
