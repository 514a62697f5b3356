/*
 * Runs the mail screens in a simulated game: answers are fed in through hears, requests are read
 * back through asked, and floating texts through told. Reading requests or texts also empties
 * them, so a call whose result is not used throws away what came before. Each test gets a fresh
 * game, and the expected requests are compared in the order they were sent.
 */
import { beforeEach, expect, test } from "vitest";
import { type DseMailOpt, type MailData, type MessageFields, MsgHead, messageType } from "#protocol";
import { MailBox, MailOpt } from "#protocol/requests/mail";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { answer, openPanel, told } from "../testing";
import type { RewardMail } from "./mail-items";
import { MailNewMailPanel } from "./mail-new-mail-panel";
import { MailOpenPanel } from "./mail-open-panel";
import { MailPanel } from "./mail-panel";
import { letterDate, mailRuns } from "./mail-text";
import type { MailRewardWindows } from "./mail-windows";

let game: TestGame;
/**
 * Advances the stage after the answer, so that the screens have settled when a test looks at them.
 */
const hears = (reply: MessageFields<DseMailOpt>) => {
  game.receive(MsgHead.DseMailOpt, reply);
  game.stage.step(50);
};
const asked = () => game.sent().map(([, fields]) => fields);

beforeEach(() => {
  game = createTestGame({
    guild_world_boss: { 4: { Name_l: "吞灯兽" } },
    err_code: { 1102: { ErrorWords_l: "查无此人" } },
  });
  // Level 30 just reaches the limit for taking everything at once, and is still too low for
  // writing to strangers. Tests below rely on both.
  game.receive(MsgHead.DseUserInfo, { info: { level: 30 } });
  // Drops any text floated while the game was set up.
  told();
});

test("parameters stand between the pieces of a text", () => {
  const param = (type: number, value: string) => ({ type, param: value });
  // Built from local time, as the date is formatted in local time, so the result holds in every
  // time zone.
  const time = String(new Date(2027, 0, 2, 9).getTime() / 1000);
  // Three cuts make four pieces, with one parameter between each two. The bold tag opens before
  // the date and closes after it, which works only if the pieces are joined before parsing, while
  // the "<i>" of the first parameter has to stay plain text.
  const mail: MessageFields<MailData> = {
    content: "|在<b>|</b>击败了|。",
    paramlist: [param(1, "<i>甲"), param(2, time), param(3, "4")],
  };
  const runs = mailRuns(messageType("MailData").create(mail), letterDate);
  expect(runs?.map(({ text }) => text).join("")).toBe("<i>甲在2027年1月2日9时击败了吞灯兽。");
});

test("a tab is read once it is left", () => {
  const panel = openPanel(game, MailPanel);
  game.stage.tap(panel.noticeLabel);
  panel.Release();
  // The new tab asks for its list before the old one is reported as read, and the release reports
  // the tab shown last.
  expect(asked()).toEqual([
    { type: MailOpt.List, mailtype: MailBox.Rewards },
    { type: MailOpt.List, mailtype: MailBox.Notices },
    { type: MailOpt.Read, mailtype: MailBox.Rewards },
    { type: MailOpt.Read, mailtype: MailBox.Notices },
  ]);
});

test("what waits comes first; many read mails bring a question until all is taken", async () => {
  const panel = openPanel(game, MailPanel);
  const page = panel.contentGroup.getChildAt(0) as MailRewardWindows;
  // Exactly as many claimed mails as bring up the question, all dated later than the two unclaimed
  // ones that follow.
  const read = Array.from({ length: 30 }, (_, i) => ({ id: String(i), isget: true, createtime: "9" }));
  const list = { type: MailOpt.List, mailtype: MailBox.Rewards, newcounts: [2, 0, 0, 0] };
  game.sent();
  // One waiting mail is enough to enable taking everything.
  hears({ ...list, maillist: [{ id: "new" }] });
  expect(page.allrecievedBtn.enabled).toBe(true);
  hears({ ...list, maillist: [...read, { id: "old", createtime: "1" }, { id: "new", createtime: "5" }] });
  // A refusal without mails must not empty the rows, which are checked next.
  hears({ ...list, res: 5 });
  expect(page.mailBattle.rows.slice(0, 2).map((row) => (row as RewardMail).data.id)).toEqual(["new", "old"]);
  expect([panel.countGrop_0.visible, panel.countGrop_1.visible]).toEqual([true, false]);
  // Agreeing to the question sends the Delete that is expected first below.
  await answer(game, true);
  game.stage.tap(page.allrecievedBtn);
  // The second tap must not add another Claim.
  game.stage.tap(page.allrecievedBtn);
  expect(asked()).toEqual([
    { type: MailOpt.Delete, mailtype: MailBox.Rewards },
    { type: MailOpt.Claim, id: "-1" },
  ]);
});

