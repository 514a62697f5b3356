import { beforeEach, expect, test, vi } from "vitest";
import { registerClass } from "#engine";
import { Color } from "#framework";
import { type DseChatMsg, type MessageFields, MsgHead } from "#protocol";
import { receive, sent, standIn, told, useTables, useTexts } from "../testing";
import { Chat, ChatMsgType } from "./index";

const chat = Chat.Instance;
const { ChatMsgWorld, ChatMsgSystem, ChatMsgGuild } = ChatMsgType;

useTexts({
  chat: {
    ...{ levelLimitTip: "每天{0}条", systemTipTitle: "系统", worldTipTitle: "世界", guildTipTitle: "公会" },
    nameAndMessageFormat: "<b>{0}</b>:{1}",
  },
  common: { confirm_yes: "好", confirm_no: "不" },
});
// Row 1 has Target 4, the one that also runs over the screen. Row 3 has no Inputs, so its
// parameters go straight into the text. The limits meet between levels 9 and 10, which the test of
// the daily limit relies on.
useTables({
  broadcast: {
    1: { Target: 4, Inputs: [0, 1], Explains: [1, 2], content_l: "{0}请来了{1}+0+0" },
    2: { Target: 1, Inputs: [2], Explains: [7], content_l: "第{0}名" },
    3: { Target: 1, content_l: "{0}胜{1}" },
    4: { Target: 1, Inputs: [0, 1], Explains: [3, 4], content_l: "<font color={0}>{1}</font>" },
  },
  broadcast_explain: {
    1: { Result: 1 },
    2: { Explain: "spirits_data.Name_l", Result: 1 },
    3: { Result: "2" },
    4: { Explain: "item.Remark_l.short", Result: 1 },
  },
  spirits_data: { 7: { Name_l: "青灯" } },
  item: { 5: { Remark_l: { short: "茶" } as never } },
  chat_look: { 1: { Symbol: "#1", Meaning_l: "开心" } },
  chat_limits: {
    1: { Startlevel: 1, Endlevel: 9, Limittimes: 5 },
    2: { Startlevel: 10, Endlevel: 99, Limittimes: 20 },
  },
  checkname_data: { 1: { Word: "外挂" } },
});

const marquee: string[] = [];
standIn("game.ui.alert.NoticeUI", { Ins: { addText: (text: string) => marquee.push(text) } });

/**
 * Hands back the received message, so a test can format the very object that the chat has stored.
 * The default time of 100 leaves room for earlier and later ones.
 */
const say = (content: string, fields: MessageFields<DseChatMsg> = {}) =>
  receive(MsgHead.DseChatMsg, { uid: "1", name: "甲", chattype: ChatMsgWorld, chattime: "100", content, ...fields });
const contents = (type: number) => chat.GetChatMsgs(type).map(({ content }) => content);

beforeEach(() => {
  // Type 1 without messages still resets: it clears the channels and the black list left by the
  // test before.
  receive(MsgHead.DseChatMsgAll, { type: 1 });
  receive(MsgHead.DseUserInfo, { info: { uid: "9", name: "我", level: 10, ifchangename: true, freechattimes: 1 } });
  marquee.length = 0;
});

test("a channel keeps the last thirty", () => {
  // Thirty-one messages go in, so "0" drops out and "1" becomes the oldest. The one with chattype
  // 0 belongs to no channel and isn't stored.
  for (let n = 0; n <= 30; n++) say(String(n));
  say("无", { chattype: 0 });
  expect([contents(ChatMsgWorld).length, contents(ChatMsgWorld)[0], contents(ChatMsgGuild)]).toEqual([30, "1", []]);
});

test("black-listed players are kept but not heard", () => {
  const heard = vi.fn();
  chat.on(Chat.UPDATE_CHAT_MESSAGE, heard);
  receive(MsgHead.DseChatMsgAll, { type: 1, chatmsg: [{ uid: "2", content: "旧", chattype: 2, chattime: "300" }] });
  // The list filters on reading, not on storing. While uid 2 is on it, the newest message is the
  // one of time 100; once it is emptied, the one of time 300 is back and wins.
  receive(MsgHead.DseChatMsgAll, { type: 2, blacklist: [{ uid: "2" }] });
  say("坏", { uid: "2", chattime: "200" });
  say("好");
  say("晚到", { chattime: "50", chattype: ChatMsgGuild });
  expect(heard.mock.calls.map(([{ content }]) => content)).toEqual(["好", "晚到"]);
  expect([contents(ChatMsgWorld), chat.LastChatTip?.content]).toEqual([["好"], "好"]);
  receive(MsgHead.DseChatMsgAll, { type: 2 });
  expect([contents(ChatMsgWorld), chat.LastChatTip?.content]).toEqual([["旧", "坏", "好"], "旧"]);
  chat.off(Chat.UPDATE_CHAT_MESSAGE, heard);
});

