/*
 * Plays the races and the contract through a test client, against servers that all cases share.
 * Each case logs in under a name of its own and switches its event on with a gm line; where deeds
 * are counted, another line sets the tally. Claims are then made at the wrong and the right time
 * to see each answer. The gm lines aren't awaited, so the cases count on the server taking lines
 * in the order they are sent.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { Refusal } from "#protocol/requests/common";
import { EventOpt, SpiritContract } from "#protocol/requests/events";
import { MailBox } from "#protocol/requests/mail";
import { last } from "../../testing/client";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

async function racer(name: string) {
  const client = await servers.connect();
  const uid = last(await client.logIn(name), "DseUserInfo").info?.uid;
  // For setevent with 261001 and 4 the line is gm,setevent,u and the uid, then ,261001,4, as join
  // puts commas between the values.
  const order = (command: string, ...values: number[]) => client.line(`gm,${command},u${uid},${values.join()}`);
  return { client, order };
}

// with the points of the first gift
test.each([
  [1, 261001, 50],
  [2, 271001, 60],
  [3, 281001, 100],
  [6, 311001, 10],
  [7, 411001, 10],
  [8, 491001, 100],
])("race %i counts what is done while it runs, and pays the place when it is over", async (type, event, points) => {
  const { client, order } = await racer(`oldracer${type}`);
  const ask = async (opttype: EventOpt, optparam = 0) =>
    last(await client.ask("DceOpenrank", { type, opttype, optparam }), "DseOpenrank");
  order("setevent", event, 4);
  expect(await ask(EventOpt.State)).toMatchObject({ res: 0, param: 0, ranklist: { selfrank: 0 } });
  // Nothing has been tallied yet, so even the first gift is out of reach.
  expect((await ask(EventOpt.Claim, points)).res).toBe(Refusal.ConditionMissing);
  order("settally", 5000);
  const { reward, pointreward, ranklist } = await ask(EventOpt.Claim, points);
  expect([reward?.drops.length, pointreward?.rewardpoint, ranklist?.selfrank]).toEqual([2, [points], 1]);
  expect((await ask(EventOpt.Claim, points)).res).toBe(Refusal.AlreadyTaken);
  // No prize stands at one point more, and claim looks for the prize before anything else.
  expect((await ask(EventOpt.Claim, points + 1)).res).toBe(Refusal.Invalid);

  // With 0 the event is over, which shuts the race and brings the letter about the place.
  order("setevent", event, 0);
  expect((await ask(EventOpt.State)).res).toBe(Refusal.ActivityOver);
  const { maillist } = last(await client.ask("DceMailOpt", { type: 1, mailtype: MailBox.Rewards }), "DseMailOpt");
  const letters = maillist.filter(({ content }) => content.startsWith("榜单揭晓"));
  expect(letters.map(({ paramlist, reward }) => [paramlist[0].param, reward?.drops.length])).toEqual([["1", 3]]);
  client.close();
});

// The third number is a gift the player can have from the start, the fourth one it can't. In race
// 4 both are levels to reach; in race 5 they are places, so 1 is the harder one.
test.each([
  [4, 291001, 30, 50],
  [5, 301001, 1000, 1],
])("race %i goes by what the player is", async (type, event, reached, missing) => {
  const { client, order } = await racer(`oldclimber${type}`);
  order("setevent", event, 4);
  const claim = async (optparam: number) =>
    last(await client.ask("DceOpenrank", { type, opttype: EventOpt.Claim, optparam }), "DseOpenrank").res;
  expect(await claim(reached)).toBe(0);
  expect(await claim(missing)).not.toBe(0);
  client.close();
});

test("strength brings gifts at once, and a place among others", async () => {
  const { client, order } = await racer("oldstrong");
  order("setevent", 251001, 7);
  const ask = async (type: EventOpt, param = 0) =>
    last(await client.ask("DceFightCompetitionOpt", { type, param }), "DseFightCompetitionOpt");
  const { growuplist, ranklist } = await ask(EventOpt.State);
  expect(ranklist?.selfrank).toBeGreaterThan(0);
  // Taking whichever task is due keeps the test free of the table's numbers; 0 stands for none
  // found.
  const due = growuplist.find(({ state }) => state === 1)?.taskid ?? 0;
  expect((await ask(EventOpt.Claim, due)).droplist?.drops).toHaveLength(2);
  expect((await ask(EventOpt.Claim, due)).res).toBe(Refusal.AlreadyTaken);
  expect((await ask(EventOpt.Claim, 8)).res).toBe(Refusal.ConditionMissing);
  client.close();
});

test.each([
  [381001, 31000],
  [381002, 32400],
])("contract %i: signed once, its spirit comes once, its tasks bring pieces of it", async (event, spirit) => {
  const { client, order } = await racer(`oldsigner${spirit}`);
  const ask = async (type: SpiritContract, param = 0) =>
    last(await client.ask("DceSpiritContractChallenge", { type, param }), "DseSpiritContractChallenge");
  order("setevent", event, 14);
  expect(await ask(SpiritContract.State)).toMatchObject({ res: 0, contract: 0 });
  order("settally", 5000);
  // The 5000 are there, but count gives 0 while the contract is unsigned.
  expect((await ask(SpiritContract.Claim, 1)).res).toBe(Refusal.ConditionMissing);
  expect((await ask(SpiritContract.Receive)).res).toBe(Refusal.ConditionMissing);
  expect(await ask(SpiritContract.Sign)).toMatchObject({ res: 0, contract: 1 });
  expect((await ask(SpiritContract.Sign)).res).toBe(Refusal.AlreadyTaken);
  const { contract, droplist } = await ask(SpiritContract.Receive);
  expect([contract, droplist?.drops[0].index]).toEqual([2, spirit]);
  // Signing makes the earlier 5000 count, so the claim that was refused before now succeeds.
  expect((await ask(SpiritContract.Claim, 1)).droplist?.drops[0]).toMatchObject({ index: spirit, amount: 4 });
  client.close();
});
