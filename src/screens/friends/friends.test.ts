/*
 * Checks the friend screens from the outside: a test opens a tab in a simulated game, feeds it
 * server answers, taps buttons and compares what was sent, what was floated and what the rows
 * show. Two tests call the offline helpers directly, without a screen. The game is new for every
 * test. Reading the sent requests or the floated texts also empties them, so a bare call clears
 * what came before the step under test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Dates } from "#framework";
import { type DseFriendOpt, type FriendData, type MessageFields, MsgHead, messageType } from "#protocol";
import { FriendOpt } from "#protocol/requests/friends";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import type { FriendItem } from "./friend-item";
import type { FriendAddPanel, FriendDianPanel, FriendMainUI, FriendShenQingPanel } from "./friend-pages";
import { FriendPanel } from "./friend-panel";
import { byPresence, offlineText } from "./offline";

let game: TestGame;
/**
 * The step of 50 lets the stage catch up with the answer before anything is read.
 */
const hears = (answer: MessageFields<DseFriendOpt>) => {
  game.receive(MsgHead.DseFriendOpt, answer);
  game.stage.step(50);
};
/**
 * Tabs count from 1 here, while the panel's page list counts from 0: open(2) gives the add page.
 */
const open = <P>(tab: number) => openPanel(game, FriendPanel, { panelType: [tab] }).contentGroup.getChildAt(0) as P;
const friend = (fields: MessageFields<FriendData>) => messageType("FriendData").create(fields);

beforeEach(() => {
  // One error text is enough, as the refusals below all use this code.
  game = createTestGame({ err_code: { 2513: { ErrorWords_l: "明天再收" } } });
  told();
});

// The largest whole unit wins and the rest is dropped: 5 hours and 20 minutes read as 5 hours, 76
// hours as 3 days. Under a minute no number is given.
test.each([
  [30, "离开"],
  [59 * 60, "离开59分"],
  [5 * 3600 + 1200, "离开5时"],
  [36000, "离开10"],
  [15 * 3600, "离开15时"],
  [76 * 3600, "离开3天"],
  [8 * 86400, "离开一周多"],
])("gone for %i seconds: %s", (seconds, words) => {
  // The time of leaving is a string in the message; the second argument stands in for the present.
  expect(offlineText(friend({ lasttime: "1000" }), 1000 + seconds)).toBe(words);
});

test("who is here comes first", () => {
  // Two players with time 0 are online and keep their order (1, 3); the others follow with the
  // latest first, 9 before 5.
  const people = ["5", "0", "9", "0"].map((lasttime, i) => friend({ lasttime, uid: String(i) }));
  expect(byPresence(people).map(({ uid }) => uid)).toEqual(["1", "3", "2", "0"]);
});

test("gives a friend a point once, and all others at once", () => {
  const page = open<FriendMainUI>(1);
  expect(game.sent()).toEqual([["DceFriendOpt", { type: FriendOpt.List }]]);
  hears({ type: FriendOpt.List, friend_list: [{ uid: "1" }, { uid: "2", issend: true }] });
  expect([page.friendsCount.text, page.getBtn.enabled]).toEqual(["2/50", true]);
  const [row] = page.friends_listGroup.rows as FriendItem[];
  game.stage.tap(row.giveBtn);
  // The second tap comes before any answer and must not send a second gift.
  game.stage.tap(row.giveBtn);
  expect(game.sent()).toEqual([["DceFriendOpt", { type: FriendOpt.Give, uid: "1" }]]);
  // The answer to a gift carries the list as well, so the page is redrawn without asking again.
  hears({ type: FriendOpt.Give, friend_list: [{ uid: "1", issend: true }] });
  expect([told(), page.getBtn.enabled]).toEqual([["情谊送到了"], false]);
});

