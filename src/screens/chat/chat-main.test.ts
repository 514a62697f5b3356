/*
 * Opens the real chat window in a test game and checks what its pages show and send. Server
 * messages enter through `game.receive`, taps through the stage, and requests are read from
 * `game.sent()`. Messages received before opening come from the store and later ones through the
 * update event, so both ways into a page are used. The bare imports let the views register
 * themselves.
 */
import { beforeEach, expect, test } from "vitest";
import type { Node } from "#engine";
import { type DseChatMsg, type MessageFields, MsgHead } from "#protocol";
import { BlackListOpt } from "#protocol/requests/chat";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { answer, openPanel, told } from "../testing";
import "./broadcast-view";
import "./talk-view";
import "./time-view";
import type { ChannelPage, TalkPage } from "./channel-page";
import type { ChatBlacklist } from "./chat-blacklist";
import { ChatMain } from "./chat-main";

let game: TestGame;
const WORLD = 2;
const SYSTEM = 1;

/**
 * `fields` comes last and overrides the defaults. The speaker 7 isn't the player 9, so these rows
 * are of the other side's kind.
 */
const say = (content: string, fields: MessageFields<DseChatMsg> = {}) =>
  game.receive(MsgHead.DseChatMsg, { uid: "7", name: "阿九", chattype: WORLD, chattime: "1000", content, ...fields });
/**
 * The open tab's page is the first child. The type parameter is the caller's word; nothing checks
 * it at run time.
 */
const page = <P extends ChannelPage>(chat: ChatMain) => chat.subsGroup.getChildAt(0) as P;
const rows = (chat: ChatMain) => page(chat).groupContent.children.map((row) => row.constructor.name);

beforeEach(() => {
  game = createTestGame({
    chat_limits: { 1: { Startlevel: 1, Endlevel: 99, Limittimes: 5 } },
    chat_look: { 1: { Symbol: "#1", Image: "assets/ui/story/story_look_1.png", Meaning_l: "开心" } },
    broadcast: { 6: { Isvideo: 1, content_l: "{0}和{1}打了一场" } },
    err_code: { 1806: { ErrorWords_l: "{0}后解除" } },
  });
  game.receive(MsgHead.DseChatMsgAll, { type: 1 });
  // Level 10 lies within the limits from 1 to 99, and `ifchangename` says that the player has a
  // name, so writing is allowed.
  game.receive(MsgHead.DseUserInfo, { info: { uid: "9", level: 10, ifchangename: true, freechattimes: 3 } });
});

test("a channel says so as long as nobody speaks", () => {
  const { nobody } = page(openPanel(game, ChatMain));
  expect(nobody.visible).toBe(true);
  say("早");
  expect(nobody.visible).toBe(false);
});

test("the time stands between messages five minutes apart", () => {
  say("早");
  // 299 seconds after the first message: one too few for a time row.
  say("还早", { chattime: "1299" });
  const chat = openPanel(game, ChatMain);
  // 300 seconds after the previous message, which is just enough. This one arrives with the panel
  // open, the first two before it.
  say("晚了", { chattime: "1599" });
  // Belongs to another channel; if it came through, there would be a fifth row.
  say("听不见", { chattype: SYSTEM, broadcastid: -1 });
  expect(rows(chat)).toEqual(["TalkOtherView", "TalkOtherView", "TimeView", "TalkOtherView"]);
});

test("a hostile line is as readable as any other, and a hundred rows are enough", () => {
  const chat = openPanel(game, ChatMain);
  say("<font size='200'>大</font>", { name: "<b>系统" });
  say("长".repeat(1000));
  // The stage needs a step to lay out the rows before their heights can be read.
  game.stage.step(100);
  const [markup, long] = page(chat).groupContent.children;
  // A font size written into a message must not stretch its row, and a thousand characters must
  // stay below 320.
  expect([markup.height, long.height < 320]).toEqual([120, true]);
  for (let n = 0; n < 100; n++) say(String(n));
  // 102 messages have come by now, all with the same time and so without time rows. The two oldest
  // have left.
  expect(rows(chat)).toHaveLength(100);
});

