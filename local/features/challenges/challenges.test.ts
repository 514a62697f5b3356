/*
 * Plays the tower, the beasts and the awaken stages through a connected client, as requests and
 * answers. The servers are shared by the tests, while each test logs in with an account of its
 * own, so nothing done in one shows in another. Console lines move the hour where a test depends
 * on it. The last test needs a change of day and so builds its own world under a faked date.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import type { DceDevilTowerOpt } from "#protocol";
import { BattleOpt, FightType } from "#protocol/requests/battle";
import {
  ChallengeRefusal,
  DevilTowerOpt,
  NewDugeonOpt,
  ThreeBossOpt,
  WorldBossOpt,
} from "#protocol/requests/challenges";
import { MailBox, MailOpt } from "#protocol/requests/mail";
import { Saves } from "../../game/saves";
import { row } from "../../game/tables";
import { World } from "../../game/world";
import { strikeBeast } from "../../own/beasts";
import { mailboxOf } from "../../people/mailbox";
import { last, type TestClient } from "../../testing/client";
import { TestServers } from "../../testing/servers";
import beasts from "./beasts";

const servers = new TestServers();
let client: TestClient;
let uid: string;
/**
 * Grows with each test and each case of a table, so every login gets a new name.
 */
let account = 0;

beforeAll(() => servers.start());
afterAll(() => servers.stop());
beforeEach(async () => {
  client = await servers.connect();
  ({ uid } = last(await client.logIn(`oldclimber${++account}`), "DseAuthState"));
  // The returned function is run by vitest after each test and closes that test's connection.
  return () => client.close();
});

/**
 * Joined by commas, with the player marked by a "u": setting hour 9 gives "gm,sethour,u", the uid
 * and ",9".
 */
const gm = (name: string, ...numbers: number[]) => client.line(["gm", name, `u${uid}`, ...numbers].join());
const tower = async (type: DevilTowerOpt, param?: number) => {
  // Without a param the request doesn't have the field at all.
  const request: Partial<DceDevilTowerOpt> = param === undefined ? { type } : { type, param };
  return last(await client.ask("DceDevilTowerOpt", request), "DseDevilTowerOpt");
};
const boss = async (optype: WorldBossOpt, buffid?: number) =>
  last(await client.ask("DceWorldBossOpt", { optype, buffid }), "DseWorldBossOpt");
const awaken = async (type: NewDugeonOpt, param?: number) =>
  last(await client.ask("DceNewDugeonOpt", { type, param }), "DseNewDugeonOpt");
const fight = async (type: number, targetID: string) =>
  last(await client.ask("DceBattleStart", { type, targetID }), "DseBattleStart");

test("the tower is reset once for nothing, then for cash as often as it has a price, and swept once at a time", async () => {
  const results = [];
  // One after another, since each answer depends on the resets before it. The first is free, three
  // are paid for, and the fifth is refused.
  for (let i = 0; i < 5; i++) results.push((await tower(DevilTowerOpt.Reset)).res);
  expect(results).toEqual([0, 0, 0, 0, 1207]);
  expect((await tower(DevilTowerOpt.Sweep)).res).toBe(0);
  // The first sweep is still running, so a second can't start.
  expect((await tower(DevilTowerOpt.Sweep)).res).not.toBe(0);
  const done = await tower(DevilTowerOpt.FinishSweep);
  // Finishing brings the player to floor 12, and a sweepstart of "0" shows that no sweep is
  // running any more.
  expect([done.res, done.deviltower?.curlayer, done.deviltower?.sweepstart]).toEqual([0, 12, "0"]);
  expect((await tower(DevilTowerOpt.Sweep)).res).not.toBe(0);
});

test.each([
  ["is swept meanwhile", [DevilTowerOpt.Sweep, DevilTowerOpt.FinishSweep], 12, false],
  ["isn't touched", [], 1, true],
])("a floor that %s pays for its fight: %s", async (_what, meanwhile, curlayer, isPaid) => {
  await tower(DevilTowerOpt.Reset);
  const { battleinfo } = await fight(FightType.Tower, "1");
  // The fight has begun but isn't settled until the skip below, so a sweep here falls in between.
  for (const type of meanwhile) await tower(type);
  const skip = { battleid: battleinfo?.battleid, opt_type: BattleOpt.Skip };
  const { BattleSettle } = last(await client.ask("DceBattleOpt", skip), "DseBattleOpt");
  // Untouched, the won floor leaves curlayer at 1 and brings gold. Swept up to 12 in the meantime,
  // the same fight settles without gold.
  expect([(await tower(DevilTowerOpt.State)).deviltower?.curlayer, !!BattleSettle?.gold]).toEqual([curlayer, isPaid]);
});