test("an application stays marked until the tab is left", () => {
  const page = open<FriendAddPanel>(2);
  hears({ type: FriendOpt.Recommend, friend_list: [{ uid: "1" }, { uid: "2" }] });
  // Drops the request that the page sent on opening.
  game.sent();
  const rows = () => page.friends_addGroup.rows as FriendItem[];
  game.stage.tap(rows()[1].applyBtn);
  expect(game.sent()).toEqual([["DceFriendOpt", { type: FriendOpt.Apply, uid: "2" }]]);
  hears({ type: FriendOpt.Apply });
  // An answer of another type must not replace the two players; the mark on the second stays.
  hears({ type: FriendOpt.List, friend_list: [{ uid: "9" }] });
  expect(rows().map(({ data }) => data.state)).toEqual(["apply", "applied"]);
  page.searchTxt.text = "阿九";
  game.stage.tap(page.searchBtn);
  expect(game.sent()).toEqual([["DceFriendOpt", { type: FriendOpt.Search, uid: "阿九" }]]);
});

test("who was asked on the card is marked, and every tab tells that the invitation has gone out", () => {
  const page = open<FriendAddPanel>(2);
  hears({ type: FriendOpt.Recommend, friend_list: [{ uid: "7" }, { uid: "8" }] });
  const rows = () => page.friends_addGroup.rows as FriendItem[];
  // Looking at the card is enough to remember the player; the answer that follows stands for an
  // application made there.
  game.stage.tap(rows()[1].userhead);
  told();
  hears({ type: FriendOpt.Apply });
  expect([rows().map(({ data }) => data.state), told()]).toEqual([["apply", "applied"], ["邀请已送出"]]);
  // The third tab has no words for this answer, so the text must come from the panel itself.
  game.stage.tap(Game.Module.GetModule("game.ui.friend.FriendPanel").friendsLabel_2);
  hears({ type: FriendOpt.Apply });
  expect(told()).toEqual(["邀请已送出"]);
});

test("who has taken enough keeps the rest for tomorrow", () => {
  const page = open<FriendDianPanel>(4);
  hears({ type: FriendOpt.Gifts, point_list: [{ uid: "1", pointid: "p1" }], point_get: 20 });
  game.sent();
  const [row] = page.friends_getGroup.rows as FriendItem[];
  game.stage.tap(row.getbackBtn);
  expect(game.sent()).toEqual([["DceFriendOpt", { type: FriendOpt.Take, receiveid: "p1", uid: "1" }]]);
  // The refusal brings no list: the row and the count of 20 have to outlast it.
  hears({ type: FriendOpt.Take, res: 2513 });
  expect([told(), page.friends_getGroup.items.length, page.friendspoints.text]).toEqual([["明天再收"], 1, "20/20"]);
});

// Just a refusal that carries a list redraws the page, leaving 1 row; an empty one keeps all 3,
// with or without a type. The reason is told in each case.
test.each([
  ["tells the new list", { type: FriendOpt.Answer, request_list: [{ uid: "2" }] }, 1],
  ["tells none", { type: FriendOpt.Answer }, 3],
  ["says nothing but why", {}, 3],
])("a refusal that %s", (_case, refusal, left) => {
  const page = open<FriendShenQingPanel>(3);
  hears({ type: FriendOpt.Applications, request_list: [{ uid: "1" }, { uid: "2" }, { uid: "3" }] });
  hears({ res: 2513, ...refusal });
  expect([told(), page.list.items.length]).toEqual([["明天再收"], left]);
});

test("who has no number of his own is away for a day", () => {
  const page = open<FriendAddPanel>(2);
  vi.spyOn(Dates, "GetServerTime").mockReturnValue(1000);
  // Both left 300 seconds ago, which makes 5 minutes for player 7; id 1 is the shared one and gets
  // the fixed text.
  hears({ type: FriendOpt.Recommend, friend_list: ["1", "7"].map((uid) => ({ uid, lasttime: "700" })) });
  const rows = page.friends_addGroup.rows as FriendItem[];
  expect(rows.map(({ offlineTime }) => offlineTime.text)).toEqual(["离开一天", "离开5分"]);
});

test("a tab draws only the list that belongs to it", () => {
  const page = open<FriendMainUI>(1);
  hears({ type: FriendOpt.List, friend_list: [{ uid: "1" }] });
  const others = [FriendOpt.Recommend, FriendOpt.Search, FriendOpt.Applications, FriendOpt.Gifts, FriendOpt.Apply];
  // Each of these brings two players, so a page that took one by mistake would count 2 instead of
  // 1.
  for (const type of others) hears({ type, friend_list: [{ uid: "8" }, { uid: "9" }] });
  expect(page.friendsCount.text).toBe("1/50");
});
