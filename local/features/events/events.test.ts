/*
 * Plays the spending event against a real test server: it checks that the event is on, spends
 * stamina, and claims a gift.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { DseConsumptionGift, DseFuncSwitch } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { EventOpt } from "#protocol/requests/events";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

test("an event counts what is done while it runs, and gives each gift once", async () => {
  const client = await servers.connect();
  const login = await client.logIn("oldspender");
  const calendar = login.find(({ name }) => name === "DseFuncSwitch")?.message as DseFuncSwitch;
  const { starttime, endtime } = calendar.funcswitch.find(({ id }) => id === 330001) ?? {};
  const now = Date.now() / 1000;
  // The times arrive as strings of seconds, hence the conversion and the division above.
  expect([Number(starttime) <= now, now < Number(endtime)]).toEqual([true, true]);

  const ask = async (optype: EventOpt, param = 0) =>
    (await client.ask("DceConsumptionGift", { optype, param })).at(-1)?.message as DseConsumptionGift;
  // Nothing has been spent yet, so the first tier is refused; the same claim succeeds below.
  expect((await ask(EventOpt.Claim, 1)).res).toBe(Refusal.ConditionMissing);
  // stamina costs 50, 50 and 100
  for (let i = 0; i < 3; i++) await client.ask("DceSupplyData", { type: 1 });
  const { res, score, state, reward } = await ask(EventOpt.Claim, 1);
  // 50 + 50 + 100 make the score of 200. The states are sent one higher than the tasks hold them,
  // and the 3 is the tier just claimed.
  expect([res, score, state.slice(0, 2)]).toEqual([0, 200, [3, 1]]);
  expect(reward?.drops).not.toEqual([]);
  expect((await ask(EventOpt.Claim, 1)).res).toBe(Refusal.AlreadyTaken);
  // No tier has this number, which is a different refusal from one not reached.
  expect((await ask(EventOpt.Claim, 99)).res).toBe(Refusal.Invalid);
  client.close();
});
