/*
 * Tests the donation, gift, help and board panels of a guild in a test game. Server messages are
 * fed in with receive, taps go through the stage, and the tests read back what was sent and what
 * the player was told. Reading either also empties it, so a bare call clears away earlier traffic
 * before the step that counts. Each test starts with a fresh game in which the player already
 * belongs to a guild.
 */
import { beforeEach, expect, test } from "vitest";
import type { Label } from "#engine";
import { type BaseControl, Dates } from "#framework";
import { type GuildHelp, type MessageFields, MsgHead } from "#protocol";
import { GuildBoard, GuildGift } from "#protocol/requests/guild";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { answer, openPanel, told } from "../testing";
import type { GuildDonationMagatamaPart } from "./donation/guild-donation-magatama-part";
import { GuildDonationMain } from "./donation/guild-donation-main";
import type { GuildDonationMaterialPart } from "./donation/guild-donation-material-part";
import { GuildForeignMain } from "./guild-foreign-main";
import { type GuildGiftItem, GuildGiftMain } from "./guild-gift-main";
import { GuildHelpMain } from "./guild-help-main";

const ME = "9";
let game: TestGame;

beforeEach(() => {
  // Shared by the donation rows that spread it; material 1 has 5 and 8 instead, so a told text
  // shows which table it was taken from.
  const price = { contribution: 10, currency: 20, Item: 0 };
  game = createTestGame({
    guild_permissions: { 1: { permissions: [] } },
    guild_level: { 1: { exp: 0, number: 22 } },
    guild_donation_magatama: {
      1: { id: 1, ...price, number: 5, Count: 100, type: 4 },
      2: { id: 2, ...price, number: 3, Count: 50, type: 2 },
      3: { id: 3, ...price, number: 1, Count: 200, type: 2 },
    },
    guild_donation_material: {
      1: { id: 1, contribution: 5, currency: 8, type: 1, Item: 1331, Count: 10 },
      6: { id: 6, ...price, type: 1, Item: 1025, Count: 1 },
    },
    guild_gift: { 1: { name_l: "小礼", key: 1 }, 4: { name_l: "宝箱", key: 0 } },
    guild_help: { 1: { ceiling: 10 } },
    err_code: { 7: { ErrorWords_l: "不行" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { uid: ME, level: 45, name: "灯9" }, currency: { gold: "500", cash: 60 } });
  // The only member has the player's uid, which makes the player one of guild 8001.
  const memberlist = [{ uid: ME, grade: 1, name: "灯9", lasttime: "0" }];
  game.receive(MsgHead.DseGuildData, { id: "8001", level: 1, badge: "1|11", name: "数灯会", memberlist });
  told();
  // Drops what the setup itself has sent, so that a test sees only its own requests.
  game.sent();
});

// Follows one donation from the unknown state through a single request to a used up limit.
test("money is given once a tap, and only as much as there is", async () => {
  const panel = openPanel(game, GuildDonationMain);
  const page = panel.partGroup.getChildAt(0) as GuildDonationMagatamaPart;
  // Only donation 1 has been given; with its limit of 5, state(0) reads "5/5" and state(5) reads
  // "0/5".
  const state = (times: number) => [1, 2, 3].map((id) => ({ id, times: id === 1 ? times : 0 }));
  // a price is seen from the beginning; who has given, and what may be given, is not known yet
  expect([page.useNumTxt_3.text, page.emptyTxt.visible, page.btnBgImg_1.alpha < 1]).toEqual(["200", false, true]);
  game.receive(MsgHead.DseGuildDonate, { type: 1, moneydonatelist: state(0) });
  expect([page.curNumTxt_1.text, panel.redpoint_magatama.visible, page.btnBgImg_1.alpha]).toEqual(["5/5", true, 1]);
  game.sent();
  // 200 are more than the player has
  for (const button of [page.btnBgImg_1, page.btnBgImg_1, page.btnBgImg_3]) game.stage.tap(button);
  await game.stage.wait();
  // Three taps make one request: the second falls while the first is unanswered, and the third is
  // for a donation the player can't pay.
  expect(game.sent()).toEqual([["DceGuildDonate", { type: 2, donatetype: 1, id: 1 }]]);
  const all = { guildmoneytimes: 7, guildmoneytotal: 18, moneyrecords: [{ name: "阿九", tblid: 3 }] };
  game.receive(MsgHead.DseGuildDonate, { type: 2, donatetype: 1, id: 1, moneydonatelist: state(5), ...all });
  // What is left is shown, not what was given: 18 - 7 = 11. The single record makes one row.
  expect([page.totalNumTxt.text, page.itemGroup.children.length]).toEqual(["11/18", 1]);
  expect([page.curNumTxt_1.text, page.btnBgImg_1.alpha < 1, panel.redpoint_magatama.visible]).toEqual([
    "0/5",
    true,
    false,
  ]);
});

// The answer arrives when the page that asked has given way to the other tab, so the text can't
// depend on the page being shown.
test("what was given is told right though the other tab is open by then", () => {
  const panel = openPanel(game, GuildDonationMain);
  game.receive(MsgHead.DseGuildDonate, { type: 1 });
  game.stage.tap((panel.partGroup.getChildAt(0) as GuildDonationMagatamaPart).btnBgImg_1);
  game.stage.tap(panel.tab_1);
  game.receive(MsgHead.DseGuildDonate, { type: 2, donatetype: 1, id: 1 });
  // 10 and 20 belong to row 1 of the money table. Row 1 of the materials, whose tab is open, would
  // have given 5 and 8.
  expect(told()).toEqual(["获得公会声望+10,公会贡献+20"]);
});

test("materials that spirits need are only given after a question", async () => {
  const panel = openPanel(game, GuildDonationMain, { panelType: [1] });
  const page = panel.partGroup.getChildAt(0) as GuildDonationMaterialPart;
  // Buttons follow the order of this list, not the ids: button 0 is material 6 and button 1 is
  // material 1.
  game.receive(MsgHead.DseGuildDonate, { type: 1, materialmax: 10, materialdonatelist: [{ id: 6 }, { id: 1 }] });
  game.sent();
  game.stage.tap(page.btnBgImg_0);
  // Declining the question must leave nothing sent.
  await answer(game, false);
  expect(game.sent()).toEqual([]);
  // Material 1 needs no question, so its request leaves with the tap.
  game.stage.tap(page.btnBgImg_1);
  expect(game.sent()).toEqual([["DceGuildDonate", { type: 2, donatetype: 2, id: 1 }]]);
  const state = { materialmax: 10, materialtimes: 1, guildmaterialtimes: 4, guildmaterialtotal: 30 };
  game.receive(MsgHead.DseGuildDonate, { type: 2, id: 1, materialdonatelist: [{ id: 6 }, { id: 1 }], ...state });
  // Counts run down again: 10 - 1 = 9 and 30 - 4 = 26. The answer names no donatetype, yet the
  // text takes 5 and 8 from the materials.
  expect([page.todayCountTxt.text, page.totalCountTxt.text, told()]).toEqual([
    "9/10",
    "26/30",
    ["获得公会声望+5,公会贡献+8"],
  ]);
  // the bag's news may follow
  game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 1, index: 1331, amount: 7 }] } });
  // The count in the bag comes with a message of its own after the donation's answer, and the page
  // has to take it up while open. Only the end of the text is compared.
  expect(page.ownCountsTxt_1.text).toMatch(/7$/);
});

