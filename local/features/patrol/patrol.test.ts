/*
 * Plays the town and the moles through a client against running test servers, and checks the
 * return of a die on a player without any server. The servers are shared by all tests, but each
 * test logs in under a name of its own and so begins with a fresh player. Commands prepare the
 * next slate, which makes the throws predictable, and the helpers hand back the last message of
 * each answer.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { DceKillMouseOpt, DceTownPatrolOpt, DseKillMouseOpt, DseTownPatrolOpt, MessageFields } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { KillMouse, Plot, TownEvent, TownPatrol } from "#protocol/requests/patrol";
import { DIE_TIME, diceOf, patrolOf } from "../../own/patrol";
import type { TestClient } from "../../testing/client";
import { lonePlayer } from "../../testing/player";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
let client: TestClient;
let uid: string;
let walkers = 0;

beforeAll(() => servers.start());
beforeEach(async () => {
  client = await servers.connect();
  // The counter makes a new name for each test. The login news carry the uid, which the commands
  // need to name the player.
  const news = await client.logIn(`oldwalker${++walkers}`);
  uid = news.find((one) => one.name === "DseUserInfo")?.message.info?.uid ?? "";
  // Vitest calls a function returned from here once the test is over, which closes the client of
  // that test.
  return () => client.close();
});
afterAll(() => servers.stop());

const patrol = async (request: MessageFields<DceTownPatrolOpt>) =>
  (await client.ask("DceTownPatrolOpt", request)).at(-1)?.message as DseTownPatrolOpt;
const moles = async (request: MessageFields<DceKillMouseOpt>) =>
  (await client.ask("DceKillMouseOpt", request)).at(-1)?.message as DseKillMouseOpt;
const fillTown = (event: TownEvent) => client.line(`gm,settown,u${uid},${event}`);

test("a field is paid for once, and only what was dug up", async () => {
  fillTown(TownEvent.Field);
  const { movelist, patrolinfo } = await patrol({ type: TownPatrol.Roll });
  // A fresh player has 20 dice and stands on slate 1. The command loads the die with 1, so one
  // throw leaves 19 dice and leads to slate 2.
  expect(patrolinfo).toMatchObject({ patrolspells: 19, pos: 1 + movelist[0].slatenum });
  const plots = movelist[0].farmland?.drops ?? [];
  // Plots are numbered from 1 in a request, hence the + 1 on the index.
  const trap = plots.findIndex(({ type }) => type === Plot.Trap) + 1;
  const treasure = plots.findIndex(({ type }) => type > 0) + 1;

  const dig = (hoepos: number[]) => patrol({ type: TownPatrol.Dig, hoepos, param: 5000 });
  // A plot named twice and a plot beyond the 24 are both refused, and neither may use up the
  // field: the dig after them still has to succeed.
  expect((await dig([treasure, treasure])).res).toBe(Refusal.Invalid);
  expect((await dig([25])).res).toBe(Refusal.Invalid);
  const { type, index, amount } = plots[treasure - 1];
  expect((await dig([trap, treasure])).optiondroplist?.drops).toMatchObject([{ type, index, amount }]);
  // An empty list names no wrong plot, so it gets past that check and is refused because the field
  // is already finished.
  expect((await dig([])).res).toBe(Refusal.ConditionMissing);
});

test("a game that was left waits until the next throw", async () => {
  const dig = () => patrol({ type: TownPatrol.Dig, hoepos: [1], param: 5000 });
  fillTown(TownEvent.Field);
  await patrol({ type: TownPatrol.Roll });
  // Asking for the state must leave the field open. Only a further throw gives it up, as the
  // second half shows.
  await patrol({ type: TownPatrol.State });
  expect((await dig()).res).toBe(0);
  fillTown(TownEvent.Field);
  await patrol({ type: TownPatrol.Roll });
  fillTown(TownEvent.None);
  await patrol({ type: TownPatrol.Roll });
  expect((await dig()).res).toBe(Refusal.ConditionMissing);
});

test("morra is played where somebody asks for it", async () => {
  // No throw has been made yet, so there is no game to finish.
  expect((await patrol({ type: TownPatrol.Guess, param: 1 })).res).toBe(Refusal.ConditionMissing);
  fillTown(TownEvent.Morra);
  await patrol({ type: TownPatrol.Roll });
  const { res, guessres, optiondroplist } = await patrol({ type: TownPatrol.Guess, param: 1 });
  expect(res).toBe(0);
  expect([1, 0, -1]).toContain(guessres);
  expect(optiondroplist?.drops?.length).toBeGreaterThan(0);
});

test("the score against the moles can't be more than the turns hold", async () => {
  const { mouseinfo, times } = await moles({ type: KillMouse.Start });
  expect(times).toBe(4);
  expect(mouseinfo.length).toBeGreaterThan(20);
  // The reported score is far beyond three turns and has to be cut down to what these can bring.
  const end = { type: KillMouse.End, info: { times: 3, score: 1000000 } };
  const { historyscore, dayscore } = await moles(end);
  expect(historyscore).toBeLessThanOrEqual(120);
  // It is the player's first game, so the best score and the score of the day are the same number.
  expect(dayscore).toBe(historyscore);
  expect((await moles(end)).res).toBe(Refusal.ConditionMissing);
});

test("a game against the moles that broke off counts as far as it was told", async () => {
  const before = await moles({ type: KillMouse.State });
  await moles({ type: KillMouse.Start });
  await moles({ type: KillMouse.LifeLost, info: { times: 40, score: 30 } });
  const { dayscore, times } = await moles({ type: KillMouse.State });
  // The 30 points fit within 40 turns and count in full, while the game that broke off stays
  // spent.
  expect([dayscore, times]).toEqual([before.dayscore + 30, before.times - 1]);
});

test("a new day brings back what may be done once a day", async () => {
  expect((await moles({ type: KillMouse.Start })).times).toBe(4);
  client.line(`gm,newday,u${uid}`);
  // The game begun before the change of day is still open here. State closes it, and as no result
  // was told for it, it adds 0 to the new day.
  const { times, dayscore } = await moles({ type: KillMouse.State });
  expect([times, dayscore]).toEqual([5, 0]);
});

test("a die comes back once", () => {
  const walker = lonePlayer("oldwalker");
  // Having rested for exactly one DIE_TIME earns one die, and asking a second time must not add
  // another.
  Object.assign(patrolOf(walker), { dice: 0, restedAt: walker.world.now() - DIE_TIME });
  expect([diceOf(walker), diceOf(walker)]).toEqual([1, 1]);
});