// In row 1 the "7" becomes a spirit's name and just the first "+0" is removed. Row 2 asks for
// parameter 2 of two, which doesn't exist, so the number itself is printed. Row 4 turns one "5"
// into a colour and the other into a nested field. Id 99 has no row and gives an empty text.
test.each([
  [1, ["<甲>", "7"], "&lt;甲&gt;请来了青灯+0"],
  [2, ["甲", "乙"], "第2名"],
  [3, ["甲", "乙"], "甲胜乙"],
  [4, ["5", "5"], `<font color=${Color.ColorKeywords.q_orange}>茶</font>`],
  [99, ["甲"], ""],
])("the words of broadcast %i", (broadcastid, params, words) => {
  expect(chat.FormatChatMsg(say("", { broadcastid, params }))).toBe(words);
});

test("broadcasts run over the screen", () => {
  say("<b>开服</b>", { broadcastid: -1 });
  say("", { broadcastid: 1, params: ["甲", "7"] });
  say("", { broadcastid: 3, params: ["甲", "乙"] });
  say("大家好");
  expect(marquee).toEqual(["<b>开服</b>", "甲请来了青灯+0"]);
});

// Name and words are escaped before they enter the format, whose own bold tags must survive.
test.each([
  [
    "what players write stays text",
    { content: "<b>大</b>", name: "<甲>" },
    "世界",
    "<b>&lt;甲&gt;</b>:&lt;b&gt;大&lt;/b&gt;",
  ],
  ["an emote", { content: "#1" }, "世界", "<b>甲</b>:#开心"],
  ["a broadcast", { broadcastid: 3, params: ["甲", "乙"] }, "世界", "甲胜乙"],
  ["the system", { content: "维护", chattype: ChatMsgSystem }, "系统", "维护"],
  ["the guild", { content: "早", chattype: ChatMsgGuild }, "公会", "<b>甲</b>:早"],
])("the line on the main screen: %s", (_what, fields, title, content) => {
  expect(chat.GenerateChatTip(say("", fields))).toEqual({ title, content });
});

const blocked = vi.fn(async (text: string) => text.includes("坏"));

// The last column holds the arguments of the publisher's check. It gets the stripped words before
// masking: "b外挂" is checked, "b**" is sent.
test.each([
  ["as it is", "你好", "你好", [["你好", "", 2]]],
  ["without what chat doesn't carry, and masked", "<b>外挂", "b**", [["b外挂", "", 2]]],
  ["an emote", "#1", "#1", [["#1", "", 2]]],
  ["no emote: without the sign, and unchecked", "#坏话", "坏话", []],
  ["sixty characters", "长".repeat(60), "长".repeat(60), [["长".repeat(60), "", 2]]],
])("sends a message: %s", async (_what, written, content, checks) => {
  standIn("PlatformCommon", { chatMarluxCheck: blocked });
  blocked.mockClear();
  await chat.SendChatMessage(ChatMsgWorld, written);
  expect(sent()).toEqual([["DceChat", { type: ChatMsgWorld, content }]]);
  expect(blocked.mock.calls).toEqual(checks);
  // Without a check on the platform the message goes out as well. The count of one relies on
  // sent() starting afresh after each reading.
  standIn("PlatformCommon", {});
  await chat.SendChatMessage(ChatMsgWorld, written);
  expect(sent()).toHaveLength(1);
});

test("what the publisher blocks only its writer sees", async () => {
  vi.spyOn(console, "log").mockReturnValue();
  standIn("PlatformCommon", { chatMarluxCheck: blocked });
  await chat.SendChatMessage(ChatMsgGuild, "坏话");
  expect(sent()).toEqual([]);
  // The copy is built from the player's own record and stored locally, hence uid 9 and level 10.
  expect(chat.GetChatMsgs(ChatMsgGuild)).toMatchObject([{ uid: "9", name: "我", level: 10, content: "坏话" }]);
});

test("who may not write yet", async () => {
  const Load = vi.fn();
  registerClass(
    "game.ui.user.UserChangeName",
    class {
      SetValues() {}
      Load = Load;
    },
  );
  // Without ifchangename the name comes first: the rename window loads before the daily limit is
  // looked at.
  receive(MsgHead.DseUserInfo, { info: { freechattimes: 1 } });
  await chat.SendChatMessage(ChatMsgWorld, "你好");
  expect(Load).toHaveBeenCalledOnce();

  const setContent = vi.fn();
  standIn("game.ui.alert.ConfirmUI", { Ins: { setButton() {}, setContent, Load() {} } });
  // freechattimes is left out and counts as 0, which brings up the notice. Both ends of a level
  // range are inclusive, so 9 still gets 5 and 10 gets 20.
  for (const [level, limit] of [[9, "每天5条"] as const, [10, "每天20条"] as const]) {
    receive(MsgHead.DseUserInfo, { info: { level, ifchangename: true } });
    await chat.SendChatMessage(ChatMsgWorld, "你好");
    expect(setContent.mock.lastCall?.[1]).toBe(limit);
  }
  expect(sent()).toEqual([]);
});

test("what isn't sent", async () => {
  // The first three are empty once stripped, "#" because it is no emote and loses its sign. The
  // last is one character over the limit of 60.
  for (const written of ["", "<>", "#", "长".repeat(61)]) await chat.SendChatMessage(ChatMsgWorld, written);
  expect(told()).toEqual([1000027, 1000027, 1000027, 1802].map((code) => [code]));
  expect(sent()).toEqual([]);
});