// Covers the three looks of a box, then how a waiting request blocks further taps until its own
// answer comes.
test("a box is open, waits, or has been forgotten, and a refusal leaves the list", () => {
  const panel = openPanel(game, GuildGiftMain);
  // The rest is counted in seconds from the server's present time, so -9 makes a box that ran out
  // nine seconds ago.
  const box = (id: string, status: number, rest: number) => {
    const reward = { drops: [{ type: 4, index: 0, amount: 5 }] };
    return { id, status, tblid: 1, expiretime: String(Dates.GetServerTime() + rest), reward, fromname: "灯9" };
  };
  const giftlist = [box("1", 0, 900), box("2", 1, 900), box("3", 0, -9)];
  game.receive(MsgHead.DseGuildGift, { type: GuildGift.List, guildgift: { giftlist, nextgiftid: 4 } });
  // Rows are looked at only after the stage has moved on and built them.
  game.stage.step(50);
  const rows = panel.itemList.rows as GuildGiftItem[];
  // Four digits for open button, delete button, received mark and overdue mark: "1000" is closed
  // with time left, "0110" opened, "0101" closed and out of time.
  const look = ({ drawBtn, delBtn, receiveImg, overdueImg }: GuildGiftItem) =>
    [drawBtn, delBtn, receiveImg, overdueImg].map(({ visible }) => Number(visible)).join("");
  expect(rows.map(look)).toEqual(["1000", "0110", "0101"]);
  game.sent();
  game.stage.tap(rows[0].drawBtn);
  game.stage.tap(rows[0].drawBtn);
  // The second tap adds nothing while the first request waits.
  expect(game.sent()).toEqual([["DceGuildGift", { type: GuildGift.Open, id: "1" }]]);
  // somebody shares another one meanwhile
  game.receive(MsgHead.DseGuildGift, { type: GuildGift.List });
  // A list that nobody here asked for doesn't count as the answer, so the button still sends
  // nothing.
  game.stage.tap(rows[0].drawBtn);
  expect(game.sent()).toEqual([]);
  // The refusal names no type. It ends the wait, is told once and leaves the three boxes in place.
  game.receive(MsgHead.DseGuildGift, { res: 7 });
  expect([told(), panel.itemList.items.length]).toEqual([["不行"], 3]);
  // That a new request goes out shows that the wait is over.
  game.stage.tap(panel.confirmBtn);
  expect(game.sent()).toEqual([["DceGuildGift", { type: GuildGift.Tidy }]]);
});

