/*
 * Plays the summoning events and the holiday against a real test server. `guest` logs a player in
 * and starts the wanted events with commands, and each test then goes through refusals and
 * successes in an order where later steps rely on earlier ones.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { Refusal } from "#protocol/requests/common";
import { EventOpt } from "#protocol/requests/events";
import { Holiday, HolidayPart } from "#protocol/requests/festivals";
import { Summon } from "#protocol/requests/summon";
import { last } from "../../testing/client";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

/** A player for whom these events begin now. */
async function guest(name: string, ...events: number[]) {
  // Commands need the player's uid, which is known only from the answer to the login.
  const client = await servers.connect();
  const uid = last(await client.logIn(name), "DseUserInfo").info?.uid;
  const order = (command: string, ...values: number[]) => client.line(`gm,${command},u${uid},${values.join()}`);
  // Seven days, so that the events stay on for the whole test.
  for (const event of events) order("setevent", event, 7);
  return { client, order };
}

test("summons count for the weekend and for the day of the visit, each gift once", async () => {
  const { client, order } = await guest("oldsummoner", 430001, 100090001);
  const weekend = async (type: EventOpt, param = 0) =>
    last(await client.ask("DceWeekEndSummon", { type, param }), "DseWeekEndSummon");
  const visit = async (optype: EventOpt) =>
    last(await client.ask("DceLimitSummonOpt", { optype }), "DseLimitSummonOpt");
  // Nothing has been summoned yet, so both events refuse.
  expect([(await weekend(EventOpt.Claim, 1)).res, (await visit(EventOpt.Claim)).res]).toEqual([
    Refusal.ConditionMissing,
    Refusal.ConditionMissing,
  ]);
  // Provides what the ten summons below cost.
  order("adddrop", 1, 1015, 10);
  await client.ask("DceSummon", { id: 3, mode: Summon.Ten });
  // One request for ten counts as 10 summons, enough for the second tier but not for the third.
  expect(await weekend(EventOpt.Claim, 2)).toMatchObject({ res: 0, counts: 10, rewardlist: [2] });
  expect((await weekend(EventOpt.Claim, 2)).res).toBe(Refusal.AlreadyTaken);
  expect((await weekend(EventOpt.Claim, 3)).res).toBe(Refusal.ConditionMissing);
  // The same ten summons have counted for the other event as well, whose first day now has a gift
  // to claim.
  expect(await visit(EventOpt.State)).toMatchObject({ index: 1, state: [2, 0, 0] });
  expect((await visit(EventOpt.Claim)).droplist?.drops).toHaveLength(2);
  expect((await visit(EventOpt.Claim)).res).toBe(Refusal.AlreadyTaken);
  // Ordering the event for 0 days ends it.
  order("setevent", 430001, 0);
  // The first tier was never taken, so this refusal can only come from the event being over.
  expect((await weekend(EventOpt.Claim, 1)).res).toBe(Refusal.ActivityOver);
  client.close();
});

test("a holiday sells within its limits, and takes its tokens", async () => {
  const { client, order } = await guest("oldreveller", 370001);
  const ask = async (optype: Holiday, acttype = 0, param = 0) =>
    last(await client.ask("DceIntegrationOpt", { optype, acttype, param, count: 1 }), "DseIntegrationOpt");
  // Before the visit the sale has its red dot; opening that part puts it out, as the next line
  // checks.
  expect(await ask(Holiday.State)).toMatchObject({ discountreddot: true, exchangereddot: false });
  expect(await ask(Holiday.Opened, HolidayPart.Sale)).toMatchObject({ discountreddot: false });

  const buy = () => ask(Holiday.Buy, HolidayPart.Sale, 2);
  // The calls run one after the other: two purchases are allowed, and the third is over the limit.
  expect([(await buy()).res, (await buy()).res, (await buy()).res]).toEqual([0, 0, Refusal.NoPurchasesLeft]);
  expect((await ask(Holiday.Buy, HolidayPart.Sale, 5)).res).toBe(Refusal.ConditionMissing);

  const exchange = () => ask(Holiday.Buy, HolidayPart.Exchange, 1);
  // Without the tokens the exchange fails, and the failed try doesn't use up the one exchange
  // allowed.
  expect((await exchange()).res).not.toBe(0);
  order("adddrop", 1, 1124, 200);
  order("adddrop", 1, 1125, 40);
  const { reward, exchangelist } = await exchange();
  // The exchange gives its item and is noted in the first record of the list.
  expect([reward?.drops[0].index, exchangelist[0]]).toEqual([30900, { id: 1, state: 2, param: 1 }]);
  expect((await exchange()).res).toBe(Refusal.NoPurchasesLeft);

  expect((await ask(Holiday.Claim, HolidayPart.Tasks, 2)).res).toBe(Refusal.ConditionMissing);
  // Raises the player's tallies to 500, which turns the refusal above into a success for the same
  // task.
  order("settally", 500);
  expect((await ask(Holiday.Claim, HolidayPart.Tasks, 2)).reward?.drops).toHaveLength(1);
  // The raised tallies include what was recharged, so the total is no longer zero.
  expect((await ask(Holiday.Claim, HolidayPart.Recharge, 1)).totalrecharge).toBeGreaterThan(0);
  client.close();
});
