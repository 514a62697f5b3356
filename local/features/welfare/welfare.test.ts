/*
 * Plays the welfare features through running servers, as a client would. The servers start once
 * for all tests, and each test logs in under a name of its own, so that what one account takes
 * doesn't disturb another. Lines that begin with `gm` set the hour, the day or the privilege of
 * one player, which lets a test reach evenings and later days without waiting.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import type { DseDailyActivityOpt, DseNewplayerSevendayOpt, DseResourcesBack, DseSevenDayGoals } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { MailBox, MailOpt } from "#protocol/requests/mail";
import { Summon } from "#protocol/requests/summon";
import {
  DailyActivityOpt,
  NewplayerSevenday,
  PlatActivity,
  PlatActivityOpt,
  ResourcesBack,
  SevenDayGoals,
  TonightTask,
  WelfareRefusal,
} from "#protocol/requests/welfare";
import { rows } from "../../game/tables";
import { last } from "../../testing/client";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

test("signing in, growing up and eating are rewarded once", async () => {
  const client = await servers.connect();
  const { uid } = last(await client.logIn("oldguest"), "DseAuthState");
  // The answer is taken to be the last message that comes back, so whatever is pushed along with
  // it must come earlier.
  const ask = async (type: DailyActivityOpt, param = 0) =>
    (await client.ask("DceDailyActivityOpt", { type, param })).at(-1)?.message as DseDailyActivityOpt;
  expect((await ask(DailyActivityOpt.SignIn)).res).toBe(0);
  expect((await ask(DailyActivityOpt.SignIn)).res).toBe(Refusal.AlreadyTaken);
  expect((await ask(DailyActivityOpt.ClaimLevel, 45)).res).toBe(0);
  expect((await ask(DailyActivityOpt.ClaimLevel, 45)).res).toBe(Refusal.AlreadyTaken);
  // The account must have reached level 45 but not 50 for these three lines to hold.
  expect((await ask(DailyActivityOpt.ClaimLevel, 50)).res).toBe(Refusal.LevelTooLow);
  client.line(`gm,sethour,u${uid},13`);
  const eat = async () => (await ask(DailyActivityOpt.Eat)).res;
  // The elements are awaited from left to right, so the first meal is eaten before the second is
  // asked for.
  expect([await eat(), await eat()]).toEqual([0, WelfareRefusal.MealEaten]);
  client.line(`gm,sethour,u${uid},16`);
  // 16 o'clock lies outside the meals, and that is told before anything about the meal already
  // eaten at 13.
  expect(await eat()).toBe(Refusal.TooSoon);
  expect((await ask(DailyActivityOpt.ClaimRecharge, 0)).res).toBe(Refusal.ConditionMissing);
  expect((await ask(DailyActivityOpt.ClaimInvestment, 1)).res).toBe(WelfareRefusal.NotInvested);
  client.close();
});

test("some days of the calendar count twice for those with their privilege", async () => {
  const month = 5;
  // Months count from 0 in a Date, so 5 - 1 is May. Starting on the 9th keeps all five days within
  // the month whose rows are compared.
  vi.setSystemTime(new Date(2027, month - 1, 9, 12));
  const client = await servers.connect();
  const { uid } = last(await client.logIn("oldpatron"), "DseAuthState");
  client.line(`gm,setvip,u${uid},2`);
  const states: number[] = [];
  for (let day = 0; day < 5; day++) {
    const news = await client.ask("DceDailyActivityOpt", { type: DailyActivityOpt.SignIn });
    // the state may follow the answer
    news.push(...(await client.ask("DceDailyActivityOpt", { type: DailyActivityOpt.State })));
    states.push(last(news, "DseDailyActivityData").dailyactivitydata?.monthsignstate ?? 0);
    client.line(`gm,newday,u${uid}`);
  }
  const days = rows("month_sign_data").filter((day) => day.month === month);
  // The privilege is set to 2, so rows that ask for 1 or 2 count twice and all others once. The
  // rows are taken from the first one although it is the 9th: the calendar goes by how often
  // somebody has signed in, not by the date.
  expect(states).toEqual(days.slice(0, 5).map(({ vipLevel }) => (vipLevel === 1 || vipLevel === 2 ? 2 : 1)));
  client.close();
});

test("what the last days have missed comes back once, for gold or cash, one by one or all together", async () => {
  const client = await servers.connect();
  const { uid } = last(await client.logIn("oldidler"), "DseAuthState");
  const ask = async (type: ResourcesBack, day = 0, param = 0) =>
    (await client.ask("DceResourcesBack", { type, day, param })).at(-1)?.message as DseResourcesBack;
  const { data } = await ask(ResourcesBack.List);
  const [first, second] = data;
  expect(data.length).toBeGreaterThan(2);
  const one = await ask(ResourcesBack.OneForGold, first.day, first.type);
  expect(one.awardlist).toEqual(first.droplist);
  // Only the entry just bought back may be marked, and the order of the list must not change.
  expect(one.data.map(({ reward }) => reward)).toEqual(data.map((entry) => entry === first));
  // Gold and cash share one mark, so what was bought with one can't be bought with the other.
  expect((await ask(ResourcesBack.OneForCash, first.day, first.type)).res).toBe(Refusal.AlreadyTaken);
  // The first entry is gone already, so the award for all the rest has to begin with the second
  // one's drops.
  expect((await ask(ResourcesBack.AllForCash)).awardlist?.drops[0]).toEqual(second.droplist?.drops[0]);
  expect((await ask(ResourcesBack.AllForGold)).res).toBe(Refusal.AlreadyTaken);
  client.line(`gm,newday,u${uid}`);
  // The day that has just ended brings entries of its own that are still open.
  expect((await ask(ResourcesBack.List)).data.some(({ reward }) => !reward)).toBe(true);
  for (let day = 0; day < 3; day++) client.line(`gm,newday,u${uid}`);
  const later = await ask(ResourcesBack.List);
  // nothing is remembered for longer than two days
  expect(new Set(later.data.map(({ day }) => day)).size).toBe(2);
  client.close();
});

test("what a publisher rewards is thanked for once, and nothing else is", async () => {
  const client = await servers.connect();
  await client.logIn("oldsharer");
  const letters = async () => {
    const news = await client.ask("DceMailOpt", { type: MailOpt.List, mailtype: MailBox.Rewards });
    // Counts the thank-you letters by their title, as the box may hold others.
    return last(news, "DseMailOpt").maillist.filter(({ title }) => title === "谢礼").length;
  };
  const claim = async (type: number) =>
    last(await client.ask("DcePlatActivity", { type, param: PlatActivityOpt.Claim }), "DsePlatActivity").res;
  // A second claim is answered with 0 as well. That it brings nothing shows only in the single
  // letter counted below.
  expect([await claim(PlatActivity.Share), await claim(PlatActivity.Share)]).toEqual([0, 0]);
  expect([await claim(99), await letters()]).toEqual([Refusal.Invalid, 1]);
  client.close();
});

test("evening tasks count what is done in the evening, and are paid once", async () => {
  const client = await servers.connect();
  const { uid } = last(await client.logIn("oldowl"), "DseAuthState");
  const ask = async (type: TonightTask, taskid = 0) =>
    last(await client.ask("DceTonightTaskOpt", { type, taskid }), "DseTonightTaskOpt");
  // Summons once and then asks for the state of task 4, so each call adds a deed before it looks.
  const summon = async () => {
    await client.ask("DceSummon", { id: 1, mode: Summon.One });
    return (await ask(TonightTask.State)).tasklist.find(({ id }) => id === 4)?.state;
  };
  client.line(`gm,sethour,u${uid},15`);
  // At 15 o'clock the evening hasn't begun, so this summon must not count. The same deed at 20
  // o'clock fulfils the task.
  expect(await summon()).toBe(0);
  client.line(`gm,sethour,u${uid},20`);
  expect(await summon()).toBe(1);
  expect((await ask(TonightTask.Claim, 4)).droplist?.drops).toHaveLength(2);
  expect((await ask(TonightTask.Claim, 4)).res).toBe(Refusal.AlreadyTaken);
  client.close();
});

test("what is really done counts for the goals of the seven days, and its day's tasks only on that day", async () => {
  const client = await servers.connect();
  await client.logIn("oldwalker");
  const ask = async (type: SevenDayGoals, day: number, param = 0) =>
    (await client.ask("DceSevenDayGoals", { type, day, param })).at(-1)?.message as DseSevenDayGoals;
  // Asks anew each time, since the count moves with every summon.
  const goal = async (id: number) => (await ask(SevenDayGoals.State, 1)).goalsdata.find((one) => one.id === id);
  expect(await goal(1101)).toMatchObject({ count: 0, state: 0 });
  // others of that day wait to be claimed, and lead
  expect((await ask(SevenDayGoals.State, 1)).goalsdata[0].state).toBe(1);
  // Three single summons take the goal from 0 to its full count of 3.
  for (let i = 0; i < 3; i++) await client.ask("DceSummon", { id: 1, mode: Summon.One });
  expect(await goal(1101)).toMatchObject({ count: 3, state: 1 });
  const claimed = await ask(SevenDayGoals.ClaimTask, 1, 101);
  // The claim brings 2 points of activeness, and the claimed task moves to the end of the list
  // with state 2.
  expect([claimed.res, claimed.activeness, claimed.missiondata.at(-1)?.state]).toEqual([0, 2, 2]);
  // Tasks of the second day are closed on the first, whatever has been done.
  expect((await ask(SevenDayGoals.ClaimTask, 2, 201)).res).toBe(Refusal.TooSoon);
  // The 2 points from the one claimed task aren't enough for the first box.
  expect((await ask(SevenDayGoals.OpenBox, 1, 1)).res).toBe(Refusal.ConditionMissing);
  client.close();
});

test("the seven days come four times, with other things to do and to have", async () => {
  const client = await servers.connect();
  const { uid } = last(await client.logIn("oldregular"), "DseAuthState");
  const ask = async (type: SevenDayGoals, day: number, param = 0) =>
    last(await client.ask("DceSevenDayGoals", { type, day, param }), "DseSevenDayGoals");
  const seen = new Set<number>();
  for (const cycle of [1, 2, 3, 4]) {
    const { missiondata, goalsdata, activeness, awardgroup } = await ask(SevenDayGoals.State, 1);
    const { shopdata } = await ask(SevenDayGoals.Offers, 1);
    // Each cycle must begin afresh: three tasks, four goals, three offers, no activeness and no
    // boxes opened, whatever the cycle before has left.
    expect([missiondata.length, goalsdata.length, shopdata.length, activeness, awardgroup]).toEqual([3, 4, 3, 0, []]);
    const [{ id: task }] = missiondata;
    expect(seen.has(task)).toBe(false);
    // Tasks of earlier cycles must be unknown now rather than merely taken.
    for (const old of seen) expect((await ask(SevenDayGoals.ClaimTask, 1, old)).res).toBe(Refusal.Invalid);
    seen.add(task);
    expect((await ask(SevenDayGoals.ClaimTask, 1, task)).activeness).toBe(2);
    // Box ids go on from cycle to cycle: 5, 10, 15 and 20 are asked for in turn.
    expect((await ask(SevenDayGoals.OpenBox, 1, 5 * cycle)).res).toBe(Refusal.ConditionMissing);
    // Seven new days lead to the first day of the next cycle. After the fourth cycle, 28 days on,
    // nothing follows and the event is over.
    for (let day = 0; day < 7; day++) client.line(`gm,newday,u${uid}`);
  }
  expect((await ask(SevenDayGoals.State, 1)).res).toBe(Refusal.ActivityOver);
  client.close();
});

test("each day on which a newcomer comes brings a gift", async () => {
  const client = await servers.connect();
  await client.logIn("newcomer");
  const ask = async (optype: NewplayerSevenday, param = 0) =>
    (await client.ask("DceNewplayerSevendayOpt", { optype, param })).at(-1)?.message as DseNewplayerSevendayOpt;
  // Here 2 means that the gift can be claimed, 1 that its day hasn't come and 3 that it was taken,
  // unlike the evening tasks, where 1 can be claimed.
  expect((await ask(NewplayerSevenday.State)).tasklist.map(({ state }) => state)).toEqual([2, 1, 1, 1, 1, 1, 1]);
  const { res, reward, tasklist } = await ask(NewplayerSevenday.Claim, 1);
  expect([res, reward?.drops.length, tasklist[0].state]).toEqual([0, 2, 3]);
  expect((await ask(NewplayerSevenday.Claim, 2)).res).toBe(Refusal.TooSoon);
  client.close();
});