test("a box that is forgotten while one looks keeps its picture, as nobody has told what is in it", () => {
  const panel = openPanel(game, GuildGiftMain);
  // Has one second left and carries no reward, so the row has no content to show when time is up.
  const box = { id: "1", tblid: 1, expiretime: String(Dates.GetServerTime() + 1) };
  game.receive(MsgHead.DseGuildGift, { type: GuildGift.List, guildgift: { giftlist: [box] } });
  game.stage.step(50);
  const [row] = panel.itemList.rows as GuildGiftItem[];
  const { data } = row.itemComp;
  // Three seconds outlast the one that is left and let the row's check run again.
  game.stage.step(3000);
  expect([row.overdueImg.visible, row.itemComp.data]).toEqual([true, data]);
});

test("whoever still needs help is listed, the player first", () => {
  const panel = openPanel(game, GuildHelpMain);
  // The helpid equals the uid, so the ids expected below read as people.
  const request = (uid: string, fields: MessageFields<GuildHelp> = {}) => ({ helpid: uid, requestuid: uid, ...fields });
  // One request for each rule: "1" is open, "2" is marked as helped, "3" has its ten helpers, and
  // the player's own has ten as well but must stay.
  const helplist = [
    request("1"),
    request("2", { ishelped: true }),
    request("3", { helptimes: 10 }),
    request(ME, { helptimes: 10 }),
  ];
  game.receive(MsgHead.DseGuildHelp, { type: 1, helpdata: { helplist, todaygetfriend: 3 } });
  game.stage.step(50);
  // The player's request came last and is listed first.
  expect((panel.itemGroup.rows as { data: GuildHelp }[]).map(({ data }) => data.helpid)).toEqual([ME, "1"]);
  game.sent();
  game.stage.tap(panel.quickBtn);
  game.receive(MsgHead.DseGuildHelp, { res: 7 });
  // Though the refusal has no type, it is told once, and the list (type 1) is asked for again
  // after the failed help for all (type 4).
  expect([told(), game.sent()]).toEqual([
    ["不行"],
    [
      ["DceGuildHelp", { type: 4 }],
      ["DceGuildHelp", { type: 1 }],
    ],
  ]);
});

test("a refused line comes back to be written better", () => {
  const panel = openPanel(game, GuildForeignMain);
  // Opened without an id, the board falls back to the player's own guild.
  expect(game.sent()).toEqual([["DceGuildLeaveMessage", { type: GuildBoard.Read, id: "8001" }]]);
  game.receive(MsgHead.DseGuildLeaveMessage, {
    type: GuildBoard.Read,
    leavelist: [{ content: "<b>早", leavetime: "1" }],
  });
  game.stage.step(50);
  // Markup in a note has to appear as the letters that were typed.
  expect((panel.itemGroup.rows[0] as unknown as { contentTxt: Label }).contentTxt.text).toBe("<b>早");
  panel.inputTxt.text = "晚安";
  game.stage.tap(panel.sendBtn);
  game.stage.tap(panel.sendBtn);
  // The first tap empties the field, so the second has nothing to send.
  expect([panel.inputTxt.text, game.sent().length]).toEqual(["", 1]);
  game.receive(MsgHead.DseGuildLeaveMessage, { res: 7, type: GuildBoard.Write });
  // The words are back in the field, the refusal is told once, and the note read before is still
  // listed.
  expect([panel.inputTxt.text, told(), panel.itemGroup.items.length]).toEqual(["晚安", ["不行"], 1]);
});

// Every panel here gets a refusal without a type as its first answer, so it must be matched to the
// request that waits.
test.each([
  [GuildGiftMain, MsgHead.DseGuildGift],
  [GuildHelpMain, MsgHead.DseGuildHelp],
  [GuildForeignMain, MsgHead.DseGuildLeaveMessage],
  [GuildDonationMain, MsgHead.DseGuildDonate],
])("what can't be shown closes, though the refusal doesn't say what it refuses", (type, head) => {
  const panel = openPanel<BaseControl>(game, type);
  // For donations it is the page inside that has to leave the stage; the other panels are checked
  // themselves.
  const page = panel instanceof GuildDonationMain ? panel.partGroup.getChildAt(0) : panel;
  game.receive(head, { res: 7 });
  expect([!!page.stage, told()]).toEqual([false, ["不行"]]);
});
