/*
 * Runs daily tasks through real requests from a client to a test server. One server set serves
 * both tests, and each logs in under its own name, so their progress stays apart. The first test
 * follows a reward from claim to refusal, the second checks that using an item counts as a deed.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { DseDailyMissionOpt } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { DailyMissionOpt } from "#protocol/requests/tasks";
import { last } from "../../testing/client";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

test("what was done today is rewarded once", async () => {
  const client = await servers.connect();
  await client.logIn("oldworker");
  const ask = async (type: DailyMissionOpt, param = 0) => {
    const news = await client.ask("DceDailyMissionOpt", { type, param });
    // A request may bring several messages; the last one is taken as the answer.
    return news.at(-1)?.message as DseDailyMissionOpt;
  };
  const before = await ask(DailyMissionOpt.State);
  // Finds the first task with progress after logging in. Ids are taken to follow the list from 1,
  // so index 0 becomes id 1.
  const login = 1 + (before.missiondata?.missionlist.findIndex(({ times }) => times > 0) ?? -1);
  // Nothing is claimed yet, so there are no points and the first box must stay shut.
  expect((await ask(DailyMissionOpt.OpenBox, 1)).res).toBe(Refusal.ConditionMissing);
  const claimed = await ask(DailyMissionOpt.Claim, login);
  // Points come from claiming, not from doing: this one task brings 10.
  expect([claimed.res, claimed.missiondata?.activeness]).toEqual([0, 10]);
  expect(claimed.droplist?.drops).not.toEqual([]);
  expect((await ask(DailyMissionOpt.Claim, login)).res).toBe(Refusal.ConditionMissing);
  // The login task is used up and 10 points fill no box, so claiming everything finds nothing and
  // is refused too.
  expect((await ask(DailyMissionOpt.ClaimAll)).res).toBe(Refusal.ConditionMissing);
  client.close();
});

test("who reads with a spirit has raised it, as one who breaks a limit", async () => {
  const client = await servers.connect();
  await client.logIn("oldreader");
  const raised = async () => {
    const { missiondata } = last(await client.ask("DceDailyMissionOpt", { type: 1 }), "DseDailyMissionOpt");
    // Picks the watched task by its place in the list, the seventh, so the order of the table
    // matters here.
    return missiondata?.missionlist[6].times;
  };
  expect(await raised()).toBe(0);
  // Uses two items on one spirit in a single request, after which the task shows 1.
  await client.ask("DceUseItem", { tid: 1003, amount: 2, msgType: 1, param: 30200 });
  expect(await raised()).toBe(1);
  client.close();
});