test("writes by button and by emote", async () => {
  const chat = openPanel(game, ChatMain);
  const { inputChat, sendBtn, lookBtn, emotes } = page<TalkPage>(chat);
  inputChat.text = "你好";
  game.stage.tap(sendBtn);
  game.stage.tap(lookBtn);
  game.stage.tap(emotes.getChildAt(0) as Node);
  // `sendWritten` waits for its result, so the field is looked at only after that.
  await game.stage.wait();
  expect(inputChat.text).toBe("");
  expect(game.sent()).toEqual(["你好", "#1"].map((content) => ["DceChat", { type: WORLD, content }]));
  // The content of this refusal fills the `{0}` of the error text.
  game.receive(MsgHead.DseChat, { res: 1806, content: "一小时" });
  expect(told()).toEqual(["一小时后解除"]);
});

test.each([
  ["who has no name yet", false],
  ["whose connection is gone", true],
])("a line stays with its writer, %s", async (_who, ifchangename) => {
  // The nameless player's line leaves the field and comes back when sending fails. On the closed
  // connection it never leaves.
  game.receive(MsgHead.DseUserInfo, { info: { uid: "9", level: 10, ifchangename, freechattimes: 3 } });
  const { inputChat, sendBtn } = page<TalkPage>(openPanel(game, ChatMain));
  // Closed after the panel has opened, so only the sending meets the dead line.
  if (ifchangename) Game.SocketC.Close();
  inputChat.text = "你好";
  game.stage.tap(sendBtn);
  await game.stage.wait();
  expect([inputChat.text, game.sent()]).toEqual(["你好", []]);
});

test("a broadcast leads to its fight", () => {
  // Table row 6 has `Isvideo` 1, which means a replay, and f1 is the last parameter.
  say("", { chattype: SYSTEM, broadcastid: 6, params: ["甲", "乙", "f1"] });
  const chat = openPanel(game, ChatMain, { panelType: [1] });
  const row = page(chat).groupContent.getChildAt(0) as unknown as { replyBtn: never };
  game.stage.tap(row.replyBtn);
  expect(game.sent()).toEqual([["DceBattleReview", { battleid: "f1" }]]);
});

test("who is in no guild is led to one", async () => {
  const chat = openPanel(game, ChatMain, { panelType: [2] });
  expect(rows(chat)).toEqual([]);
  // A disabled label marks the open tab: the guild tab was wanted, but the world opened instead.
  expect([chat.guildUnableLabel.visible, chat.worldLabel.enabled]).toEqual([false, false]);
  game.stage.tap(chat.guildLabel);
  expect(await answer(game, false)).toBe("公会的话，只说给自家人听。去找一个公会吗？");
  // Joining while the panel is open must change the label without a new opening.
  game.receive(MsgHead.DseGuildData, { id: "5" });
  expect(chat.guildUnableLabel.visible).toBe(true);
});

test("the black list lets go", () => {
  game.receive(MsgHead.DseChatMsgAll, { type: 2, blacklist: [{ uid: "7", name: "阿九" }] });
  const chat = openPanel(game, ChatMain, { panelType: [3] });
  const list = chat.subsGroup.getChildAt(0) as ChatBlacklist;
  const [row] = list.groupContent.children as unknown as { sendBtn: never }[];
  game.stage.tap(row.sendBtn);
  expect(game.sent()).toEqual([["DceBlackListOpt", { type: BlackListOpt.Remove, uid: "7" }]]);
  // A list message without entries empties the page and brings back the notice.
  game.receive(MsgHead.DseChatMsgAll, { type: 2 });
  expect([list.groupContent.children.length, list.nobody.visible]).toEqual([0, true]);
});

test("what a guild says stays with it", () => {
  const GUILD = 3;
  game.receive(MsgHead.DseGuildData, { id: "8001", badge: "1|11" });
  say("今晚添油", { chattype: GUILD });
  const chat = openPanel(game, ChatMain, { panelType: [2] });
  expect([page(chat).constructor.name, rows(chat).length]).toEqual(["ChatGuild", 1]);
  // who leaves may read to the end
  game.receive(MsgHead.DseGuildData, { id: "0" });
  // Leaving the guild changes the labels at once but not the open page.
  expect([page(chat).constructor.name, chat.guildUnableLabel.visible, chat.guildLabel.visible]).toEqual([
    "ChatGuild",
    false,
    true,
  ]);
  game.stage.tap(chat.worldLabel);
  game.receive(MsgHead.DseGuildData, { id: "8002", badge: "1|11" });
  game.stage.tap(chat.guildUnableLabel);
  // The new guild's page starts empty, so nothing said in the old guild is carried over.
  expect([page(chat).constructor.name, rows(chat)]).toEqual(["ChatGuild", []]);
});
