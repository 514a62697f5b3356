/*
 * Opens the card for one player and feeds it replies in varying order and kind, checking which
 * action buttons show, what is asked and what is sent. Reading the sent messages or told texts
 * also empties them, so each check covers what came since the last.
 */
import { beforeEach, expect, test } from "vitest";
import { type DseQueryUserInfo, type MessageFields, MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { answer, openPanel, told } from "../testing";
import { OtherPlayerUI } from "./other-player-ui";

const UID = "2900000002";
let game: TestGame;
let panel: OtherPlayerUI;

/**
 * A complete answer about the right player of the same server; each test overrides what it needs.
 */
const answerQuery = (fields: MessageFields<DseQueryUserInfo> = {}) =>
  game.receive(MsgHead.DseQueryUserInfo, { uid: UID, name: "<阿九>", issameserver: true, ...fields });

/**
 * Names of the visible buttons, in this fixed order.
 */
const actions = () => {
  const names = ["getFriend", "cutFriend", "sendMail", "doFight", "inBlack", "outBlack"] as const;
  return names.filter((name) => panel[name].visible);
};

beforeEach(() => {
  game = createTestGame({
    top_common_data: { 59: { titleType: 4 } },
    user_head_data: { 101: { headSculp: "boy" } },
    picture_frame: { 1: { resources: "wood" } },
    lead_person_data: {},
    guardian_data: { 10: { Name_l: "白虎", datumModel: "tiger" } },
    err_code: { 14: { ErrorWords_l: "unknown" } },
  });
  panel = openPanel(game, OtherPlayerUI, { userId: UID });
});

test("a neighbour can be befriended, written to, fought and silenced", async () => {
  expect(actions()).toEqual([]);
  answerQuery({ soldierguardianid: 10 });
  // The friend list is requested after the player's answer, not together with the query.
  expect(game.sent()).toEqual([
    ["DceQueryUserInfo", { uid: UID }],
    ["DceFriendOpt", { type: 1 }],
  ]);
  expect([panel.guardianName.text, panel.vipGroup.visible, panel.guild.text]).toEqual(["白虎", false, "暂无公会"]);
  // The list holds somebody else, so the player counts as a stranger and can be asked.
  game.receive(MsgHead.DseFriendOpt, { type: 1, friend_list: [{ uid: "1" }] });
  expect(actions()).toEqual(["getFriend", "sendMail", "doFight", "inBlack"]);

  game.stage.tap(panel.getFriend);
  expect(told()).toEqual(["邀请已送出"]);
  // strangers to get to know
  game.receive(MsgHead.DseFriendOpt, { type: 2, friend_list: [{ uid: UID }] });
  // A list of type 2 holds the same uid but must not turn the player into a friend.
  expect(actions()).toContain("getFriend");
  game.receive(MsgHead.DseFriendOpt, { type: 1, friend_list: [{ uid: UID }] });
  game.stage.tap(panel.inBlack);
  // The name's angle brackets must appear as plain characters in the question.
  expect(await answer(game, true)).toBe("不再听<阿九>说话吗？");
  game.receive(MsgHead.DseBlackListOpt, { type: 1, uid: UID });
  expect(actions()).toEqual(["cutFriend", "sendMail", "doFight", "outBlack"]);
  game.stage.tap(panel.cutFriend);
  // The question is declined, so no message of parting appears below.
  await answer(game, false);
  expect(game.sent()).toEqual([
    ["DceFriendOpt", { type: 3, uid: UID }],
    ["DceBlackListOpt", { type: 1, uid: UID }],
  ]);
});

// Both replies would bring out buttons for a neighbour; here they must leave all six hidden.
test("nothing can be done with a player of another server", () => {
  answerQuery({ issameserver: false, guildid: "7", guildname: "夜茶楼" });
  game.receive(MsgHead.DseFriendOpt, { type: 1 });
  game.receive(MsgHead.DseBlackListOpt, { type: 2 });
  expect([actions(), panel.nameTxt.text, panel.guild.text]).toEqual([[], "<阿九>", "夜茶楼"]);
});

test.each([
  { reply: "about somebody else", fields: { uid: "1" }, text: [] },
  { reply: "that refuses", fields: { res: 14 }, text: ["unknown"] },
])("an answer $reply shows nobody", ({ fields, text }) => {
  // Discards the opening query, so the empty list below proves that the answer caused no request.
  game.sent();
  answerQuery(fields);
  expect([panel.card.visible, actions(), told(), game.sent()]).toEqual([false, [], text, []]);
});
