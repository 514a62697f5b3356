import { afterAll, beforeAll, expect, test } from "vitest";
import type { DseDailyActivityOpt, DseNewplayerSevendayOpt, DseSevenDayGoals } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { Summon } from "#protocol/requests/summon";
import { DailyActivityOpt, NewplayerSevenday, SevenDayGoals } from "#protocol/requests/welfare";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

test("signing in, growing up and eating are rewarded once", async () => {
  const client = await servers.connect();
  await client.logIn("guest");
  const ask = async (type: DailyActivityOpt, param = 0) =>
    (await client.ask("DceDailyActivityOpt", { type, param })).at(-1)?.message as DseDailyActivityOpt;
  const first = await ask(DailyActivityOpt.SignIn);
  expect([first.res, first.droplist?.drops.length]).toEqual([0, 1]);
  expect((await ask(DailyActivityOpt.SignIn)).res).toBe(Refusal.AlreadyTaken);
  expect((await ask(DailyActivityOpt.ClaimLevel, 45)).res).toBe(0);
  expect((await ask(DailyActivityOpt.ClaimLevel, 45)).res).toBe(Refusal.AlreadyTaken);
  expect((await ask(DailyActivityOpt.ClaimLevel, 50)).res).toBe(Refusal.LevelTooLow);
  expect((await ask(DailyActivityOpt.ClaimRecharge, 0)).res).toBe(Refusal.ConditionMissing);
  client.close();
});

test("what is really done counts for the goals of the seven days, and its day's tasks only on that day", async () => {
  const client = await servers.connect();
  await client.logIn("walker");
  const ask = async (type: SevenDayGoals, day: number, param = 0) =>
    (await client.ask("DceSevenDayGoals", { type, day, param })).at(-1)?.message as DseSevenDayGoals;
  const goal = async (id: number) => (await ask(SevenDayGoals.State, 1)).goalsdata.find((one) => one.id === id);
  expect(await goal(1101)).toMatchObject({ count: 0, state: 0 });
  for (let i = 0; i < 3; i++) await client.ask("DceSummon", { id: 1, mode: Summon.One });
  expect(await goal(1101)).toMatchObject({ count: 3, state: 1 });
  const claimed = await ask(SevenDayGoals.ClaimTask, 1, 101);
  expect([claimed.res, claimed.activeness, claimed.missiondata[0].state]).toEqual([0, 2, 2]);
  expect((await ask(SevenDayGoals.ClaimTask, 2, 201)).res).toBe(Refusal.TooSoon);
  expect((await ask(SevenDayGoals.OpenBox, 1, 1)).res).toBe(Refusal.ConditionMissing);
  client.close();
});

test("each day on which a newcomer comes brings a gift", async () => {
  const client = await servers.connect();
  await client.logIn("newcomer");
  const ask = async (optype: NewplayerSevenday, param = 0) =>
    (await client.ask("DceNewplayerSevendayOpt", { optype, param })).at(-1)?.message as DseNewplayerSevendayOpt;
  expect((await ask(NewplayerSevenday.State)).tasklist.map(({ state }) => state)).toEqual([2, 1, 1, 1, 1, 1, 1]);
  const { res, reward, tasklist } = await ask(NewplayerSevenday.Claim, 1);
  expect([res, reward?.drops.length, tasklist[0].state]).toEqual([0, 2, 3]);
  expect((await ask(NewplayerSevenday.Claim, 2)).res).toBe(Refusal.TooSoon);
  client.close();
});
