import { afterAll, beforeAll, expect, test } from "vitest";
import type { DseDailyMissionOpt } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { DailyMissionOpt } from "#protocol/requests/tasks";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

test("what was done today is rewarded once", async () => {
  const client = await servers.connect();
  await client.logIn("oldworker");
  const ask = async (type: DailyMissionOpt, param = 0) => {
    const news = await client.ask("DceDailyMissionOpt", { type, param });
    return news.at(-1)?.message as DseDailyMissionOpt;
  };
  const before = await ask(DailyMissionOpt.State);
  const login = 1 + (before.missiondata?.missionlist.findIndex(({ times }) => times > 0) ?? -1);
  expect((await ask(DailyMissionOpt.OpenBox, 1)).res).toBe(Refusal.ConditionMissing);
  const claimed = await ask(DailyMissionOpt.Claim, login);
  expect([claimed.res, claimed.missiondata?.activeness]).toEqual([0, 10]);
  expect(claimed.droplist?.drops).not.toEqual([]);
  expect((await ask(DailyMissionOpt.Claim, login)).res).toBe(Refusal.ConditionMissing);
  expect((await ask(DailyMissionOpt.ClaimAll)).res).toBe(Refusal.ConditionMissing);
  client.close();
});