test("the beasts are asked for by their numbers, and a try has its price", async () => {
  const hunt = async (optype: ThreeBossOpt, param?: number) =>
    last(await client.ask("DceHeianThreeBossOpt", { optype, param }), "DseHeianThreeBossOpt");
  const { battleinfo } = await fight(FightType.ThreeBeasts, "2");
  const skip = { battleid: battleinfo?.battleid, opt_type: BattleOpt.Skip };
  const { damage } = last(await client.ask("DceBattleOpt", skip), "DseBattleOpt");
  const { score, ranklist } = await hunt(ThreeBossOpt.Ranking, 2);
  // Scores come in the order of the beasts, so the damage to beast 2 stands in the middle and the
  // others are 0.
  expect(score).toEqual([0, damage, 0]);
  // Finds the player's own entry by the rank the board gives, and so checks that rank and list
  // agree.
  expect(ranklist?.ranklist.find(({ rank }) => rank === ranklist.selfrank)?.param).toBe(damage);
  // There are three beasts, so 4 is one too many.
  expect((await hunt(ThreeBossOpt.Ranking, 4)).res).not.toBe(0);
  const bought = [];
  // Six are more than can be bought in a day. The test leaves open how many succeed before the
  // refusal.
  for (let i = 0; i < 6; i++) bought.push((await hunt(ThreeBossOpt.BuyTry)).res);
  expect(bought).toContain(ChallengeRefusal.NoBeastFightsToBuy);
});

test.each([
  ["a floor that was reached", 10, true],
  ["a higher one", 15, false],
  ["one without a gift", 7, false],
])("the gift of %s is taken once or never", async (_name, floor, isTaken) => {
  // The second claim waits for the first. It has to fail in each case, be it because the gift is
  // gone or because there never was one.
  const results = [await tower(DevilTowerOpt.ClaimFirst, floor), await tower(DevilTowerOpt.ClaimFirst, floor)];
  expect(results.map(({ res }) => res === 0)).toEqual([isTaken, false]);
});

test("the beast is struck while it is here, and its letter reaches who has been away", async () => {
  // At 9 the beast hasn't come yet, at 13 it is here, and by 20 it has gone again.
  gm("sethour", 9);
  expect((await fight(9, "0")).result).not.toBe(0);
  gm("sethour", 13);
  const { worldbossinfo, battleinfo } = await fight(9, "0");
  expect(worldbossinfo?.finaldamage).toBeGreaterThan(0);
  // the client shows what is left of it for all players
  const beast = battleinfo?.defendTac?.spiritslist.find(({ id }) => id !== "0")?.spiritsid;
  expect(row("npc_data", beast ?? 0)?.Hptype).toBe(4);
  // Having just struck, the player has to wait, and the revival on the next line sets that wait to
  // "0".
  expect((await fight(9, "0")).result).not.toBe(0);
  expect((await boss(WorldBossOpt.Revive)).countdowntime).toBe("0");
  const inspired = [];
  for (let i = 0; i < 6; i++) inspired.push((await boss(WorldBossOpt.Inspire, 2)).res);
  // Five inspirations for cash go through and the sixth meets the limit.
  expect(inspired).toEqual([0, 0, 0, 0, 0, 5405]);
  const state = await boss(WorldBossOpt.State);
  // The damage dealt in the fight is what the state reports as param.
  expect([state.buff, state.param]).toEqual([5000, worldbossinfo?.finaldamage]);
  gm("sethour", 20);
  const letters = last(
    await client.ask("DceMailOpt", { type: MailOpt.List, mailtype: MailBox.Rewards }),
    "DseMailOpt",
  ).maillist;
  expect(letters.filter(({ title }) => title === "百妖夜行")).toHaveLength(1);
  // With the visit over, its damage no longer counts.
  expect((await boss(WorldBossOpt.State)).param).toBe(0);
});

test("the gift of the day is taken once, the star gifts by the stars", async () => {
  expect(await awaken(NewDugeonOpt.ClaimDaily, 3)).toMatchObject({ res: 0, award: true });
  // Another choice doesn't help: the day's gift is marked as taken whichever was chosen.
  expect((await awaken(NewDugeonOpt.ClaimDaily, 1)).res).not.toBe(0);
  // Nothing was claimed for stars before, so this isn't the refusal of a second claim.
  expect((await awaken(NewDugeonOpt.ClaimStars, 1)).res).not.toBe(0);
  expect(await awaken(NewDugeonOpt.BuyTries)).toMatchObject({ res: 0, buytimes: 1 });
});

test("who hunted one of the three beasts hears of the place on the next day", () => {
  // Only Date is faked, so real timers go on running. Months count from 0, which makes this noon
  // on 1 March 2030.
  vi.useFakeTimers({ toFake: ["Date"], now: new Date(2030, 2, 1, 12) });
  onTestFinished(() => void vi.useRealTimers());
  const folder = mkdtempSync(join(tmpdir(), "hunt-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const player = new World([], new Saves(folder)).byAccount("oldhunter");
  // Each call makes a pass before it counts, so calling it twice also checks that a second pass
  // posts no second letter.
  const letters = () => {
    beasts.pass(player);
    return mailboxOf(player).mails.filter(({ title }) => title === "猎兽榜").length;
  };
  strikeBeast(player, 2, 5000);
  const before = letters();
  vi.setSystemTime(new Date(2030, 2, 3, 12));
  // On the day of the hunt there is no letter. Two days later the first pass brings one, and the
  // next adds none.
  expect([before, letters(), letters()]).toEqual([0, 1, 1]);
});