test("paper is as tall as its mails, and nobody stands behind it headless", () => {
  const panel = openPanel(game, MailPanel);
  const shown = (count: number) => {
    const maillist = Array.from({ length: count }, (_, i) => ({ id: String(i) }));
    hears({ type: MailOpt.List, mailtype: MailBox.Rewards, maillist });
    return { height: panel.sheet.height, host: panel.host.visible };
  };
  const [one, three, many] = [1, 3, 20].map(shown);
  // With 20 mails the sheet needs the room, and the host is hidden.
  expect([one.host, three.host, many.host]).toEqual([true, true, false]);
  expect(one.height).toBeLessThan(three.height);
  // However many mails there are, the sheet ends 136 above the bottom of the panel.
  expect(panel.sheet.y + many.height).toBe(panel.height - 136);
  // Going back to one mail must restore the first height and the host, so the size depends on the
  // present list and not on earlier ones.
  expect(shown(1)).toEqual(one);
});

test("what a mail brings is taken in it", () => {
  const panel = openPanel(game, MailOpenPanel, { data: messageType("MailData").create({ id: "7" }) });
  game.stage.tap(panel.sendBtn);
  expect(asked()).toEqual([{ type: MailOpt.Claim, id: "7" }]);
});

test("the letters begin with those received", () => {
  const panel = openPanel(game, MailPanel);
  game.sent();
  game.stage.tap(panel.mailLabel);
  // Looks for one request among several, since leaving the rewards tab sends its Read as well.
  expect(asked()).toContainEqual({ type: MailOpt.List, mailtype: MailBox.Received });
});

test("a refused letter keeps its words", () => {
  const panel = openPanel(game, MailNewMailPanel, { data: { name: "阿九" } });
  game.stage.tap(panel.sendBtn);
  // Without content the tap floats a hint, and nothing is sent: the next check finds a single
  // request.
  expect(told()).toEqual(["信里还没有写字"]);
  panel.contentinput.text = "今晚\n数灯";
  game.stage.tap(panel.sendBtn);
  expect(asked()).toEqual([{ type: MailOpt.Send, receiver: "阿九", content: "今晚数灯" }]);
  // A list is no answer to the letter: the form has to stay open, and another tap must send
  // nothing.
  hears({ type: MailOpt.List, mailtype: MailBox.Received });
  game.stage.tap(panel.sendBtn);
  expect(asked()).toEqual([]);
  // This refusal names no type and still has to be told; the next one names Send and depends on
  // the player's level.
  hears({ res: 1102 });
  hears({ type: MailOpt.Send, res: 1105 });
  expect([panel.contentinput.text, panel.stage !== null]).toEqual(["今晚\n数灯", true]);
  hears({ type: MailOpt.Send });
  expect(told()).toEqual(["查无此人", "等级达到40级后可以给陌生人写信", "鸦羽带着信飞走了"]);
  expect(panel.stage).toBeNull();
});

// A claim or deletion that succeeds says nothing of the remaining mails, so a new list is asked
// for, even when the answer names no mailtype. A bare refusal changes nothing and asks for
// nothing.
test.each([
  [{ type: MailOpt.Claim, id: "7", drops: { drops: [{ type: 2, amount: 5 }] } }, true],
  [{ type: MailOpt.Delete, mailtype: MailBox.Rewards }, true],
  [{ res: 5 }, false],
])("%o tells nothing of the mails that are left: they are asked for %s", (reply, isAsked) => {
  openPanel(game, MailPanel);
  game.sent();
  hears(reply);
  expect(asked()).toEqual(isAsked ? [{ type: MailOpt.List, mailtype: MailBox.Rewards }] : []);
});
